/*
 * Tests how widgets attach to scene objects: finding them by id, owning and disposing children,
 * passing on pointer events, and running show and hide tweens. Build makes the object tree,
 * GameUIComponent.Make puts a widget on it, and the test then calls the EventTriggerListener
 * directly, uses Pointers, or lets Frames advance time. An assertion placed before Frames sees
 * what the setter alone has done. TimerMod is static and shared, which is why the fixture clears
 * it before and after a test.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class WidgetTests : WidgetFixture
{
    [Theory]
    // A first name that is the root's own counts from the root.
    [InlineData("Shop", "Shop")]
    [InlineData("Shop:Item", "Shop/Item")]
    [InlineData("Shop:Price", null)]
    // Any other is looked for at every depth, a parent before its children.
    [InlineData("Price", "Shop/Sale/Item/Price")]
    [InlineData("Item:Price", "Shop/Sale/Item/Price")]
    [InlineData("Item", "Shop/Item")]
    [InlineData("Sale:Price", null)]
    public void A_widget_id_leads_to_an_object_of_the_template(string id, string? path)
    {
        var shop = new SceneObject("Shop", rect: true);
        Build(shop, "Sale:Item:Price");
        // Added after Sale, so a plain depth-first walk would meet Shop/Sale/Item first, while the
        // row for "Item" expects Shop/Item. This Item has no Price, so "Item:Price" has to pass
        // over it and match the deeper one.
        Build(shop, "Item");

        Assert.Equal(path, BrixGuiExtensions.GetUiComponentByID(shop, id)?.Path);
    }

    [Fact]
    public void A_widget_belongs_to_its_screen_and_parent_until_it_is_disposed()
    {
        var logic = new UILogicBase();
        var window = GameUIComponent.Make<GameUIComponent>(Build(Root.SceneObject, "Window"), logic, null)!;
        Build(window.sceneObject!, "Close");

        var close = window.Make<GameUIComponent>("Close")!;
        Assert.Null(window.Make<GameUIComponent>("Missing"));
        Assert.Same(logic, close.LogicHandler);
        Assert.Contains(close, window.Children);

        // Disposing the parent also disposes the widget made through it and empties Children, but
        // the scene object stays active: the widget goes, not what it stood on.
        window.Dispose();
        Assert.True(close.IsDispose);
        Assert.Empty(window.Children);
        Assert.True(close.sceneObject!.ActiveSelf);
    }

    [Fact]
    public void A_new_widget_on_a_used_object_starts_without_the_handlers_of_the_last_one()
    {
        var target = Build(Root.SceneObject, "Entry");
        var calls = new List<string>();
        var first = GameUIComponent.Make<GameUIComponent>(target, null, null)!;
        first.AddPressDownCallBack(_ => calls.Add("first"));
        // Another widget beside the first one leaves it alone.
        GameUIComponent.Make<GameUIComponent>(target, null, null)!.AddPressDownCallBack(_ => calls.Add("beside"));
        Press();
        Assert.Equal(["first", "beside"], calls);

        calls.Clear();
        first.Dispose();
        // Only the first widget was disposed, yet the handler of the one beside it must be gone
        // too once a new widget takes the object.
        var next = GameUIComponent.Make<GameUIComponent>(target, null, null)!;
        next.AddPressDownCallBack(_ => calls.Add("next"));
        Press();
        Assert.Equal(["next"], calls);
        Assert.Same(next, BrixGuiExtensions.ToGameUIComponent(target));

        void Press() => target.Get<EventTriggerListener>()!.OnPress(new PointerEvent(0));
    }

    [Fact]
    public void Clicks_reach_a_handler_once_and_a_failing_one_does_not_stop_the_others()
    {
        var entry = Add<Image>(Root, "entry");
        var widget = GameUIComponent.Make<GameUIComponent>(entry.SceneObject, null, null)!;
        var clicks = 0;
        widget.AddClickCallBack(_ => throw new InvalidOperationException("oops"));
        // Both uses of Count give equal delegates, with the same method and closure, so the second
        // can be recognised as a duplicate. The throwing handler was added first, so a count of 1
        // also shows that the exception did not end the round.
        widget.AddClickCallBack(Count);
        widget.AddClickCallBack(Count);
        Frames();

        Pointers.Press(0, At(0, 0));
        Pointers.Release(0, At(0, 0));

        Assert.Equal(1, clicks);
        Assert.Contains("oops", Assert.Single(Problems));

        void Count(SceneObject _) => clicks++;
    }

    [Fact]
    public void A_widget_moves_in_and_out_and_can_be_called_back()
    {
        var panel = new Panel();
        var target = Build(Root.SceneObject, "Panel");
        Move(target, UITweener.Style.OnShow, 100, 0);
        Move(target, UITweener.Style.OnHide, 0, 100);
        // Not tied to the middle of its parent: anchored and local places differ.
        target.Rect!.AnchorMin = target.Rect.AnchorMax = Vector2.One;
        target.SetActive(false);
        GameUIComponent.Make(panel, target, null, null);

        panel.Visible = true;
        // No frame has run yet: the setter itself must have put the panel near the tween's start
        // of 100, or it would flash up at its final place.
        Assert.True(panel.X > 50);
        Frames(15);
        Assert.Equal((true, 0f), (panel.Visible, panel.X));

        panel.Visible = false;
        Frames(2);
        // During the hiding tween Visible still says true while CachedVisible already says false.
        // Showing again at this point cancels the hiding, so neither a second "show" nor a "hide"
        // is logged.
        Assert.Equal((true, false), (panel.Visible, panel.CachedVisible));
        panel.Visible = true;
        Frames(15);
        Assert.Equal((true, 0f), (panel.Visible, panel.X));
        Assert.Equal(["show"], panel.Calls);

        panel.Visible = false;
        Frames(15);
        Assert.False(panel.Visible);
        Assert.Equal(["show", "hide"], panel.Calls);
    }

    [Fact]
    public void The_hiding_of_a_widget_ends_with_its_screen()
    {
        var panel = new Panel();
        var target = Build(Root.SceneObject, "Panel");
        Move(target, UITweener.Style.OnHide, 0, 100);
        GameUIComponent.Make(panel, target, null, null);

        panel.Visible = false;
        // Comes while the hiding is under way and must finish it at once, without a frame, and
        // leave no timer behind.
        panel.OnHide();

        Assert.False(panel.Visible);
        Assert.Empty(TimerMod.Functions);
    }

    [Fact]
    public void A_widget_that_plays_and_hides_calls_back_once_each_time()
    {
        var target = Build(Root.SceneObject, "Tip");
        Move(target, UITweener.Style.Once, 0, 50);
        var tip = GameUIComponent.Make<GameUIComponent>(target, null, null)!;
        var calls = 0;
        for (var round = 1; round <= 3; round++)
        {
            // Each round ends hidden, so the tip has to be shown again. A callback left over from
            // round 1 would bring the count to 3 after round 2.
            tip.Visible = true;
            tip.PlayTweenAndHide(() => calls++);
            Frames(15);
            Assert.Equal((round, false), (calls, tip.Visible));
        }
    }

    [Fact]
    public void Scripts_make_a_widget_by_the_name_of_its_class()
    {
        var page = Build(Root.SceneObject, "page");
        Build(page, "title").Add<Text>();
        var owner = GameUIComponent.Make<GameUIComponent>(page, new UILogicBase(), null)!;

        Assert.IsType<GameLabel>(owner.LMake(nameof(GameLabel), "title"));
    }

    [Fact]
    public void A_tap_tells_its_place_once_and_handlers_that_were_taken_off_hear_nothing()
    {
        var widget = GameUIComponent.Make<GameUIComponent>(Add<Image>(Root, "field").SceneObject, null, null)!;
        List<string> heard = [];
        widget.AddClickCallBackPosition(Tapped);
        widget.AddClickCallBackPosition(Tapped);
        widget.AddPressDownPositionCallBack(Pressed);
        widget.AddOverCallBack(Entered);
        Touch();

        // Naming the local function again makes an equal delegate, which is enough to remove it.
        // The second touch therefore adds only "tapped".
        widget.RemovePressDownPositionCallBack(Pressed);
        widget.RemoveOverCallBack(Entered);
        Touch();

        Assert.Equal(["entered", "pressed", "tapped", "tapped"], heard);

        void Touch()
        {
            var (listener, finger) = (widget.sceneObject!.Get<EventTriggerListener>()!, new PointerEvent(0));
            listener.OnEnter(finger);
            listener.OnPress(finger);
            listener.OnClick(finger);
        }

        void Tapped(SceneObject target, Vector2 place) => heard.Add("tapped");

        void Pressed(SceneObject target, Vector2 place) => heard.Add("pressed");

        void Entered(SceneObject target) => heard.Add("entered");
    }

    /// <summary>
    /// Adds a horizontal tween with a duration of 0.3, which Frames(15) outlasts and Frames(2) does
    /// not.
    /// </summary>
    private static void Move(SceneObject target, UITweener.Style style, float from, float to)
    {
        var move = target.Add<TweenPosition>();
        (move.style, move.from.X, move.to.X, move.duration) = (style, from, to, 0.3f);
    }

    private sealed class Panel : GameUIComponent
    {
        public List<string> Calls { get; } = [];

        public override void OnShow(object? param) => Calls.Add("show");

        public override void OnHide()
        {
            base.OnHide();
            // Logs only if the panel is gone after the base call, so an OnHide that leaves it
            // visible adds no entry.
            if (!Visible)
                Calls.Add("hide");
        }
    }
}
