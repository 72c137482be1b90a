/*
 * Checks how a single countdown label writes its time and when it ends. The tests set
 * countDownSecond, call StartRun and then drive ChangeUpdate by hand with chosen frame lengths, so
 * no stage frames are run. The constructor's callback counts the ends in a field that the tests
 * compare.
 */
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class CountDownTests : WidgetFixture
{
    /// <summary>
    /// One day, hour, minute and second, 90061 seconds in all, so a part that is left out shows in
    /// the text.
    /// </summary>
    private const int OneOfEach = 24 * 3600 + 3600 + 60 + 1;

    private readonly GameCountDown label;
    private int ends;

    public CountDownTests()
    {
        label = GameUIComponent.Make<GameCountDown>(Add<Text>(Root, "label").SceneObject, null, null)!;
        label.SetEndCallBack(() => ends++);
    }

    /// <summary>
    /// Settings are applied before StartRun, which already writes the text. 24 * 3600 + 30 gives
    /// 01:30, one day and thirty seconds, because the zero hours and minutes between are dropped.
    /// 3661 without its hour gives 01:01; the hour is not carried into 61 minutes.
    /// </summary>
    public static TheoryData<int, string, Action<GameCountDown>> Forms => new()
    {
        { OneOfEach, "01:01:01", static _ => { } },
        { OneOfEach, "01Tian01XiaoShi01Fen01Miao", static label => label.IsDayShow = true },
        { OneOfEach, "01:01:01:01", static label => label.IsZeroNoShow = true },
        { OneOfEach, "01:01:", static label => (label.IsZeroNoShow, label.ShowTimeStep) = (true, 2) },
        { 24 * 3600 + 30, "01:30", static label => label.IsZeroNoShow = true },
        { 3600, "01XiaoShi:00Fen:00Miao", static label => (label.IsZeroNoShow, label.IsOnlyShowNum) = (true, false) },
        { 3661, "01:01", static label => label.IsHourNoShow = true },
        { 3725, "1h2m5s", static label => label.showFarmat = "{0}h{1}m{2}s" },
        { 59, "00:00:59 x2", static label => label.AddBuffEffect = " x2" },
    };

    [Theory]
    [MemberData(nameof(Forms))]
    public void Time_is_written_in_many_forms(int seconds, string text, Action<GameCountDown> prepare)
    {
        prepare(label);
        label.countDownSecond = seconds;
        label.StartRun();
        Assert.Equal(text, label.Text);
    }

    [Theory]
    [InlineData(1 / 32f, 96)]
    [InlineData(1 / 30f, 90)]
    [InlineData(0.5f, 6)]
    public void Every_count_ends_once_at_zero(float frame, int frames)
    {
        label.countDownSecond = 3;
        label.StartRun();
        // The loop stops one step short, so the last step alone must end the count. 1/30 is not
        // exact in binary, and rounding must not push the end to a 91st step.
        for (var i = 1; i < frames; i++)
            Assert.False(label.ChangeUpdate(frame));
        Assert.Equal(0, ends);
        Assert.True(label.ChangeUpdate(frame));
        Assert.Equal((1, "00:00:00"), (ends, label.Text));
    }

    [Fact]
    public void A_count_can_race_to_its_end_and_start_again_there()
    {
        label.countDownSecond = 9000;
        label.StartRun();
        Assert.Equal(1, label.SetDecayState(300));
        // This replaces the constructor's callback; if both ran, ends would be 2. 9000 seconds at
        // 300 a step last 30 steps, and because the callback starts the label again, even the last
        // step returns false.
        label.SetEndCallBack(() =>
        {
            ends++;
            label.countDownSecond = 5;
            label.StartRun();
        });
        for (var i = 0; i < 30; i++)
            Assert.False(label.ChangeUpdate(1 / 30f));
        Assert.Equal((1, "00:00:05"), (ends, label.Text));
        Assert.False(label.ChangeUpdate(1 / 30f));
        // The fast pace must be gone too: another step of 300 would swallow the five seconds.
        Assert.Equal(5, label.countDownSecond);
    }

    [Fact]
    public void Digits_can_be_pictures()
    {
        var count = new GameAdvancedCountDown { AdvancedText = Add<AdvancedText>(Root, "digits"), RepalceStr = ":n", countDownSecond = 125 };
        count.StartRun();
        Assert.Equal(":n1:n2:n5", count.AdvancedText.text);
        for (var i = 0; i < 11; i++)
            count.ChangeUpdate(0.1f);
        // Eleven steps take 1.1 seconds from 125. The 123.9 left are written without the fraction,
        // with RepalceStr before each digit.
        Assert.Equal(":n1:n2:n3", count.AdvancedText.text);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(900_000, 300)]
    public void A_label_that_is_used_again_begins_with_all_of_its_time(int secondsBefore, int decay)
    {
        label.countDownSecond = secondsBefore;
        label.StartRun();
        if (decay > 0)
            label.SetDecayState(decay);
        for (var i = 0; i < 100; i++)
            label.ChangeUpdate(1);
        label.EndRun();

        label.countDownSecond = 60;
        label.StartRun();
        for (var i = 0; i < 6; i++)
            label.ChangeUpdate(0.5f);

        // A count begun at 0 reports no end, nor does EndRun on one still going: 100 steps of 300
        // take only 30,000 of 900,000. Six half seconds then leave 57, so neither old time nor
        // pace is carried over.
        Assert.Equal((0, "00:00:57"), (ends, label.Text));
    }
}
