/*
 * Keeps working time, sleeping time and date apart, so that a test can move each by hand. Work and
 * Sleep carry the date along, but setting Date moves neither of them.
 */
using Stage;

namespace Tests.Serving;

/// <summary>A machine whose date anybody can change, and which can sleep.</summary>
internal sealed class Machine : MachineCalendar
{
    private TimeSpan ticks, slept;

    public DateTimeOffset Date { get; set; } = new(2026, 6, 1, 9, 0, 0, TimeSpan.Zero);

    /// <summary>
    /// GetTimestamp counts in TimeSpan ticks and leaves sleep out, so the frequency must be that of
    /// those ticks.
    /// </summary>
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override TimeSpan UpTime => ticks + slept;

    public override long GetTimestamp() => ticks.Ticks;

    public override DateTimeOffset GetUtcNow() => Date;

    public void Work(double seconds) => (ticks, Date) = (ticks + TimeSpan.FromSeconds(seconds), Date.AddSeconds(seconds));

    public void Sleep(double seconds) => (slept, Date) = (slept + TimeSpan.FromSeconds(seconds), Date.AddSeconds(seconds));
}
