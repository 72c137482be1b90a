namespace BrixGame;

/// <summary>The part of the screen in which a finger calls a joystick that moves.</summary>
public enum StickArea
{
    UserDefined,
    FullScreen,
    Left,
    Right,
    Top,
    Bottom,
    TopLeft,
    TopRight,
    BottomLeft,
    BottomRight,
}
