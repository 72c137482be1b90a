using Stage;

namespace Peers.Game;

/// <summary>
/// The time in the game: milliseconds since 1970. It begins with the machine's date and runs on by itself, while the machine
/// sleeps as well; whatever becomes of the date meanwhile is nothing to it. Developers can make it run faster.
/// </summary>
public sealed class GameClock
{
    private readonly MachineCalendar calendar;
    private double start, speed = 1;
    private TimeSpan since;

    public GameClock(MachineCalendar? calendar = null)
    {
        this.calendar = calendar ?? Time.Calendar;
        (start, since) = (this.calendar.GetUtcNow().ToUnixTimeMilliseconds(), this.calendar.UpTime);
    }

    public long Now => (long)At(calendar.UpTime);

    /// <summary>Milliseconds for which the machine has slept since it was started.</summary>
    public double Slept => (calendar.UpTime - calendar.GetElapsedTime(0)).TotalMilliseconds;

    public double Speed
    {
        get => speed;
        set
        {
            TimeSpan now = calendar.UpTime;
            (start, since, speed) = (At(now), now, value);
        }
    }

    private double At(TimeSpan upTime) => start + (upTime - since).TotalMilliseconds * speed;
}
