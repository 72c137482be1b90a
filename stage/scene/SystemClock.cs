using System.Diagnostics;

namespace Stage;

/// <summary>The machine's clock since the start, faster when a play asks for it.</summary>
public sealed class SystemClock : IClock
{
    private readonly object gate = new();
    private long lastTicks = Stopwatch.GetTimestamp();
    private double seconds;
    private double speed = 1;

    public double Seconds
    {
        get
        {
            lock (gate)
            {
                var now = Stopwatch.GetTimestamp();
                seconds += (now - lastTicks) / (double)Stopwatch.Frequency * speed;
                lastTicks = now;
                return seconds;
            }
        }
    }

    /// <summary>How many seconds the clock counts in one.</summary>
    public double Speed
    {
        get => speed;
        set
        {
            _ = Seconds;
            speed = value;
        }
    }

    public void WaitUntil(double until)
    {
        var left = (until - Seconds) / speed;
        if (left > 0.0005)
            Thread.Sleep(TimeSpan.FromSeconds(left));
    }
}
