using Stage;

namespace BrixEngine.Implement;

/// <summary>Keeps an entity at the place and the rotation of something else for a while.</summary>
public sealed class BrixEntityFollowTransform : BrixTimedMover
{
    private float curTime;

    /// <summary>Seconds until it lets go.</summary>
    public float MaxTime { get; set; }

    public Transform? Target { get; set; }

    public override void Update()
    {
        curTime += Time.Delta;
        if (curTime > MaxTime)
            LifeOver = true;
        else if (Target)
            (Entity!.Position, Entity.Rotation) = (Target!.Position, Target.Rotation);
    }

    public override void OnDestroy()
    {
        base.OnDestroy();
        Target = null;
    }
}
