/*
 * Reads a named group of objects from its XML element, with defaults for absent attributes. The
 * grid picks groups by name and takes trees, closed land and area outlines from their objects, so
 * a group without a name gets an empty one.
 */
using System.Xml.Linq;

namespace Plotmere;

/// <summary>Objects that belong together on the map.</summary>
public sealed class TmxObjectGroup : ITmxElement
{
    public TmxObjectGroup(XElement element)
    {
        Name = element.Attribute("name")?.Value ?? "";
        Color = new TmxColor(element.Attribute("color"));
        Opacity = (double?)element.Attribute("opacity") ?? 1;
        Visible = (bool?)element.Attribute("visible") ?? true;
        OffsetX = (double?)element.Attribute("offsetx") ?? 0;
        OffsetY = (double?)element.Attribute("offsety") ?? 0;
        // An absent order counts as top down; an unfamiliar one stops the load.
        DrawOrder = element.Attribute("draworder")?.Value switch
        {
            null or "topdown" => DrawOrderType.TopDown,
            "index" => DrawOrderType.IndexOrder,
            "unknown" => DrawOrderType.UnknownOrder,
            var other => throw new FormatException($"The map's objects cannot be drawn in the order \"{other}\"."),
        };

        // Objects have empty names, so the list keys them "", "1", "2" and so on; go through them
        // by position.
        foreach (var child in element.Elements("object"))
            Objects.Add(new TmxObject(child));
    }

    public string Name { get; }

    public TmxColor Color { get; }

    public DrawOrderType DrawOrder { get; }

    public double Opacity { get; }

    public bool Visible { get; }

    public double OffsetX { get; }

    public double OffsetY { get; }

    public TmxList<TmxObject> Objects { get; } = new();
}
