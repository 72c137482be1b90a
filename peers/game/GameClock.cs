using Stage;

namespace Peers.Game;

/// <summary>The time in the game: milliseconds since 1970 that never go back. Developers can make it run faster.</summary>
public sealed class GameClock
{
    private readonly long start = Time.Calendar.GetUtcNow().ToUnixTimeMilliseconds();
    private readonly Lock gate = new();
    private long since = Time.Calendar.GetTimestamp();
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
                since = Time.Calendar.GetTimestamp();
                speed = value;
            }
        }
    }

    private double Passed() => passed + Time.Calendar.GetElapsedTime(since).TotalMilliseconds * speed;
}
