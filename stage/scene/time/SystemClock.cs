/*
 * Counts seconds from its own creation and waits by putting the calling thread to sleep.
 */
using System.Diagnostics;

namespace Stage;

/// <summary>The machine's clock since the start.</summary>
public sealed class SystemClock : IClock
{
    private readonly long start = Stopwatch.GetTimestamp();

    public double Seconds => Stopwatch.GetElapsedTime(start).TotalSeconds;

    public void WaitUntil(double until)
    {
        var left = until - Seconds;
        // Half a millisecond or less, or a moment already past, returns at once.
        if (left > 0.0005)
            Thread.Sleep(TimeSpan.FromSeconds(left));
    }
}
