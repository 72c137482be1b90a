using Stage;

namespace BrixGame;

/// <summary>One timer of the <see cref="TimerMod"/>.</summary>
[ForScripts]
public class TimeFunc(Action fun, float tm)
{
    /// <summary>What runs when the timer falls due; also what the timer is known by.</summary>
    public Action handler = fun;

    /// <summary>Seconds left.</summary>
    public float time = tm;

    /// <summary>Seconds from which a repeating timer starts again.</summary>
    public float maxTime = tm;

    public bool loop;

    /// <summary>Whether the timer stands still while timers are paused.</summary>
    public bool canPause = true;

    /// <summary>The frame in which the time was set.</summary>
    internal int SetIn = Time.FrameCount;

    public void Reset() => time = maxTime;
}
