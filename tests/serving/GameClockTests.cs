/*
 * Moves a GameClock forward through a hand-driven Machine and checks that Now and Slept follow
 * work and sleep, while a changed date alone, forward or back, leaves both where they were.
 */
using Peers.Game;

namespace Tests.Serving;

public sealed class GameClockTests
{
    private const double Hour = 3600;

    [Fact]
    public void Time_runs_on_by_what_the_machine_works_and_sleeps_and_not_by_what_its_date_says()
    {
        var machine = new Machine();
        var clock = new GameClock(machine);
        var start = clock.Now;

        machine.Work(1 * Hour);
        Assert.Equal((1, 0), (Hours(), SleptHours()));
        machine.Sleep(8 * Hour);
        Assert.Equal((9, 8), (Hours(), SleptHours()));

        foreach (var days in new[] { 20, -20, -3000, 20, 4000 })
        {
            machine.Date = machine.Date.AddDays(days);
            Assert.Equal((9, 8), (Hours(), SleptHours()));
        }

        clock.Speed = 2;
        machine.Date = machine.Date.AddDays(1);
        machine.Work(1 * Hour);
        machine.Sleep(3 * Hour);
        // Four hours at speed 2 add eight to the nine before, while the slept hours are not
        // doubled: 8 + 3 = 11.
        Assert.Equal((17, 11), (Hours(), SleptHours()));

        double Hours() => (clock.Now - start) / 1000 / Hour;
        double SleptHours() => clock.Slept / 1000 / Hour;
    }
}
