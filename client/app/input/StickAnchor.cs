namespace BrixGame;

/// <summary>The point of the screen from which a joystick's place is counted.</summary>
public enum StickAnchor
{
    UserDefined,
    BottomLeft,
    BottomCenter,
    BottomRight,
    CenterLeft,
    Center,
    CenterRight,
    TopLeft,
    TopCenter,
    TopRight,
}
