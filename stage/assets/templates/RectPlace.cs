using System.Globalization;
using System.Numerics;

namespace Stage;

/// <summary>How a rectangle is tied to its parent's. The short form in templates is a word and some numbers.</summary>
/// <remarks>
/// <c>center 200 80</c>: a size at a point; also top-left, top, top-right, left, right, bottom-left, bottom, bottom-right.
/// Two more numbers move it: <c>bottom 200 80 0 20</c> stands 20 above the lower edge.<br/>
/// <c>fill</c>: the whole parent; one number is the margin, four are left, bottom, right and top.<br/>
/// <c>fill-top 60</c>: a bar along an edge; also fill-bottom, fill-left, fill-right. More numbers are the distance from the edge and the margins at both ends.
/// </remarks>
internal readonly record struct RectPlace(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 SizeDelta, Vector2 AnchoredPosition)
{
    public static readonly RectPlace Default = new(new(0.5f), new(0.5f), new(0.5f), new(100), default);

    /// <summary>The same rectangle, placed by another point of it.</summary>
    public RectPlace WithPivot(Vector2 pivot) => this with { Pivot = pivot, AnchoredPosition = AnchoredPosition + SizeDelta * (pivot - Pivot) };

    public static bool TryParse(string text, out RectPlace place)
    {
        place = Default;
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Span<float> numbers = stackalloc float[4];
        if (words.Length is 0 or > 5)
            return false;
        for (var i = 1; i < words.Length; i++)
            if (!float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i - 1]))
                return false;

        var count = words.Length - 1;
        if (words[0] == "fill")
            return Fill(numbers, count, out place);
        if (words[0].StartsWith("fill-", StringComparison.Ordinal))
            return Bar(words[0][5..], numbers, count, out place);
        if (count is not (2 or 4) || Corner(words[0]) is not { } corner)
            return false;
        place = new RectPlace(corner, corner, corner, new Vector2(numbers[0], numbers[1]), new Vector2(numbers[2], numbers[3]));
        return true;
    }

    private static Vector2? Corner(string word) => word switch
    {
        "bottom-left" => new(0, 0),
        "bottom" => new(0.5f, 0),
        "bottom-right" => new(1, 0),
        "left" => new(0, 0.5f),
        "center" => new(0.5f, 0.5f),
        "right" => new(1, 0.5f),
        "top-left" => new(0, 1),
        "top" => new(0.5f, 1),
        "top-right" => new(1, 1),
        _ => null,
    };

    private static bool Fill(Span<float> margins, int count, out RectPlace place)
    {
        if (count == 1)
            margins.Fill(margins[0]);
        var low = new Vector2(margins[0], margins[1]);
        var high = new Vector2(margins[2], margins[3]);
        place = new RectPlace(Vector2.Zero, Vector2.One, new Vector2(0.5f), -low - high, (low - high) / 2);
        return count is 0 or 1 or 4;
    }

    private static bool Bar(string edge, Span<float> numbers, int count, out RectPlace place)
    {
        place = Default;
        if (Corner(edge) is not { } middle || edge.Contains('-') || edge == "center" || count == 0)
            return false;
        // Along the edge the bar fills the parent less the margins; across it has its own thickness.
        var along = middle.Y == 0.5f ? Vector2.UnitY : Vector2.UnitX;
        var across = Vector2.One - along;
        var inwards = Vector2.Dot(middle, across) == 0 ? 1 : -1;
        place = new RectPlace(
            middle * across,
            middle * across + along,
            middle,
            across * numbers[0] - along * (numbers[2] + numbers[3]),
            across * (numbers[1] * inwards) + along * ((numbers[2] - numbers[3]) / 2));
        return true;
    }
}
