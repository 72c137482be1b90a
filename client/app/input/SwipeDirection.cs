namespace BrixGame;

/// <summary>Where a finger has gone, for the most part.</summary>
public enum SwipeDirection
{
    None,
    Left,
    Right,
    Up,
    Down,
}
