using Stage;

namespace BrixEngine.Implement;

/// <summary>A step that may end before its act does. Its timer runs in game time, whatever the act's speed.</summary>
public abstract class BrixActTimedStep : BrixActComponent
{
    /// <summary>Seconds from the trigger to the step's end; with 0 or less it lasts as long as the act.</summary>
    [DisplayName("Duration")]
    public float MaxTime { get; set; }

    /// <summary>Seconds since the trigger.</summary>
    protected float time { get; private set; }

    /// <summary>Whether the step has a last frame at exactly <see cref="MaxTime"/>.</summary>
    protected virtual bool OutlastsMaxTime => false;

    public override void Start()
    {
        base.Start();
        time = 0;
    }

    public override void Update()
    {
        time += Time.Delta;
        LifeOver |= MaxTime > 0 && (OutlastsMaxTime ? time > MaxTime : time >= MaxTime);
    }
}
