using System.Diagnostics;

namespace Peers.Game;

/// <summary>The time in the game: milliseconds since 1970 that never go back. Tests can make it run faster.</summary>
public sealed class GameClock
{
    private readonly long start = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
    private readonly Lock gate = new();
    private long since = Stopwatch.GetTimestamp();
    private double passed;
    private double speed = 1;

    public long Now
    {
        get
        {
            lock (gate)
                return start + (long)Passed();
        }
    }

    public double Speed
    {
        get => speed;
        set
        {
            lock (gate)
            {
                passed = Passed();
                since = Stopwatch.GetTimestamp();
                speed = value;
            }
        }
    }

    private double Passed() => passed + Stopwatch.GetElapsedTime(since).TotalMilliseconds * speed;
}
