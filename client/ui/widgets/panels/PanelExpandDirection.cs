namespace BrixGame;

/// <summary>The side to which a panel opens.</summary>
public enum PanelExpandDirection
{
    Left,
    Right,
    Up,
    Down,
}
