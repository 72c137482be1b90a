using System.Numerics;

namespace Stage;

/// <summary>What one finger is doing on the UI. It is the same object from press to release.</summary>
/// <remarks>All positions are pixels from the lower left corner.</remarks>
public sealed class PointerEvent(int finger)
{
    /// <summary>The mouse's left button counts as finger 0.</summary>
    public int Finger { get; } = finger;

    public Vector2 Position { get; internal set; }

    /// <summary>The way since the last event.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>Whether the finger drags something; still set when its release is told.</summary>
    public bool IsDragging { get; internal set; }

    /// <summary>Whether the system has broken the touch off: its release was not the player's.</summary>
    public bool IsCanceled { get; internal set; }

    /// <summary>Whether lifting the finger will count as a click; a handler may rule that out.</summary>
    public bool CanClick { get; set; }

    /// <summary>Turns of the wheel, up positive.</summary>
    public Vector2 Scroll { get; internal set; }

    /// <summary>The topmost object under the finger.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that is dragged or would be.</summary>
    public SceneObject? Dragged { get; internal set; }

    /// <summary>The camera that showed what was pressed.</summary>
    public Camera? PressCamera { get; internal set; }

    internal bool IsDown { get; set; }

    /// <summary>What would get the click.</summary>
    internal SceneObject? ClickTarget { get; set; }

    /// <summary>The lowest object that was told that the finger entered.</summary>
    internal SceneObject? Entered { get; set; }
}
