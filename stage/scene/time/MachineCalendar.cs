namespace Stage;

/// <summary>The machine's date and time of day, its evenly running ticks, and its up-time. Neither of the latter minds the date.</summary>
public class MachineCalendar : TimeProvider
{
    /// <summary>How long the machine has been up. It runs on while the machine sleeps and the ticks stand still, where the system has such a clock.</summary>
    public virtual TimeSpan UpTime => LinuxClock.Read(LinuxClock.UpTime) ?? GetElapsedTime(0);
}
