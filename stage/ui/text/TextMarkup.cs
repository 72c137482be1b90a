using System.Globalization;

namespace Stage;

/// <summary>Reads the tags of rich text: <c>color</c>, <c>size</c>, <c>b</c>, <c>quad</c>, and <c>[rrggbb]…[-]</c>.</summary>
internal ref struct TextMarkup(ReadOnlySpan<char> text, in TextSettings settings, Stack<TextStyle> styles)
{
    private static readonly Dictionary<string, Color32> colors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = new(255, 255, 255, 255),
        ["black"] = new(0, 0, 0, 255),
        ["grey"] = new(128, 128, 128, 255),
        ["red"] = new(255, 0, 0, 255),
        ["orange"] = new(255, 165, 0, 255),
        ["yellow"] = new(255, 255, 0, 255),
        ["green"] = new(0, 128, 0, 255),
        ["lime"] = new(0, 255, 0, 255),
        ["blue"] = new(0, 0, 255, 255),
        ["cyan"] = new(0, 255, 255, 255),
        ["purple"] = new(128, 0, 128, 255),
        ["brown"] = new(165, 42, 42, 255),
    };

    private static readonly Dictionary<string, Color32>.AlternateLookup<ReadOnlySpan<char>> colorNames = colors.GetAlternateLookup<ReadOnlySpan<char>>();

    private readonly ReadOnlySpan<char> text = text;
    private readonly Color32 baseColor = settings.Color;
    private readonly Stack<TextStyle> styles = styles;

    /// <summary>How letters look from here on.</summary>
    public TextStyle Style = new(TextTag.None, settings.Color, settings.Size, settings.IsBold);

    /// <summary>The width of the last quad tag as a share of its height; 0 when the last tag was another.</summary>
    public float QuadRatio;

    /// <summary>The length of the tag at a place; 0 when there is none, and the text stands as it was written.</summary>
    public int Read(int at)
    {
        QuadRatio = 0;
        var open = text[at];
        if (open is not ('<' or '['))
            return 0;
        var length = text[at..].IndexOf(open == '<' ? '>' : ']');
        if (length <= 1)
            return 0;
        var tag = text.Slice(at + 1, length - 1);
        return (open == '<' ? Apply(tag) : ApplyShort(tag)) ? length + 1 : 0;
    }

    private bool Apply(ReadOnlySpan<char> tag)
    {
        if (tag[0] == '/')
            return tag[1..] switch
            {
                "color" or "Color" => Close(TextTag.Color),
                "size" => Close(TextTag.Size),
                "b" => Close(TextTag.Bold),
                _ => false,
            };
        if (tag is "b")
            return Open(TextTag.Bold, Style with { IsBold = true });
        if (tag.StartsWith("color=") || tag.StartsWith("Color="))
            return TryColor(tag[6..].Trim('"'), out var color) && Open(TextTag.Color, Style with { Color = color });
        if (tag.StartsWith("size="))
            return TryNumber(tag[5..], out var size) && size is > 0 and < 1000 && Open(TextTag.Size, Style with { Size = size });
        if (!tag.StartsWith("quad "))
            return false;
        var width = tag.IndexOf("width=");
        if (width < 0)
            return false;
        var number = tag[(width + 6)..];
        if (number.IndexOf(' ') is > 0 and var end)
            number = number[..end];
        if (!TryNumber(number, out var ratio) || ratio is < 0 or > 100)
            return false;
        // Even a quad without any width is one.
        QuadRatio = Math.Max(ratio, 1e-4f);
        return true;
    }

    private bool ApplyShort(ReadOnlySpan<char> tag)
    {
        if (tag is "-")
            return Close(TextTag.Color);
        return tag.Length is 6 or 8 && !tag.Contains('#') && TryColor(tag, out var color) && Open(TextTag.Color, Style with { Color = color });
    }

    private bool Open(TextTag tag, TextStyle style)
    {
        styles.Push(Style);
        Style = style with { Tag = tag };
        return true;
    }

    /// <summary>Ends the innermost style if it is of that kind; other closing tags mean nothing and are shown.</summary>
    private bool Close(TextTag tag)
    {
        if (Style.Tag != tag)
            return false;
        Style = styles.Pop();
        return true;
    }

    private readonly bool TryColor(ReadOnlySpan<char> value, out Color32 color)
    {
        if (colorNames.TryGetValue(value, out color))
        { }
        else if (Color.TryParse(value, out var parsed))
            color = (Color32)parsed;
        else
            return false;
        // A text that fades takes its coloured words with it.
        color = color with { A = (byte)(color.A * baseColor.A / 255) };
        return true;
    }

    private static bool TryNumber(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out number);
}
