using System.Globalization;

namespace Plotmere;

/// <summary>A corner of a polygon on the map, in pixels from the polygon's own place.</summary>
public sealed class TmxObjectPoint(float x, float y)
{
    /// <param name="text">Both numbers with a comma between them.</param>
    public TmxObjectPoint(string text)
        : this(Number(text, 0), Number(text, 1))
    {
    }

    public float X { get; } = x;

    public float Y { get; } = y;

    private static float Number(string text, int index)
    {
        var parts = text.Split(',');
        return index < parts.Length
            ? float.Parse(parts[index], CultureInfo.InvariantCulture)
            : throw new FormatException($"\"{text}\" is no point of a polygon.");
    }
}
