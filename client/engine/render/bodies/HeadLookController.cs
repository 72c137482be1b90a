using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>Turns a figure's head towards a point, on top of what its clip does. Angles are degrees.</summary>
public sealed class HeadLookController : Behaviour
{
    private const float UprightingRate = 5;

    public Transform? headTransform;

    /// <summary>A target within this angle is not worth a turn.</summary>
    public float thresholdAngleDifference;

    /// <summary>The share of the angle that the head follows; below 0 it looks away.</summary>
    public float bendingMultiplier = 0.6f;

    /// <summary>The head lags no farther behind the target, unless it would bend too far.</summary>
    public float maxAngleDifference = 30, maxBendingAngle = 80;

    public float responsiveness = 5;

    /// <summary>Where the face and the crown point, in the figure's space.</summary>
    public Vector3 headLookVector = Vector3.UnitZ, headUpVector = Vector3.UnitY;

    /// <summary>How much of the turn is shown, from 0 to 1.</summary>
    public float effect = 1;

    public bool switchFlag;

    private float angleH, angleV;

    // In the space of the head's parent.
    private Vector3 dirUp, referenceLookDir, referenceUpDir;
    private Vector3 mTarget;
    private ClipPlayer? mAnimation;

    // The head as the clip had it and as it was left: no clip poses a figure that nobody sees, and the turns must not add up.
    private Quaternion posed, turned;

    /// <summary>The angle from one direction to another as seen along an axis, with its sign.</summary>
    public static float AngleAroundAxis(Vector3 dirA, Vector3 dirB, Vector3 axis)
    {
        (dirA, dirB) = (Across(dirA, axis), Across(dirB, axis));
        return Vector3.Dot(axis, Vector3.Cross(dirA, dirB)) < 0 ? -Rotations.Angle(dirA, dirB) : Rotations.Angle(dirA, dirB);
    }

    public void SetLookAtPosition(Vector3 target) => mTarget = target;

    /// <summary>One frame's turn.</summary>
    public void Lock()
    {
        var head = headTransform!;
        var parent = head.Parent!.Rotation;
        var target = Vector3.Transform((mTarget - head.Position).Unit(), Quaternion.Inverse(parent));
        var sideways = AngleAroundAxis(referenceLookDir, target, referenceUpDir);
        var upwards = AngleAroundAxis(Across(target, referenceUpDir), target, Vector3.Cross(referenceUpDir, target));

        var share = Math.Clamp(Time.Delta * responsiveness, 0, 1);
        (angleH, angleV) = (float.Lerp(angleH, Bend(sideways), share), float.Lerp(angleV, Bend(upwards), share));
        var bend = Rotations.About(referenceUpDir, angleH) * Rotations.About(Vector3.Cross(referenceUpDir, referenceLookDir), angleV);
        var lookDir = Vector3.Transform(referenceLookDir, bend);
        dirUp = Across(Rotations.Slerp(dirUp, Across(referenceUpDir, lookDir).Unit(), Time.Delta * UprightingRate), lookDir).Unit();

        var turn = parent * Rotations.Look(lookDir, dirUp) * Quaternion.Inverse(parent * Rotations.Look(referenceLookDir, referenceUpDir));
        if (head.LocalRotation != turned)
            posed = head.LocalRotation;
        head.Rotation = Quaternion.Slerp(Quaternion.Identity, turn, Math.Clamp(effect, 0, 1)) * parent * posed;
        turned = head.LocalRotation;
    }

    protected override void OnStart()
    {
        if (!headTransform)
            return;

        mAnimation = Get<ClipPlayer>();
        var toParent = Quaternion.Inverse(headTransform!.Parent!.Rotation) * Transform.Rotation;
        referenceLookDir = Vector3.Transform(headLookVector.Unit(), toParent);
        dirUp = referenceUpDir = Vector3.Transform(headUpVector.Unit(), toParent);
    }

    protected override void OnLateUpdate()
    {
        if (switchFlag && headTransform && mAnimation is { IsActive: true, IsPlaying: true })
            Lock();
    }

    private static Vector3 Across(Vector3 direction, Vector3 axis) => direction - axis.Unit() * Vector3.Dot(direction, axis.Unit());

    private float Bend(float angle)
    {
        var beyond = MathF.Max(0, MathF.Abs(angle) - thresholdAngleDifference);
        var bend = MathF.Max(beyond * MathF.Abs(bendingMultiplier), MathF.Abs(angle) - maxAngleDifference);
        return MathF.CopySign(MathF.Min(bend, maxBendingAngle), bendingMultiplier < 0 ? -angle : angle);
    }
}
