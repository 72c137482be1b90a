using System.Globalization;
using System.Xml.Linq;

namespace Plotmere;

/// <summary>A thing on the map: a tile that stands somewhere, or a polygon around an area.</summary>
public sealed class TmxObject : ITmxElement
{
    public TmxObject(XElement element)
    {
        X = (int)(double)element.Required("x");
        Y = (int)(double)element.Required("y");
        if (int.TryParse(element.Attribute("type")?.Value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var type))
            Type = type;

        if (element.Element("polygon") is { } polygon)
            Points = [.. polygon.Required("points").Value.Split(' ').Select(static text => new TmxObjectPoint(text))];
        else
            Gid = (int)element.Required("gid");
    }

    public string Name => "";

    /// <summary>What the thing is, by a number that the game's map and its rules agree upon.</summary>
    public int Type { get; }

    /// <summary>The place in pixels, with y downward.</summary>
    public int X { get; }

    public int Y { get; }

    /// <summary>The tile that stands here; 0 for a polygon.</summary>
    public int Gid { get; }

    /// <summary>The polygon's corners; none for a tile.</summary>
    public List<TmxObjectPoint> Points { get; } = [];
}
