using Stage;

namespace BrixGame;

/// <summary>
/// Calls back after a time, once or again and again. What falls due runs at the start of the next frame. There is at
/// most one timer for a handler.
/// </summary>
/// <remarks>Timers that can be paused count the game's time. The others count real time, as the animations of screens do.</remarks>
[ForScripts]
public class TimerMod : BrixModule
{
    public static TimerMod Instance { get; } = new();

    /// <summary>The running timers, in the order in which they were set. Scripts may add their own.</summary>
    public static List<TimeFunc> Functions { get; } = [];

    /// <summary>Holds the timers that can be paused.</summary>
    public static bool Pause { get; set; }

    /// <summary>Calls after that many seconds; without a delay, at once. A timer that runs already for the handler goes on.</summary>
    public static void SetTimeout(Action fun, float time, bool loop = false, bool canPause = true)
    {
        if (time <= 0)
        {
            fun();
            return;
        }

        if (HasAction(fun))
            return;

        Functions.Add(new TimeFunc(fun, time) { loop = loop, canPause = canPause });
        Instance.Enable = true;
    }

    public static void SetTimeInterval(Action fun, float interval, bool canPause = true)
    {
        if (interval > 0)
            SetTimeout(fun, interval, loop: true, canPause);
    }

    /// <summary>Sets the seconds left of the handler's timer, or starts one.</summary>
    public static void TimeFuncAddTime(Action fun, float time)
    {
        if (Find(fun) is { } timer)
            (timer.time, timer.SetIn) = (time, Time.FrameCount);
        else
            SetTimeout(fun, time);
    }

    /// <summary>Ends the handler's timer. A call that is due already still comes.</summary>
    public static void RemoveTimeaction(Action fun)
    {
        if (Find(fun) is { } timer)
            Functions.Remove(timer);
    }

    public static bool HasAction(Action fun) => Find(fun) is not null;

    public static void ClearAllCanPaused() => Functions.RemoveAll(static timer => timer.canPause);

    /// <summary>The number with at least two digits.</summary>
    public static string GetDoubleTimer(int value) => value < 10 ? $"0{value}" : $"{value}";

    public override void Update()
    {
        for (var i = 0; i < Functions.Count; i++)
        {
            var timer = Functions[i];
            if (timer.canPause && Pause)
                continue;

            var passed = timer.canPause ? Time.Delta : Time.UnscaledDelta;
            timer.time -= timer.SetIn == Time.FrameCount ? Math.Min(passed, Time.UsualDelta) : passed;
            if (timer.time > 0)
                continue;

            Events.Common.NextFrameExecute += timer.handler;
            if (timer.loop)
                timer.Reset();
            else
                Functions.RemoveAt(i--);
        }

        if (Functions.Count == 0)
            Enable = false;
    }

    /// <summary>Timers run whatever the game is doing.</summary>
    public override void OnStateChange()
    {
    }

    private static TimeFunc? Find(Action fun)
    {
        foreach (var timer in Functions)
        {
            if (timer.handler == fun)
                return timer;
        }

        return null;
    }
}
