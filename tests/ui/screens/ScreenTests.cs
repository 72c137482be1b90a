/*
 * Checks the screen manager one rule at a time: openers that come back, loading, the backdrop,
 * closing animations, and the release or reuse of what a screen held. The constructor adds three
 * templates with a logic that writes its callbacks into one static list, and the open and close
 * events write into the same list, so a test can compare the exact order of both. Assets come
 * within the call unless a test raises the delay, and time passes only through Frames.
 */
using System.Numerics;
using BrixGame;
using Stage;
using BrixEvents = BrixGame.Events.UI;

namespace Tests.UI;

[Collection("stage")]
public sealed class ScreenTests : ScreenFixture
{
    /// <summary>
    /// Static because the logic objects are created from their type and have no way to reach the
    /// test instance. The constructor empties it for each test.
    /// </summary>
    private static readonly List<string> calls = [];

    private int delay;

    public ScreenTests()
    {
        calls.Clear();
        // The lambda reads the field at each request, so a test can set the delay after the
        // constructor has run.
        Resources.Delay = () => delay;
        foreach (var (name, order, closing) in new[] { ("Shop", 100, 0.3f), ("Mail", 100, 0f), ("Tip", 200, 0f) })
        {
            AddTemplate(name, order, closing);
            UILogicFact.RegUILogic(name, typeof(Diary));
        }

        BrixEvents.OnFrameOpen += Open;
        BrixEvents.onCloseFrame += Close;
    }

    public override void Dispose()
    {
        // The events are static and would otherwise keep calling these handlers in later tests,
        // writing each line twice.
        BrixEvents.OnFrameOpen -= Open;
        BrixEvents.onCloseFrame -= Close;
        base.Dispose();
    }

    [Fact]
    public void The_screen_from_which_one_was_opened_comes_back_with_its_result()
    {
        Screens.ShowFrame("Mail", 1);
        Screens.ShowFrame("Shop", 2, openByParam: "Mail");
        Assert.False(Screens.IsVisible("Mail"));

        Screens.HideFrame("Shop", "bought");
        // Shop still plays its closing animation of 0.3, so its opener has to wait. Mail then gets
        // "bought" in place of its first parameter, 1.
        Assert.False(Screens.IsVisible("Mail"));
        Frames(12);

        Assert.Equal(
            ["Mail shown 1", "open Mail", "Mail hidden", "close Mail", "Shop shown 2", "open Shop", "Shop hidden", "close Shop", "Mail shown bought", "open Mail"],
            calls);
    }

    [Fact]
    public void A_closing_screen_takes_no_touches_unless_it_comes_back()
    {
        Screens.ShowFrame("Shop");
        Frames(12);

        Screens.HideFrame("Shop");
        Assert.False(Picking.Find(Screen.Size / 2, out _));

        Screens.ShowFrame("Shop");
        Frames(12);
        Assert.True(Picking.Find(Screen.Size / 2, out _));
    }

    /// <summary>
    /// The opener list is read in pairs, so Tip comes back with 1 and Mail with 2, while the last
    /// name has no partner and does not appear. With clearOpenBy the whole list is dropped.
    /// </summary>
    [Theory]
    [InlineData(true, new string[0])]
    [InlineData(false, new[] { "Tip shown 1", "Mail shown 2" })]
    public void Several_screens_may_come_back_or_none(bool clear, string[] expected)
    {
        Screens.ShowFrame("Shop", openByParam: new object?[] { "Tip", 1, "Mail", 2, "odd" });
        // Forgets the first opening, so that only what comes back is counted.
        calls.Clear();
        Screens.HideFrame("Shop", clearOpenBy: clear);
        Frames(12);

        Assert.Equal(expected, calls.Where(static call => call.Contains("shown")));
    }

