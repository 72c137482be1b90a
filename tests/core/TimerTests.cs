/*
 * Checks the timers of TimerMod and the server time of TimeUtil against a virtual clock, so no
 * test waits for real time. Frames plays the game loop in steps of 0.1 seconds. A timer that falls
 * due in TimerMod.Update is run by the queue one frame later, and the frame number in the entries
 * shows when. Timers, pause, queue and clock are global and are reset around each test.
 */
using BrixGame;
using Stage;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class TimerTests : IDisposable
{
    private readonly VirtualClock clock = new();
    private readonly List<string> calls = [];
    private int frame;

    public TimerTests()
    {
        // Must come first, since Dispose also resets the clock and would undo the next line.
        Dispose();
        Time.Reset(clock);
        Time.TargetFrameRate = 10;
    }

    public void Dispose()
    {
        TimerMod.Functions.Clear();
        TimerMod.Pause = false;
        BrixGame.Events.Common.NextFrameExecute.Dispose();
        Time.Reset();
    }

    [Fact]
    public void A_timer_runs_once_in_the_frame_after_it_fell_due()
    {
        // The updates of three frames count 0.1, 0.2 and 0.3 seconds. The timer is due in frame 3
        // and runs in frame 4.
        TimerMod.SetTimeout(Call, 0.25f);

        Frames(4);

        Assert.Equal(["call in frame 4"], calls);
        Assert.False(TimerMod.Instance.Enable);
    }

    [Fact]
    public void Timers_of_one_frame_run_in_the_order_in_which_they_were_set_and_may_set_others()
    {
        // Both fall due in frame 1 and run in frame 2, in the order of setting, not of delay. The
        // inner timer is set before frame 2's update, falls due in it and runs in frame 3.
        TimerMod.SetTimeout(() => { calls.Add("first"); TimerMod.SetTimeout(Call, 0.05f); }, 0.1f);
        TimerMod.SetTimeout(() => calls.Add("second"), 0.05f);

        Frames(3);

        Assert.Equal(["first", "second", "call in frame 3"], calls);
    }

    [Fact]
    public void A_timer_that_is_set_in_a_long_frame_takes_its_time()
    {
        TimerMod.SetTimeout(() => TimerMod.SetTimeout(Call, 0.25f), 0.05f);
        Frames(1);
        // Makes frame 2 last 2.1 seconds. The inner timer is set in that frame but is charged only
        // 0.1 for it, so it is due in frame 4. With the full time it would run in frame 3.
        clock.Advance(2);
        Frames(5);

        Assert.Equal(["call in frame 5"], calls);
    }

    [Fact]
    public void A_repeating_timer_runs_at_most_once_a_frame()
    {
        TimerMod.SetTimeInterval(Call, 0.01f);
        Frames(4);
        // Due in all four frames, but the run for frame 4 is still waiting in the queue. Removing
        // the timer does not take that run back, which makes the fourth call.
        Assert.Equal(3, calls.Count);

        // What is due already still comes.
        TimerMod.RemoveTimeaction(Call);
        Frames(3);
        Assert.Equal(4, calls.Count);
    }

    [Fact]
    public void Setting_a_running_timer_again_changes_nothing_but_adding_time_restarts_it()
    {
        TimerMod.SetTimeout(Call, 0.15f);
        // Ignored, as Call is already waiting: it still runs after 0.15 seconds, not 9.
        TimerMod.SetTimeout(Call, 9);
        Frames(3);
        Assert.Equal(["call in frame 3"], calls);

        TimerMod.SetTimeout(Call, 0.15f);
        // The 0.35 seconds count from here and replace the 0.15: due in frame 7, run in frame 8.
        TimerMod.TimeFuncAddTime(Call, 0.35f);
        Frames(5);
        Assert.Equal(["call in frame 3", "call in frame 8"], calls);
    }

    [Fact]
    public void Paused_timers_stand_still_and_no_delay_means_at_once()
    {
        TimerMod.SetTimeout(() => calls.Add("held"), 0.05f);
        TimerMod.SetTimeout(() => calls.Add("free"), 0.05f, canPause: false);
        TimerMod.SetTimeout(() => calls.Add("now"), 0);
        TimerMod.Pause = true;
        Frames(3);
        Assert.Equal(["now", "free"], calls);

        // The held timer kept its 0.05 seconds through the pause. It falls due in frame 4 and runs
        // in frame 5.
        TimerMod.Pause = false;
        Frames(2);
        Assert.Equal(["now", "free", "held"], calls);
    }

    [Fact]
    public void While_the_games_time_stands_still_only_timers_that_can_be_paused_wait()
    {
        Time.Scale = 0;
        TimerMod.SetTimeout(() => calls.Add("held"), 0.05f);
        // Due in frame 2 although the scale is 0, so it counts unscaled time.
        TimerMod.SetTimeout(() => calls.Add("free"), 0.15f, canPause: false);
        Frames(3);
        Assert.Equal(["free"], calls);
    }

    [Fact]
    public void The_servers_clock_moves_on_by_whole_seconds()
    {
        clock.Advance(12.7);
        TimeUtil.UpdateTime();
        TimeUtil.SynchronizeServerTime(1_000_000);
        clock.Advance(2.9);
        // Still the old value, because server time moves only with UpdateTime.
        Assert.Equal(1_000_000, TimeUtil.GetServerTime());

        TimeUtil.UpdateTime();
        // Of the 2.9 seconds since the synchronisation only 2 whole ones count.
        Assert.Equal(1_002_000, TimeUtil.GetServerTime());
        // The difference is now minus the given time, in seconds cut towards zero: 1.5 gives 1,
        // -1.5 gives -1 and 0.999 gives 0.
        Assert.Equal([1, -1, 0], new[] { 1_000_500, 1_003_500, 1_001_001 }.Select(time => TimeUtil.GetTimeDiff(time)));
    }

    [Fact]
    public void Clearing_what_can_be_paused_leaves_the_other_timers()
    {
        TimerMod.SetTimeout(() => calls.Add("cleared"), 0.05f);
        TimerMod.SetTimeout(() => calls.Add("free"), 0.05f, canPause: false);

        TimerMod.ClearAllCanPaused();
        Frames(5);

        Assert.Equal(["free"], calls);
    }

    [Fact]
    public void Clearing_the_timers_that_can_pause_leaves_the_others()
    {
        TimerMod.SetTimeout(() => calls.Add("cleared"), 0.25f);
        TimerMod.SetTimeout(Call, 0.25f, canPause: false);

        TimerMod.ClearAllCanPaused();
        Frames(4);

        Assert.Equal(["call in frame 4"], calls);
    }

    private void Call() => calls.Add($"call in frame {frame}");

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            frame++;
            clock.Advance(0.1);
            Time.Advance();
            // The queue runs before the timers are updated, so what falls due in this frame waits
            // for the next. The expected frame numbers rest on this order.
            NextFrameQueue.Run();
            if (TimerMod.Instance.Enable)
                TimerMod.Instance.Update();
        }
    }
}
