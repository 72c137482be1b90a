namespace Stage;

/// <summary>A line of a laid-out text.</summary>
/// <param name="Start">Its first character.</param>
/// <param name="End">The character after its last.</param>
/// <param name="Width">Without blanks at its end.</param>
/// <param name="Top">Its upper edge in the object's own space.</param>
public record struct TextLine(int Start, int End, float Width, float Height, float Top, float Left);