    [Fact]
    public void A_screen_called_back_while_it_closes_goes_on_with_the_new_parameter()
    {
        Screens.ShowFrame("Shop", 1, openByParam: "Tip");
        Screens.HideFrame("Shop");
        // Three frames are too few for the closing animation to end, so the second call meets a
        // panel that is on its way out.
        Frames(3);
        Screens.ShowFrame("Shop", 2, openByParam: "Tip");
        Frames(30);

        // There is no "close Shop", since the closing never finished, and no "Tip shown", since
        // the opener only returns after that. The second showing raises no open event either.
        Assert.Equal(["Shop shown 1", "open Shop", "Shop hidden", "Shop shown 2"], calls);
        Assert.Equal(default, Screens.GetFrame("Shop")!.SceneObject!.Child("panel")!.Rect!.AnchoredPosition);
    }

    [Fact]
    public void A_screen_that_is_closed_and_called_back_while_it_opens_finishes_opening()
    {
        // Opening and closing animate different objects here: the star grows for 0.7 while the
        // whole screen moves for 0.3. Undoing the closing alone would leave the star at a scale
        // below 1.
        Resources.Add("Prize", Template.Parse("""
            {
              "layer": "ui", "rect": "center 0 0", "Canvas": true,
              "TweenPosition": { "style": "OnHide", "duration": 0.3, "to": [0, -900, 0] },
              "children": [{ "name": "star", "rect": "fill", "TweenScale": { "style": "OnShow", "from": 0.2, "to": 1, "duration": 0.7 } }]
            }
            """, "Prize"));
        Screens.ShowFrame("Prize");
        Frames(3);
        Screens.HideFrame("Prize");
        Frames(3);
        Screens.ShowFrame("Prize");
        Frames(30);

        Assert.Equal(1, Screens.GetFrame("Prize")!.SceneObject!.Child("star")!.Transform.LocalScale.X);
    }

    [Fact]
    public void A_screen_that_was_loading_when_the_scene_was_left_comes_in_the_next()
    {
        delay = 3;
        Screens.ShowFrame("Mail");
        // This drops the waiting request without an answer, so Mail can only appear if it is asked
        // for again once the next scene is loaded.
        BrixEngine.BrixRootCore.ResMgr.OnLeaveScene();
        Scenes.TellLoaded(Scenes.Active, SceneLoadMode.Single);
        Frames(5);
        Assert.True(Screens.IsVisible("Mail"));
        // Exactly one reference shows that the repeated request did not count the asset twice.
        Assert.Equal(1, Resources.InUseOf("Mail"));
    }

    [Fact]
    public void The_first_request_of_a_loading_screen_stands_until_it_is_closed()
    {
        delay = 3;
        Screens.ShowFrame("Mail", 1);
        // Mail is still loading, so this second request does not replace the parameter 1. Tip
        // differs, because hiding it ends its first request and 4 starts afresh.
        Screens.ShowFrame("Mail", 2);
        Screens.ShowFrame("Tip", 3);
        Screens.HideFrame("Tip");
        Screens.ShowFrame("Tip", 4);
        Frames(5);

        Assert.Equal(["Mail shown 1", "Tip shown 4"], calls.Where(static call => call.Contains("shown")));
    }

    [Fact]
    public void The_backdrop_leaves_with_a_screen_that_never_came()
    {
        delay = 5;
        Screens.ShowFrame("Mail", withBack: true);
        // The backdrop is there at once, although Mail itself needs five frames. No frame runs in
        // this test, so Mail never arrives.
        Assert.True(Screens.IsVisible(FrameMgr.BLACK_BACKGROUND));
        Screens.HideFrame("Mail");
        Assert.False(Screens.IsVisible(FrameMgr.BLACK_BACKGROUND));

        // No asset has this name, so the backdrop must go without any call to HideFrame, and one
        // problem naming the screen is reported.
        Screens.ShowFrame("UI-Nothing", withBack: true);
        Assert.False(Screens.IsVisible(FrameMgr.BLACK_BACKGROUND));
        Assert.Null(Screens.GetFrame("UI-Nothing"));
        Assert.Contains("UI-Nothing", Assert.Single(Problems));
    }

