using System.Numerics;
using Stage;

namespace BrixEngine.Implement;

/// <summary>Glides an entity along a straight line in a given time, and leaves it upright.</summary>
public sealed class BrixEntityMoveToDirect : BrixTimedMover
{
    private float mCurTime;

    public Vector3 StartPos { get; set; }

    public Vector3 EndPos { get; set; }

    /// <summary>Seconds for the whole way.</summary>
    public float MaxTime { get; set; }

    /// <summary>Ends the glide where it is.</summary>
    public void StopMove() => (LifeOver, Enable) = (true, false);

    public override void Update()
    {
        var time = mCurTime;
        mCurTime += Time.Delta;
        LifeOver |= time > MaxTime;
        if (StartPos != EndPos)
            Entity!.Position = Vector3.Lerp(StartPos, EndPos, Share(time, MaxTime));
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        Entity!.Rotation = Rotations.FromEuler(0, Rotations.ToEuler(Entity.Rotation).Y, 0);
    }
}
