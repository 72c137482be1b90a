namespace Stage;

/// <summary>A line of a laid-out text.</summary>
/// <param name="Start">Its first character.</param>
/// <param name="End">The character after its last.</param>
/// <param name="ShownEnd">The character after the last that is shown. If the line ends later, an ellipsis stands there.</param>
/// <param name="Width">Without blanks at its end.</param>
/// <param name="Top">Its upper edge in the object's own space.</param>
public record struct TextLine(int Start, int End, int ShownEnd, float Width, float Height, float Top, float Left);
