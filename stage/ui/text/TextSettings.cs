using System.Numerics;

namespace Stage;

/// <summary>All that decides how a text is laid out, beside the text itself.</summary>
public readonly record struct TextSettings
{
    public TextSettings() { }

    public required Font Font { get; init; }

    /// <summary>In canvas units.</summary>
    public float Size { get; init; } = 24;

    public bool IsBold { get; init; }

    public Color32 Color { get; init; } = Color32.White;

    public Alignment Alignment { get; init; }

    /// <summary>Whether lines that are too long go on in the next one.</summary>
    public bool Wraps { get; init; } = true;

    /// <summary>Whether a text that does not fit its area ends early, with an ellipsis; the first line always stays.</summary>
    public bool Truncates { get; init; }

    public float LineSpacing { get; init; } = 1;

    /// <summary>Whether tags count as such.</summary>
    public bool IsRich { get; init; } = true;

    /// <summary>The rectangle to fill, in the object's own space.</summary>
    public Rect Area { get; init; }

    /// <summary>Pixels to a canvas unit.</summary>
    public float Scale { get; init; } = 1;

    /// <summary>A line's height without extra spacing. It is centred on the capitals, so that a label looks centred whatever the font's own figures are.</summary>
    internal static float LineHeight(float size) => size * 1.2f;
}
