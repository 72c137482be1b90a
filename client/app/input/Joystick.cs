using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>A stick on the screen, by which a level can be walked. It is made hidden, by <see cref="InputManager.CreateJoystick"/>.</summary>
[ForScripts]
public sealed class Joystick
{
    private static readonly Vector2 offset = new(80, 50);
    private static readonly Vector2 outOfSight = new(-999, -999);

    private readonly TouchStick stick;

    internal Joystick(string name, TouchStick stick, SceneObject root)
    {
        (Name, this.stick, RootSceneObject) = (name, stick, root);
        (stick.Area, stick.Anchor, stick.AnchorOffset) = (StickArea.Left, StickAnchor.BottomLeft, offset);
        stick.Moved += Move;
        stick.MoveStarted += Start;
        stick.MoveEnded += End;

        stick.Thumb?.SceneObject.SetActive(false);
        if (stick.Arrow is { } arrow)
            arrow.AnchoredPosition = outOfSight;
    }

    public string Name { get; }

    public SceneObject RootSceneObject { get; }

    /// <summary>The area around the stick in which touches are ignored: there is none.</summary>
    public Vector2 GetJoystickDisableTouchRect() => Vector2.Zero;

    /// <summary>Appears and disappears with the stick.</summary>
    public SceneObject? JoystickRoot { get; set; }

    public Action? OnJoystickMoveStart { get; set; }

    /// <summary>Called in every frame in which the stick is pushed, with its axes.</summary>
    public Action<Vector2>? OnJoystickMove { get; set; }

    public Action? OnJoystickMoveEnd { get; set; }

    public bool Enable { get => stick.Enabled; set => stick.Enabled = value; }

    public bool Visible
    {
        get => stick.SceneObject.ActiveSelf;
        set
        {
            stick.SceneObject.SetActive(value);
            JoystickRoot?.SetActive(value);
        }
    }

    public bool EnableXAxis { get => stick.EnableXAxis; set => stick.EnableXAxis = value; }

    public bool EnableYAxis { get => stick.EnableYAxis; set => stick.EnableYAxis = value; }

    /// <summary>From -1 to 1, 0 in the middle.</summary>
    public Vector2 Axis => stick.Axis;

    public StickType JoystickType { get => stick.Type; set => stick.Type = value; }

    public StickArea DynamicArea { get => stick.Area; set => stick.Area = value; }

    public StickAnchor Anchor { get => stick.Anchor; set => stick.Anchor = value; }

    public void Destroy()
    {
        stick.Moved -= Move;
        stick.MoveStarted -= Start;
        stick.MoveEnded -= End;
        StageObject.Destroy(RootSceneObject);
    }

    private void Move(Vector2 axis) => OnJoystickMove?.Invoke(axis);

    private void Start() => OnJoystickMoveStart?.Invoke();

    private void End() => OnJoystickMoveEnd?.Invoke();
}
