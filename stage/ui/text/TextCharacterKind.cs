namespace Stage;

internal enum TextCharacterKind : byte
{
    /// <summary>Part of a tag, or the second half of a character that takes two.</summary>
    Hidden,
    Glyph,
    Blank,
    LineBreak,

    /// <summary>The first character of a quad tag: room for a picture.</summary>
    Quad,
}
