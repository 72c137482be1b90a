using System.Diagnostics;
using Stage;

namespace Tests.Playing;

/// <summary>The one clock of the game and its servers in a play. Every frame counts the same time, however long it took.</summary>
/// <param name="start">The date at which it begins.</param>
internal sealed class PlayClock(DateTimeOffset start) : MachineCalendar, IClock
{
    private readonly Stopwatch real = Stopwatch.StartNew();
    private double realDue;
    private TimeSpan slept;

    public double Seconds { get; private set; }

    /// <summary>Those of its seconds that have passed without frames.</summary>
    public double Skipped { get; private set; }

    /// <summary>Whether frames wait for the real clock; otherwise they come as fast as they can.</summary>
    public bool KeepsPace { get; set; }

    /// <summary>How many seconds it counts in a real one while it keeps pace.</summary>
    public double Speed { get; set; } = 1;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;

    public override long GetTimestamp() => (long)(Seconds * TimeSpan.TicksPerSecond);

    public override TimeSpan UpTime => GetElapsedTime(0) + slept;

    public override DateTimeOffset GetUtcNow() => start + UpTime;

    /// <summary>Lets time pass without a frame.</summary>
    public void Skip(double seconds) => (Seconds, Skipped) = (Seconds + seconds, Skipped + seconds);

    /// <summary>Lets the machine sleep: its date runs on, and nothing else.</summary>
    public void Sleep(double seconds) => slept += TimeSpan.FromSeconds(seconds);

    /// <summary>Somebody changes the machine's date.</summary>
    public void ChangeDate(double days) => start = start.AddDays(days);

    public void WaitUntil(double seconds)
    {
        if (KeepsPace)
            WaitReally((seconds - Seconds) / Speed);
        Seconds = Math.Max(Seconds, seconds);
    }

    private void WaitReally(double seconds)
    {
        var now = real.Elapsed.TotalSeconds;
        realDue = Math.Max(realDue + seconds, now);
        Thread.Sleep(TimeSpan.FromSeconds(realDue - now));
    }
}
