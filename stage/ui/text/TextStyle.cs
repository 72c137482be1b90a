namespace Stage;

/// <summary>How letters look within a tag.</summary>
internal readonly record struct TextStyle(TextTag Tag, Color32 Color, float Size, bool IsBold);
