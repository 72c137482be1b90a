using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Turns an entity smoothly, in real time. It stays on the entity for the next turn.</summary>
public sealed class BrixEntityRotation : BrixEntityComponent
{
    private float mTotalTime;
    private float mCurTime;
    private Quaternion mStart = Quaternion.Identity;

    public Quaternion Target { get; private set; } = Quaternion.Identity;

    /// <summary>Whether a turn runs.</summary>
    public bool IsBegin { get; private set; }

    /// <summary>Whether the time of a turn is that for half a circle, so that smaller turns are over sooner.</summary>
    public bool IsRotationSpeedUniform { get; set; }

    public void StartRotation(Quaternion target, float total)
    {
        (mStart, Target) = (Entity!.Rotation, target);
        mTotalTime = IsRotationSpeedUniform ? Rotations.Angle(mStart, target) * total / 180 : total;
        (mCurTime, IsBegin) = (0, true);
    }

    /// <summary>Ends the turn where it is.</summary>
    public void InterruptRotation() => IsBegin = false;

    /// <summary>Ends the turn at its target.</summary>
    public void Abort()
    {
        IsBegin = false;
        Entity!.Rotation = Target;
    }

    public override void Update()
    {
        if (!IsBegin)
            return;

        mCurTime += BrixRootCore.RealTime.DeltaTime;
        if (mCurTime < mTotalTime)
            Entity!.Rotation = Quaternion.Slerp(mStart, Target, mCurTime / mTotalTime);
        else
            Abort();
    }
}
