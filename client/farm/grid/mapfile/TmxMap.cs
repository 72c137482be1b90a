using System.Xml.Linq;
using Stage;

namespace Plotmere;

/// <summary>The farm's ground plan as the map editor wrote it: one layer of tiles, and groups of objects upon it.</summary>
public sealed class TmxMap : TmxDocument
{
    public TmxMap(Stream inputStream) => Load(ReadXml(inputStream));

    /// <param name="filename">A file below the application's data folder.</param>
    public TmxMap(string filename)
    {
        var path = Folders.Packaged + "/" + filename;
        TmxDirectory = Path.GetDirectoryName(path) ?? "";
        using var stream = File.OpenRead(path);
        Load(ReadXml(stream));
    }

    public string? Version { get; private set; }

    /// <summary>The map's size in tiles.</summary>
    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>The size of a tile in pixels.</summary>
    public int TileWidth { get; private set; }

    public int TileHeight { get; private set; }

    /// <summary>By the number of their first tile.</summary>
    public Dictionary<int, TmxTileset> Tilesets { get; } = [];

    public TmxList<TmxLayer> Layers { get; } = new();

    public TmxList<TmxObjectGroup> ObjectGroups { get; } = new();

    private void Load(XDocument document)
    {
        var map = document.RequiredChild("map");
        Version = map.Attribute("version")?.Value;
        Width = (int)map.Required("width");
        Height = (int)map.Required("height");
        TileWidth = (int)map.Required("tilewidth");
        TileHeight = (int)map.Required("tileheight");

        foreach (var element in map.Elements("tileset"))
        {
            var tileset = new TmxTileset(element);
            Tilesets[tileset.FirstGid] = tileset;
        }

        foreach (var element in map.Elements("layer"))
            Layers.Add(new TmxLayer(element, Width, Height));

        foreach (var element in map.Elements("objectgroup"))
            ObjectGroups.Add(new TmxObjectGroup(element));
    }
}
