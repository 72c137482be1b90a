namespace BrixGame;

/// <summary>Whether a joystick comes to the finger or stays where it is.</summary>
public enum StickType
{
    Dynamic,
    Static,
}
