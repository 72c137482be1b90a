/*
 * Checks how a button follows the lock of its feature, for one feature whose button hides while
 * locked and one whose button stays and gives a tip. The unlocked features, the volume and the tip
 * event are static, so the constructor sets them and Dispose puts them back for the tests that
 * follow.
 */
using BrixEngine;
using BrixGame;
using Stage;
using Tests.Tables;

namespace Tests.UI;

[Collection("stage")]
public sealed class UnlockTests : WidgetFixture
{
    // One feature of each kind: its button tells that it is closed, or hides.
    private const int Orders = 1;

    private readonly List<string> tips = [];
    private readonly int rankings;

    public UnlockTests()
    {
        GameData.Load();
        EngineDelegateCore.MaxSoundVolume = 0;
        // Takes the first feature from 1 to 50 whose row has a TypeHinting of 2, and throws if
        // there is none. The tables must be loaded before this.
        rankings = Enumerable.Range(1, 50).First(static sn => ConfFunOpen.Get(sn) is { TypeHinting: 2 });
        FunOpenMod.InitData([]);
        BrixGame.Events.UITips.ShowTextTipsinCenter += tips.Add;
    }

    public override void Dispose()
    {
        BrixGame.Events.UITips.ShowTextTipsinCenter -= tips.Add;
        FunOpenMod.InitData([]);
        EngineDelegateCore.MaxSoundVolume = 0.8f;
        base.Dispose();
    }

    [Fact]
    public void A_button_hides_until_its_feature_is_unlocked()
    {
        var (button, clicks) = MakeButton(rankings);
        Assert.False(button.Visible);
        // While the feature is locked, even an explicit request to show the button has no effect.
        button.Visible = true;
        Assert.False(button.Visible);

        FunOpenMod.OpenFun([Orders, rankings]);
        button.OnClick();
        Assert.True(button.Visible);
        Assert.Single(clicks);

        // InitData replaces the whole set, so leaving out rankings locks it again.
        FunOpenMod.InitData([Orders]);
        Assert.False(button.Visible);
    }

    [Fact]
    public void A_button_may_say_that_its_feature_is_closed()
    {
        var (button, clicks) = MakeButton(Orders);
        button.OnClick();
        Assert.True(button.Visible);
        Assert.Empty(clicks);
        // The click went into a tip instead of the callback. Later one click is counted, which is
        // the second.
        Assert.Single(tips);

        FunOpenMod.OpenFun([Orders]);
        button.OnClick();
        Assert.Single(clicks);
    }

    [Fact]
    public void A_button_that_comes_back_with_its_entry_has_missed_nothing_and_listens_again()
    {
        var (button, _) = MakeButton(rankings);
        button.Dispose();
        // The disposed button no longer listens and stays hidden. ReturnToScreen has to look up
        // the present state, not wait for the next change.
        FunOpenMod.OpenFun([rankings]);
        Assert.False(button.Visible);

        button.ReturnToScreen();
        Assert.True(button.Visible);
        FunOpenMod.InitData([]);
        Assert.False(button.Visible);
    }

    [Fact]
    public void A_feature_that_closes_shows_no_button_that_its_screen_has_hidden()
    {
        FunOpenMod.OpenFun([Orders]);
        var (button, _) = MakeButton(Orders);
        button.Visible = false;

        // A locked button of this kind is normally visible, so the change must not bring back one
        // that was hidden on purpose.
        FunOpenMod.InitData([]);

        Assert.False(button.Visible);
    }

    private (FunOpenButton Button, List<SceneObject> Clicks) MakeButton(int feature)
    {
        var thing = Add<Image>(Root, "button").SceneObject;
        thing.Add<Button>();
        // The number must be set before the component is made, since the button already takes its
        // visibility from it on creation.
        thing.Add<CheckFuncOpen>().Sn = feature;
        var button = GameUIComponent.Make<FunOpenButton>(thing, null, null)!;
        var clicks = new List<SceneObject>();
        button.AddClickCallBack(clicks.Add);
        return (button, clicks);
    }
}
