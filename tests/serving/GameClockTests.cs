using Peers.Game;

namespace Tests.Serving;

public sealed class GameClockTests
{
    [Fact]
    public void A_night_in_which_the_machine_slept_counts_and_no_date_takes_time_back()
    {
        var machine = new Machine();
        var clock = new GameClock(machine);
        var start = clock.Now;

        machine.Pass(ticks: 1, date: 1);
        Assert.Equal(1, HoursSince(start));
        machine.Pass(ticks: 0, date: 8);
        Assert.Equal(9, HoursSince(start));
        machine.Pass(ticks: 1, date: -5);
        Assert.Equal(10, HoursSince(start));

        clock.Speed = 2;
        machine.Pass(ticks: 1, date: 3);
        Assert.Equal(16, HoursSince(start));

        double HoursSince(long then) => (clock.Now - then) / 3_600_000.0;
    }

    /// <summary>A machine whose ticks and date go their own ways.</summary>
    private sealed class Machine : TimeProvider
    {
        private DateTimeOffset date = new(2026, 6, 1, 9, 0, 0, TimeSpan.Zero);
        private long ticks;

        public override long TimestampFrequency => TimeSpan.TicksPerSecond;

        public override long GetTimestamp() => ticks;

        public override DateTimeOffset GetUtcNow() => date;

        public void Pass(int ticks, int date) => (this.ticks, this.date) = (this.ticks + ticks * TimeSpan.TicksPerHour, this.date.AddHours(date));
    }
}
