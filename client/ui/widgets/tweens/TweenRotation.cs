/*
 * Blends two sets of Euler angles and writes the result as the local rotation. Begin takes the
 * present rotation as the start.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Turns the object between two sets of Euler angles.</summary>
[ForScripts]
public class TweenRotation : UITweener
{
    /// <summary>Degrees.</summary>
    public Vector3 from, to;

    [NoTemplate]
    public Quaternion value { get => Transform.LocalRotation; set => Transform.LocalRotation = value; }

    public static TweenRotation Begin(SceneObject sceneObject, float duration, Quaternion rot)
    {
        var tween = Begin<TweenRotation>(sceneObject, duration);
        (tween.from, tween.to) = (Rotations.ToEuler(tween.value), Rotations.ToEuler(rot));
        // The shared Begin has already jumped for such a duration, but with the old angles; this
        // jump shows the new end.
        if (duration <= 0)
            tween.JumpToEnd();
        return tween;
    }

    public override void SetStartToCurrentValue() => from = Rotations.ToEuler(value);

    public override void SetEndToCurrentValue() => to = Rotations.ToEuler(value);

    public void SetCurrentValueToStart() => value = Rotations.FromEuler(from);

    public void SetCurrentValueToEnd() => value = Rotations.FromEuler(to);

    /// <summary>
    /// Each angle is blended by itself, not along the shortest arc: from 350 to 10, halfway is 180.
    /// </summary>
    protected override void OnUpdate(float factor, bool isFinished) =>
        value = Rotations.FromEuler(Vector3.Lerp(from, to, Math.Clamp(factor, 0, 1)));
}
