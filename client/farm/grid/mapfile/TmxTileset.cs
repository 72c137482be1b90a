using System.Xml.Linq;

namespace Plotmere;

/// <summary>Tiles that the map's objects are made of.</summary>
public sealed class TmxTileset(XElement element)
{
    public int FirstGid { get; } = (int?)element.Attribute("firstgid") ?? 0;

    /// <summary>The size of its tiles in pixels.</summary>
    public int TileWidth { get; } = (int)element.Required("tilewidth");

    public int TileHeight { get; } = (int)element.Required("tileheight");
}
