using System.Numerics;

namespace Stage;

/// <summary>A character of a text on its way to the screen.</summary>
internal struct TextCharacter
{
    /// <summary>What is drawn; a quad has none.</summary>
    public FontGlyph Glyph;

    public TextCharacterKind Kind;
    public Color32 Color;
    public float Size;
    public bool IsThick;

    /// <summary>Width with the distance to the character before; 0 for markup.</summary>
    public float Advance;

    /// <summary>How far the glyph stands from where the character begins, to the right and up.</summary>
    public Vector2 Offset;

    /// <summary>Distance of its left edge from the start of the line.</summary>
    public float X;
}