    [Fact]
    public void A_screen_that_comes_back_after_a_long_time_has_its_backdrop_again()
    {
        Screens.ShowFrame("Mail", withBack: true);
        Screens.ShowFrame("Shop", openByParam: "Mail");
        // This is longer than a closed screen is kept, so Mail is destroyed and must be loaded
        // again. The wish for a backdrop has to outlive the frame itself.
        Frames(200);
        Assert.Null(Screens.GetFrame("Mail"));

        Screens.HideFrame("Shop");
        Frames(30);
        Assert.True(Screens.IsVisible("Mail"));
        Assert.True(Screens.IsVisible(FrameMgr.BLACK_BACKGROUND));
    }

    [Fact]
    public void Nothing_comes_back_once_all_screens_were_hidden()
    {
        Screens.ShowFrame("Shop", openByParam: "Mail");
        Screens.HideFrame("Shop");
        // Shop is still closing and Mail waits for its end. Hiding everything must cancel that
        // wait as well as the visible screens.
        Screens.HideAllFrames(destroy: false);
        Frames(30);

        Assert.False(Screens.IsVisible("Mail"));
    }

    [Fact]
    public void What_arrives_for_a_destroyed_screen_is_given_back()
    {
        delay = 5;
        Screens.ShowFrame("Mail");
        Screens.HideAllFramesEx([], destroy: true);
        Frames(10);

        // The count stays at 0 whether the request is withdrawn or its answer released, and the
        // logic must not have heard of either.
        Assert.Equal(0, Resources.InUse);
        Assert.Empty(calls);
    }

    [Fact]
    public void A_closed_screen_is_kept_for_five_seconds_that_can_be_paused()
    {
        Screens.ShowFrame("Mail");
        Screens.HideFrame("Mail");
        TimerMod.Pause = true;
        // Twice the usual time passes, but the paused timer does not run.
        Frames(300);
        Assert.Equal(1, Resources.InUse);

        TimerMod.Pause = false;
        // The two checks enclose the end of the five seconds, which at about thirty frames a
        // second falls near frame 150: at 145 the asset is still held, at 155 it is gone.
        Frames(145);
        Assert.Equal(1, Resources.InUse);
        Frames(10);
        Assert.Equal(0, Resources.InUse);
    }

    [Fact]
    public void A_screen_whose_logic_fails_can_be_closed_all_the_same()
    {
        AddTemplate("Broken", 300);
        UILogicFact.RegUILogic("Broken", typeof(Broken));
        Screens.ShowFrame("Broken");
        Screens.HideFrame("Broken", destroy: true);
        Frames(2);

        Assert.Equal(0, Resources.InUse);
        // OnInit, OnShow and OnHide each throw once, and each failure is reported instead of
        // reaching the caller.
        Assert.Equal(3, Problems.Count(static problem => problem.Contains("Broken")));
    }

    [Fact]
    public void A_screen_that_opens_again_has_its_old_size()
    {
        Screens.ShowFrame("Shop");
        Frames(20);
        var canvas = Screens.GetFrame("Shop")!.SceneObject!.Transform;
        var (scale, place) = (canvas.LocalScale, canvas.Position);
        Screens.HideFrame("Shop");
        Frames(20);
        Screens.ShowFrame("Shop");
        Frames(20);

        Assert.Equal((scale, place), (canvas.LocalScale, canvas.Position));
    }

