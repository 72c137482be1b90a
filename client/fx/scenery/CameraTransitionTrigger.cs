using System.Numerics;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>Beside a trigger: while somebody is inside, the following camera takes fixed angles.</summary>
public sealed class CameraTransitionTrigger : Behaviour, ITriggerListener
{
    private const float VertSpeed = 30, HoriSpeed = 60;

    /// <summary>Degrees.</summary>
    public float vertAngle;

    public bool ModifyHoriangle = true;

    /// <summary>Radians, for a hero who goes against the object's forward.</summary>
    public float horiAngle1;

    /// <summary>Radians, for one who goes with it.</summary>
    public float horiAngle2;

    private FollowTarget? followTarget;
    private CameraControl? c;

    public void OnTriggerEnter(Collider other)
    {
        if (!followTarget)
            followTarget = Camera.Main?.Get<FollowTarget>();

        if (followTarget is not { } follower || c?.LookAt is not { IsDestroyed: false } hero)
            return;

        (follower.mEnableFollow, follower.mCurVertDegreeSpeed, follower.TargetVertDegree) = (false, VertSpeed, vertAngle);
        if (!ModifyHoriangle)
            return;

        var angle = Vector3.Dot(Transform.Forward, hero.Forward) < 0 ? horiAngle1 : horiAngle2;
        (follower.TargetHoriDegree, follower.mCurHoriDegreeSpeed) = (float.RadiansToDegrees(angle), HoriSpeed);
    }

    public void OnTriggerExit(Collider other) => followTarget?.mEnableFollow = true;

    protected override void OnStart() => c = Camera.Main?.Get<CameraControl>();
}
