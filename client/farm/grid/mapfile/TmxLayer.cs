/*
 * Builds a layer from its XML element: optional attributes fall back to defaults, while a missing
 * data element stops the load. The tile numbers come as Base64, as comma-separated text or as
 * child elements, and each becomes one tile in file order.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Plotmere;

/// <summary>A layer of the map: one tile for every cell, row by row.</summary>
public sealed class TmxLayer : ITmxElement
{
    public TmxLayer(XElement element, int width, int height)
    {
        Name = element.Attribute("name")?.Value;
        Opacity = (double?)element.Attribute("opacity") ?? 1;
        Visible = (bool?)element.Attribute("visible") ?? true;
        OffsetX = (double?)element.Attribute("offsetx") ?? 0;
        OffsetY = (double?)element.Attribute("offsety") ?? 0;
        Properties = new PropertyDict(element.Element("properties"));

        // The order must stay that of the file, since a cell is found at width * y + x: in a map
        // 10 wide, x 3, y 2 is tile 23.
        foreach (var gid in ReadGids(element.RequiredChild("data"), width * height))
            Tiles.Add(new TmxLayerTile(gid));
    }

    public string? Name { get; }

    public double Opacity { get; }

    public bool Visible { get; }

    public double? OffsetX { get; }

    public double? OffsetY { get; }

    public List<TmxLayerTile> Tiles { get; } = [];

    public PropertyDict Properties { get; }

    /// <summary>
    /// Read as uint because a flip flag such as 0x80000000 does not fit a positive int.
    /// </summary>
    private static IEnumerable<uint> ReadGids(XElement data, int count) => data.Attribute("encoding")?.Value switch
    {
        "base64" => new TmxBase64Data(data).ReadNumbers(count),
        "csv" => data.Value.Split(',').Select(static text => uint.Parse(text.Trim(), CultureInfo.InvariantCulture)),
        null => data.Elements("tile").Select(static tile => (uint)tile.Required("gid")),
        _ => throw new FormatException("TmxLayer: Unknown encoding."),
    };
}
