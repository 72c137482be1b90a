using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>What a touch event tells its listeners. They read it during the call only. Places are pixels from the lower left.</summary>
[ForScripts]
public sealed class TouchGesture
{
    public int FingerIndex { get; internal set; }

    /// <summary>How many fingers are on the screen, one that is just leaving it included.</summary>
    public int TouchCount { get; internal set; }

    /// <summary>Where the finger came down.</summary>
    public Vector2 StartPosition { get; internal set; }

    /// <summary>Where the finger is; of two fingers the middle.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The way since the last frame.</summary>
    public Vector2 DeltaPosition { get; internal set; }

    /// <summary>Whether the system has broken the touch off: the finger's end was not the player's doing.</summary>
    public bool IsCanceled { get; internal set; }

    /// <summary>Seconds for which the finger has been down.</summary>
    public float ActionTime { get; internal set; }

    /// <summary>Seconds since the last frame.</summary>
    public float DeltaTime { get; internal set; }

    /// <summary>The camera through which the object was picked.</summary>
    public Camera? PickedCamera { get; internal set; }

    /// <summary>Whether that camera is one of those that were set up for controls.</summary>
    public bool IsUICamera { get; internal set; }

    /// <summary>What the finger came down on in the scene.</summary>
    public SceneObject? PickedObject { get; internal set; }

    /// <summary>The point of the picked object that was touched, in the world.</summary>
    public Vector3 ClickPoint { get; internal set; }

    public bool IsOverUIElement { get; internal set; }

    /// <summary>The foremost UI element that the finger came down on.</summary>
    public SceneObject? UIElement { get; internal set; }

    /// <summary>The way from where the finger came down.</summary>
    public Vector2 SwipeVector => Position - StartPosition;

    public float SwipeLength => SwipeVector.Length();

    public SwipeDirection SwipeDirection => SwipeVector switch
    {
        { X: 0, Y: 0 } => SwipeDirection.None,
        var way when MathF.Abs(way.X) > MathF.Abs(way.Y) => way.X < 0 ? SwipeDirection.Left : SwipeDirection.Right,
        var way => way.Y < 0 ? SwipeDirection.Down : SwipeDirection.Up,
    };

    /// <summary>How many pixels two fingers have moved apart since the last frame; negative when they close.</summary>
    public float DeltaPinch { get; internal set; }

    /// <summary>Degrees by which two fingers have turned since the last frame, against the clock.</summary>
    public float TwistAngle { get; internal set; }

    public float TwoFingerDistance { get; internal set; }
}
