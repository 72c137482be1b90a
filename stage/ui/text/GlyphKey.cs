namespace Stage;

/// <summary>A glyph as it stands on the screen: its size in 64ths of a pixel and where between two pixels it begins, in quarters.</summary>
internal readonly record struct GlyphKey(Font Font, ushort Id, int Size, byte Offset, bool IsThick);