    [Fact]
    public void The_next_player_finds_a_screen_as_if_nobody_had_used_it()
    {
        Resources.Add("Letter", Template.Parse("""
            {
              "layer": "ui", "rect": "center 0 0", "Canvas": true,
              "children": [
                { "name": "Title", "rect": "center 300 40", "Text": "Dear" },
                { "name": "Input", "rect": "center 300 40", "InputField": {} },
                { "name": "List", "rect": "center 300 300", "Image": {}, "ScrollRect": { "Content": "Content" }, "children": [{ "name": "Content", "rect": "top 300 900" }] }
              ]
            }
            """, "Letter"));
        UILogicFact.RegUILogic("Letter", typeof(UILogicBase));
        // Inside this method the name means the local function below, not the handler of the open
        // event.
        var fresh = Open();

        var logic = Screens.GetFrame("Letter")!.LogicHandler!;
        logic.Make<GameInputField>("Input")!.Text = "5-my-secret-key";
        var title = logic.Make<GameLabel>("Title")!;
        (title.Text, title.color, title.UIPosition) = ("My dear", Color.Black, new Vector2(50, 50));
        logic.Make<GameScrollView>("List")!.SrollViewMoveTo(0, 200);
        // Makes sure that Look notices the changes. Without this the last comparison could pass
        // while seeing nothing.
        Assert.NotEqual(fresh, Look());

        // Destroying gives the used instance back to the cache, so the next opening can meet it
        // again with its typed text, moved title and scrolled list.
        Screens.HideAllFrames(destroy: true);
        Frames(2);
        Assert.Equal(fresh, Open());

        List<(string, Vector3, string?, Color?)> Open()
        {
            Screens.ShowFrame("Letter");
            return Look();
        }

        List<(string, Vector3, string?, Color?)> Look() =>
        [
            .. Screens.GetFrame("Letter")!.SceneObject!.GetAllInChildren<Transform>(includeInactive: true)
                .Select(static part => (part.Name, part.LocalPosition, part.SceneObject.Get<InputField>()?.Text ?? part.SceneObject.Get<Text>()?.Content, part.SceneObject.Get<Graphic>()?.Color)),
        ];
    }

    [Fact]
    public void A_wrong_opener_changes_nothing()
    {
        // An opener has to be a name or a list. The number is refused before the screen is
        // touched, so nothing needs to be undone.
        Assert.Throws<ArgumentException>(() => Screens.ShowFrame("Mail", openByParam: 5));
        Assert.False(Screens.IsVisible("Mail"));
    }

    [Fact]
    public void Marked_fields_get_their_widgets()
    {
        Resources.Add(
            "UI-Marked",
            Template.Parse(
                """{ "rect": "fill", "children": [{ "name": "Top", "rect": "fill", "children": [{ "name": "Sell", "rect": "fill", "Button": true }] }] }""",
                "UI-Marked"));
        UILogicFact.RegUILogic("UI-Marked", typeof(Marked));

        var screen = Assert.IsType<Marked>(Screens.ShowFrame("UI-Marked"));
        // The template has no Buy under Top, and a marked field whose path leads nowhere stays
        // null without stopping the others.
        Assert.Null(screen.Missing);
        screen.Sell!.OnClick();
        // Opening the screen may have written lines of its own, so only the last one counts.
        Assert.Equal(["sold"], calls.TakeLast(1));
    }

    private static void Open(string name) => calls.Add($"open {name}");

    private static void Close(string name) => calls.Add($"close {name}");

    private sealed class Diary : UILogicBase
    {
        public override void OnShow(object? param) => calls.Add($"{Frame!.ResName} shown {param}");

        public override void OnHide() => calls.Add($"{Frame!.ResName} hidden");
    }

    private sealed class Broken : UILogicBase
    {
        public override void OnInit() => throw new InvalidOperationException("no data");

        public override void OnShow(object? param) => throw new InvalidOperationException("no data");

        public override void OnHide() => throw new InvalidOperationException("no data");
    }

    [UILogicHandler("UI-Marked")]
    private sealed class Marked : UILogicBase
    {
        /// <summary>
        /// The ID is a path of child names parted by colons, here Sell below Top. The handler is
        /// found by its name, which nameof keeps right when the method is renamed.
        /// </summary>
        [UIController(ID = "Top:Sell", Handler = nameof(OnSell))] public GameButton? Sell = null;
        [UIController(ID = "Top:Buy")] public GameButton? Missing = null;

        private void OnSell(SceneObject button) => calls.Add("sold");
    }
}
