/*
 * Does colour arithmetic on plain floats without clamping, so products and blends may leave 0 to
 * 1. Bytes come in through Color32, whose conversion divides by 255; TryParse takes that way too.
 */
using System.Globalization;
using System.Numerics;

namespace Stage;

/// <summary>A colour with alpha in floats; values outside 0 to 1 are allowed in materials.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);

    public static implicit operator Color(Color32 c) => new(c.R / 255f, c.G / 255f, c.B / 255f, c.A / 255f);

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// A share outside 0 to 1 goes on past the ends: from 0 to 1 with a share of 2 gives 2.
    /// </summary>
    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    /// <summary>Reads "#rgb", "#rrggbb" and "#rrggbbaa", with or without the sign.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // Stays white for the caller whenever the text is refused.
        color = White;
        text = text.TrimStart('#');
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
            return false;
        switch (text.Length)
        {
            case 3:
                // Times 17 doubles a digit: "#f80" gives 15, 8 and 0, so 255, 136 and 0.
                color = new Color32((byte)((bits >> 8 & 15) * 17), (byte)((bits >> 4 & 15) * 17), (byte)((bits & 15) * 17), 255);
                return true;
            case 6:
                // The casts keep the lowest eight bits, which drops the channels further left.
                color = new Color32((byte)(bits >> 16), (byte)(bits >> 8), (byte)bits, 255);
                return true;
            case 8:
                color = new Color32((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
                return true;
            // Other lengths are refused even when they are valid hex.
            default:
                return false;
        }
    }
}
