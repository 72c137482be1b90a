using System.Numerics;

namespace BrixGame;

/// <summary>Moves a button while it is pressed.</summary>
public class UIButtonOffset : ButtonFeedback<Vector3>
{
    public Vector3 hover;

    public Vector3 pressed = new(2, -2, 0);

    // The same place that the tween writes, whatever the target is anchored to.
    protected override Vector3 Now
    {
        get => Target.Rect?.AnchoredPosition3D ?? Target.Transform.LocalPosition;
        set
        {
            if (Target.Rect is { } rect)
                rect.AnchoredPosition3D = value;
            else
                Target.Transform.LocalPosition = value;
        }
    }

    protected override Vector3 Hovered(Vector3 rest) => rest + hover;

    protected override Vector3 Pressed(Vector3 rest) => rest + pressed;

    protected override UITweener MoveTo(Vector3 pose) => TweenPosition.Begin(Target, duration, pose);
}
