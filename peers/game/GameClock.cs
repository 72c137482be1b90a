using Stage;

namespace Peers.Game;

/// <summary>The time in the game: milliseconds since 1970 that never go back. Developers can make it run faster.</summary>
public sealed class GameClock
{
    private readonly TimeProvider calendar;
    private readonly long start;
    private readonly Lock gate = new();
    private long since;
    private DateTimeOffset date;
    private double slept, passed;
    private double speed = 1;

    public GameClock(TimeProvider? calendar = null)
    {
        this.calendar = calendar ?? Time.Calendar;
        (since, date) = (this.calendar.GetTimestamp(), this.calendar.GetUtcNow());
        start = date.ToUnixTimeMilliseconds();
    }

    public long Now
    {
        get
        {
            lock (gate)
                return start + (long)Passed();
        }
    }

    /// <summary>Milliseconds for which the machine has slept since the speed was set.</summary>
    public double Slept
    {
        get
        {
            lock (gate)
            {
                Passed();
                return slept;
            }
        }
    }

    public double Speed
    {
        get => speed;
        set
        {
            lock (gate)
            {
                (passed, slept) = (Passed(), 0);
                (since, date) = (calendar.GetTimestamp(), calendar.GetUtcNow());
                speed = value;
            }
        }
    }

    /// <summary>The ticks run evenly whatever becomes of the date, but stand still while the machine sleeps: then the date is ahead of them.</summary>
    private double Passed()
    {
        // The date is read first: a pause between the two is no sleep.
        double dated = (calendar.GetUtcNow() - date).TotalMilliseconds;
        double ticks = calendar.GetElapsedTime(since).TotalMilliseconds;
        slept = Math.Max(slept, dated - ticks);
        return passed + (ticks + slept) * speed;
    }
}
