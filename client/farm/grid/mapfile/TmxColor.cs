using System.Globalization;
using System.Xml.Linq;

namespace Plotmere;

/// <summary>The colour in which the map editor shows a group; black when it has none.</summary>
public sealed class TmxColor
{
    public TmxColor(XAttribute? attribute)
    {
        if (attribute is null)
            return;

        var digits = attribute.Value.TrimStart('#');
        R = Part(digits, 0);
        G = Part(digits, 2);
        B = Part(digits, 4);
    }

    public int R { get; }

    public int G { get; }

    public int B { get; }

    private static int Part(string digits, int start) =>
        digits.Length >= start + 2
            ? int.Parse(digits.AsSpan(start, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture)
            : throw new FormatException($"\"{digits}\" is no colour.");
}
