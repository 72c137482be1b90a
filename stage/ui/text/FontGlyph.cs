namespace Stage;

/// <summary>A character's picture in a font and its width as a share of the size.</summary>
internal readonly record struct FontGlyph(Font Font, ushort Id, float Advance);
