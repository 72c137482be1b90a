using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Turns a button while it is pressed.</summary>
public class UIButtonRotation : ButtonFeedback<Quaternion>
{
    /// <summary>Euler angles in degrees.</summary>
    public Vector3 hover, pressed;

    protected override Quaternion Now { get => Target.Transform.LocalRotation; set => Target.Transform.LocalRotation = value; }

    protected override Quaternion Hovered(Quaternion rest) => rest * Rotations.FromEuler(hover);

    protected override Quaternion Pressed(Quaternion rest) => rest * Rotations.FromEuler(pressed);

    protected override UITweener MoveTo(Quaternion pose)
    {
        var turn = TweenRotation.Begin(Target, duration, pose);
        // Angles are read from 0 to 360: a tilt of -5 would be nearly a whole turn.
        turn.to -= 360 * Vector3.Round((turn.to - turn.from) / 360);
        return turn;
    }
}
