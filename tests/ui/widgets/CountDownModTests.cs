/*
 * Runs several countdown labels through one CountDownMod and checks that they do not disturb each
 * other when one ends, fails or starts late. The module is started before each test, which then
 * starts labels and alternates Frames with module.Update. Dispose disposes two static members of
 * GameCountDown, since they outlive the test object.
 */
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class CountDownModTests : WidgetFixture
{
    private readonly CountDownMod module = new();

    public CountDownModTests() => module.Start();

    public override void Dispose()
    {
        GameCountDown.AddToUpdateList.Dispose();
        GameCountDown.DeleteToUpdateList.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Whoever_hears_that_a_time_is_over_may_start_and_stop_others()
    {
        var (again, stopped, started, other) = (Make(), Make(), Make(), Make());
        var ends = 0;
        again.SetEndCallBack(() =>
        {
            stopped.EndRun();
            // Read before the increment, so this happens only at the first end, after one second.
            // Nine of the ten seconds remain, which leaves 100 - 9 = 91.
            if (ends == 0)
                Start(started, 100);
            if (++ends < 3)
                Start(again, 1);
        });
        Start(again, 1);
        Start(stopped, 100);
        Start(other, 100);

        for (var i = 0; i < 300; i++)
        {
            Frames();
            module.Update();
        }

        Assert.Equal(3, ends);
        Assert.Equal(100, stopped.countDownSecond, 1.5f);
        Assert.InRange(started.countDownSecond, 90, 92);
        Assert.InRange(other.countDownSecond, 89, 91);
    }

    [Fact]
    public void An_end_that_fails_costs_the_others_no_time()
    {
        var (failing, other) = (Make(), Make());
        failing.SetEndCallBack(static () => throw new InvalidOperationException("no more hay"));
        Start(failing, 1);
        Start(other, 100);

        for (var i = 0; i < 300; i++)
        {
            Frames();
            module.Update();
        }

        Assert.Contains("no more hay", Assert.Single(Problems));
        // 300 frames at 30 a second are ten seconds. The exception lands in Problems once, and the
        // other label still loses its full ten.
        Assert.Equal(90, other.countDownSecond, 0.3f);
    }

    [Fact]
    public void A_long_frame_counts_in_full_but_not_for_whom_it_was_over_before()
    {
        var (old, young) = (Make(), Make());
        Time.TargetFrameRate = 1;
        // With a target of one frame a second each frame counts as a whole second. This one passes
        // before any label starts.
        Frames();
        Start(old, 100);
        for (var i = 0; i < 6; i++)
        {
            Frames();
            // Started after the first long frame but before its update, so it is not charged for
            // that frame: six seconds go from old, five from young.
            if (i == 0)
                Start(young, 100);
            module.Update();
        }

        Assert.Equal((94, 95), (old.countDownSecond, young.countDownSecond));
    }

    private static void Start(GameCountDown label, float seconds)
    {
        label.countDownSecond = seconds;
        label.StartRun();
    }

    private GameCountDown Make() => GameUIComponent.Make<GameCountDown>(Add<Text>(Root, "label").SceneObject, null, null)!;
}
