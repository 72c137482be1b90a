using System.Numerics;
using System.Text;
using BrixGame;
using Tiled.Utils;

namespace Plotmere;

/// <summary>The farm's grid: diamond cells in staggered rows. It knows where each cell lies in the world, and what covers it.</summary>
/// <remarks>
/// x counts cells to the right and y rows downward; odd rows are shifted right by half a cell. A building's place is its
/// left corner cell, from which its width runs up to the right and its height down to the right.
/// </remarks>
[ForScripts]
public sealed partial class TiledMod
{
    private static TiledMod? instance;

    [NativeOnly] public TmxMap? _map;
    [NativeOnly] public TmxLayer? normalLayer;

    /// <summary>The corners of two areas of the map, in its pixels.</summary>
    public Vector2[]? Area2Inof;
    public Vector2[]? Area3Inof;

    public int MapWidth => Map.Width;

    public int MapHeight => Map.Height;

    private TmxMap Map => _map ?? throw new InvalidOperationException("The farm has no map yet.");

    private List<TmxLayerTile> Tiles => normalLayer?.Tiles ?? throw new InvalidOperationException("The farm has no map yet.");

    public static TiledMod GetInstance() => instance ??= new TiledMod();

    /// <summary>Takes the text of a map file. Whatever stood on the old map is forgotten.</summary>
    [NativeOnly]
    public void LoadMapByInfo(string? info)
    {
        if (string.IsNullOrEmpty(info))
        {
            D.error("LoadMapInfoByInfo Error!!!");
            return;
        }

        _map = new TmxMap(new MemoryStream(Encoding.UTF8.GetBytes(info)));
        LoadMapInfo();
    }

    /// <param name="path">A map file below the application's data folder.</param>
    [NativeOnly]
    public void LoadMapByPath(string path)
    {
        _map = new TmxMap(path);
        LoadMapInfo();
    }

    private void LoadMapInfo()
    {
        if (_map is null)
        {
            D.error("LoadMapInfo Error _map is null!!!");
            return;
        }

        TiledConfig.SetTileSize(_map.TileWidth, _map.TileHeight);

        if (_map.Layers.Count != TiledConfig.TiledLayerCount)
            D.error("_map.Layers.Count Error!!!");
        foreach (var layer in _map.Layers)
        {
            if (layer.Name == TiledConfig.LayerName_normal)
                normalLayer = layer;
            else
                D.error("No def layer!!");
        }

        foreach (var area in _map.ObjectGroups.FirstOrDefault(static group => group.Name == TiledConfig.ObjectName_Unlock)?.Objects ?? [])
        {
            if (area.Type == 2)
                Area2Inof = Corners(area);
            else if (area.Type == 3)
                Area3Inof = Corners(area);
        }
    }

    private static Vector2[] Corners(TmxObject area) => [.. area.Points.Select(point => new Vector2(area.X + point.X, area.Y + point.Y))];
}
