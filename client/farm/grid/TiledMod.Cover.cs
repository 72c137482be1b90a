using Utils;

namespace Plotmere;

/// <content>What covers the cells.</content>
public sealed partial class TiledMod
{
    private const int Flags = (int)(LayerGidType.Building | LayerGidType.UnLockThing | LayerGidType.UnLockWeeds | LayerGidType.UnLockArea);

    public int ToIndex(int x, int y) => MapWidth * y + x;

    /// <summary>Whether a building fits between what stands there.</summary>
    /// <param name="code">Its footprint, as in <see cref="BuildBlockType"/>.</param>
    public bool PosCanBuild(float x, float y, int code) => CheckNormalData((int)x, (int)y, code / 10, code % 10);

    /// <summary>Whether the map has all cells of a footprint, as it must before they are covered or freed.</summary>
    internal bool IsOnMap(int x, int y, int code) => GetBuildingPosData(x, y, code / 10, code % 10).All(cell => TileAt(cell.X, cell.Y) is not null);

    public bool CheckNormalData(int x, int y, int w, int h)
    {
        foreach (var cell in GetBuildingPosData(x, y, w, h))
        {
            if (!ClickTerrain(cell.X, cell.Y, out _))
                return false;
        }

        return true;
    }

    /// <summary>Whether a cell of the map is free. If not, its tile tells what covers it.</summary>
    public bool ClickTerrain(int x, int y, out TmxLayerTile? tile)
    {
        tile = null;
        if (TileAt(x, y) is not { } found)
            return false;

        if (found.Gid == 0)
            return true;

        tile = found;
        return false;
    }

    public bool ClickTerrainChgCoordinate(float x, float y, out TmxLayerTile? tile) => ClickTerrain((int)x, (int)y, out tile);

    /// <summary>The covered cell under a point of the world.</summary>
    public TmxLayerTile? UserClickTerrain(float worldX, float worldY)
    {
        var cell = WorldPos2TiledPos(worldX, worldY);
        return TileAt((int)cell.X, (int)cell.Y) is { Gid: not 0 } tile ? tile : null;
    }

    /// <summary>Whether several things cover a cell.</summary>
    public bool GetNormalData(int x, int y) => Tiles[ToIndex(x, y)].Gid is > 0 and var gid && (gid & (gid - 1)) != 0;

    /// <summary>Covers the cells of a building with its mark and its object id alone.</summary>
    public void SetBuilding2NormalData(int x, int y, int code, long objectId, int gid) => ChgNormalData(x, y, code, gid, objectId);

    /// <summary>Frees the cells of a building.</summary>
    public void RevertBuilding2NormalData(int x, int y, int code) => ChgNormalData(x, y, code, 0, 0);

    public void ChgNormalData(int x, int y, int code, int gid, long parameter)
    {
        foreach (var cell in GetBuildingPosData(x, y, code / 10, code % 10))
            ChgNormalData(cell.X, cell.Y, gid, parameter);
    }

    public void ChgNormalData(int x, int y, int gid, long parameter)
    {
        var tile = Tiles[ToIndex(x, y)];
        tile.Gid = gid;
        tile.Parameter = parameter;
        tile.OtherParameter?.Clear();
    }

    /// <summary>Adds something to what covers a cell, and tells whether anything did before.</summary>
    public bool ChgNormalDataOR(int x, int y, int flag, long parameter)
    {
        var tile = Tiles[ToIndex(x, y)];
        var wasCovered = tile.Gid != 0;
        tile.Gid |= flag;
        if (wasCovered)
            (tile.OtherParameter ??= [])[flag] = parameter;
        else
            tile.Parameter = parameter;
        return wasCovered;
    }

    /// <summary>Takes one thing off a cell. The occupants of the others stay known.</summary>
    public void ChgNormalDataXOR(int x, int y, int flag)
    {
        var tile = Tiles[ToIndex(x, y)];
        tile.Gid &= ~flag;
        if (tile.OtherParameter is not { Count: > 0 } others)
            return;

        others.Remove(flag);

        // The first occupant has no entry of its own. While it is still here, the tile's parameter belongs to it.
        var withoutEntry = tile.Gid & Flags;
        foreach (var other in others.Keys)
            withoutEntry &= ~other;
        if (withoutEntry == 0 && others.Remove(MathUtil.GetBinaryNumberMax(tile.Gid), out var next))
            tile.Parameter = next;
    }

    /// <summary>Frees the whole map.</summary>
    public void ClearAllData()
    {
        foreach (var tile in Tiles)
        {
            tile.Gid = 0;
            tile.Parameter = 0;
            tile.OtherParameter?.Clear();
        }
    }

    private TmxLayerTile? TileAt(int x, int y) =>
        x >= 0 && x < MapWidth && y >= 0 && y < MapHeight && ToIndex(x, y) < Tiles.Count ? Tiles[ToIndex(x, y)] : null;
}
