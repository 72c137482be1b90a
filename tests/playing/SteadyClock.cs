using System.Diagnostics;
using Stage;

namespace Tests.Playing;

/// <summary>Counts the same time for every frame, however long it took, so that a session gives the same pictures each time; and never runs ahead of the real time.</summary>
internal sealed class SteadyClock : IClock
{
    private readonly Stopwatch real = Stopwatch.StartNew();

    public double Seconds { get; private set; }

    public double Speed { get; set; } = 1;

    public void WaitUntil(double seconds)
    {
        var left = (seconds - Seconds) / Speed - real.Elapsed.TotalSeconds;
        if (left > 0)
            Thread.Sleep(TimeSpan.FromSeconds(left));
        real.Restart();
        Seconds = Math.Max(Seconds, seconds);
    }
}
