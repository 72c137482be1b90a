namespace BrixEngine.Implement;

/// <summary>A component that moves something for a while, and can be held meanwhile.</summary>
public abstract class BrixTimedMover : BrixEntityComponent
{
    public virtual void Pause() => Enable = false;

    public virtual void Restart() => Enable = !LifeOver;

    public override void OnDestroy() => Enable = false;

    /// <summary>How much of a duration has passed; one of no length is over at once.</summary>
    protected static float Share(float time, float duration) => duration > 0 ? MathF.Min(time / duration, 1) : 1;
}
