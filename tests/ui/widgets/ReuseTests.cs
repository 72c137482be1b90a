/*
 * Checks that entries, widgets and screen objects which are used again carry nothing over from
 * their last use, such as callbacks, grey colours, half-run fades or armed buttons. Most tests
 * fill a list made by MakeList or MakeShop, clear it, fill it again, and then click or look at the
 * result. Callbacks write words into the shared list heard, so its content shows who was called
 * and in which order. WidgetCount shows whether the logic behind the screen gathers widgets that
 * should have gone.
 */
using System.Numerics;
using BrixGame;
using Stage;

namespace Tests.UI;

/// <summary>Entries and screens that are used again, and what their earlier widgets had registered.</summary>
[Collection("stage")]
public sealed class ReuseTests : WidgetFixture
{
    /// <summary>
    /// Static, so that the nested widget classes can write to it too. The constructor empties it,
    /// and xUnit makes a new instance for each test.
    /// </summary>
    private static readonly List<string> heard = [];

    private readonly UILogicBase logic = new();

    public ReuseTests() => heard.Clear();

    /// <summary>
    /// The widgets that logic keeps. A number that grows from one filling to the next means that
    /// earlier ones are still registered.
    /// </summary>
    private int WidgetCount => logic.GetCopiedComonents().Length;

    [Fact]
    public void A_tap_reaches_only_the_last_filling_of_an_entry()
    {
        var list = MakeList("Icon");
        var counts = new List<int>();
        for (var filling = 1; filling <= 3; filling++)
        {
            // Declared inside the loop, so each callback keeps its own filling; the loop variable
            // itself would be 4 for all of them by the time of the click.
            var name = $"{filling}";
            list.ClearScript();
            var row = list.LEnsureSize(1)[0];
            row.LMakeGameUIComponent("Icon")!.AddClickCallBack(_ => heard.Add("first of " + name));
            // A second widget on the same object. Both must be heard, so refilling may drop the
            // callbacks of earlier fillings but not those of a neighbour.
            row.LMake(nameof(GameLabel), "Icon")!.AddClickCallBack(_ => heard.Add("second of " + name));
            counts.Add(WidgetCount);
        }

        Click(list, "Icon");

        Assert.Equal(["first of 3", "second of 3"], heard);
        Assert.Single(counts.Distinct());
    }

    [Fact]
    public void An_entry_that_gets_a_widget_of_another_class_forgets_the_one_before()
    {
        var list = MakeList("Icon");
        var cow = list.AddChild<Cow>();
        // Cow and Hen each put one widget on the icon, so the number must be the same after the
        // exchange.
        var count = WidgetCount;
        list.Clear();
        list.AddChild<Hen>();

        Click(list, "Icon");

        Assert.Equal(["hen"], heard);
        Assert.True(cow.IsDispose);
        Assert.Equal(count, WidgetCount);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_list_within_an_entry_keeps_one_widget_for_each_of_its_own(bool isInnerCleared)
    {
        // The template of the outer list holds a whole inner list with a template of its own.
        var outer = MakeList("Inner:Template:Icon");
        var counts = new List<int>();
        for (var round = 0; round < 10; round++)
        {
            heard.Clear();
            var inner = outer.AddChild<Pen>().Inner;
            inner.EnsureSize<Hen>(1);
            Click(inner, "Icon");
            Assert.Equal(["hen"], heard);
            counts.Add(WidgetCount);
            // Clearing the outer list alone must be enough to release what the inner one has made,
            // so both ways are tried.
            if (isInnerCleared)
                inner.Clear();
            outer.Clear();
        }

        Assert.Single(counts.Distinct());
    }

    [Fact]
    public void Scripts_find_their_entries_in_a_list_within_an_entry_that_is_used_again()
    {
        var outer = MakeList("Inner:Template");
        var rows = outer.AddChild<Pen>().Inner.LEnsureSize(2);
        outer.Clear();

        // The same two widgets must come back in the same order, not new ones that merely look
        // alike.
        Assert.Equal(rows, outer.AddChild<Pen>().Inner.LEnsureSize(2));
    }

    [Fact]
    public void A_box_calls_no_disposed_widget_but_one_that_has_come_back()
    {
        var toggle = Build(Root.SceneObject, "Box").Add<Toggle>();
        // Keeps the box of the last round, the second one, for use after the loop.
        GameCheckBox box = null!;
        foreach (var name in new[] { "first", "second" })
        {
            box = GameUIComponent.Make<GameCheckBox>(toggle.SceneObject, logic, null)!;
            box.AddChangeCallBack(_ => heard.Add(name));
            box.Dispose();
        }

        // Turning the value over makes a change whatever it was before, and only a change is
        // reported.
        toggle.IsOn = !toggle.IsOn;
        Assert.Empty(heard);
        // Brings back the second box alone; the first stays disposed and must remain silent.
        box.ReturnToScreen();
        toggle.IsOn = !toggle.IsOn;
        Assert.Equal(["second"], heard);
    }

    [Fact]
    public void A_long_press_in_an_entry_that_is_used_again_ends_wherever_the_finger_is_lifted()
    {
        var list = MakeList("Icon");
        list.sceneObject!.Child("Template")!.Add<Button>();
        var button = list.AddChild<GameButton>();
        button.SetClickLongTime(0.1f);
        button.AddLongClickCallBack(() => heard.Add("start"), () => heard.Add("end"), fingerCanDrag: true);
        list.Clear();
        // The list is filled again with the same class, and the button held from the first filling
        // must work on with its callbacks.
        list.AddChild<GameButton>();

        button.sceneObject!.Get<EventTriggerListener>()!.OnPress(new PointerEvent(0));
        Frames(20);
        // Stands for a finger lifted somewhere else on the screen: the button itself gets no
        // release.
        BrixGame.Events.Scene.OnUIElementTouchUp?.Invoke(null!);
        // The press has already ended, so clearing the entry must not report a second end.
        list.Clear();

        Assert.Equal(["start", "end"], heard);
    }

    [Fact]
    public void A_widget_that_is_called_back_while_it_fades_away_is_whole()
    {
        var thing = Build(Root.SceneObject, "Note");
        var image = thing.Add<Image>();
        var fade = thing.Add<TweenAlpha>();
        (fade.style, fade.duration, fade.from, fade.to, fade.Enabled) = (UITweener.Style.OnHide, 0.5f, 1, 0, false);
        var note = GameUIComponent.Make<GameUIComponent>(thing, logic, null)!;

        note.Visible = false;
        Frames(8);
        // Makes sure that the fade is under way; otherwise the call back would meet a widget that
        // had not begun to change.
        Assert.True(fade.value < 1);
        note.Visible = true;
        Frames(30);

        Assert.Equal((true, 1, 1), (note.Visible, fade.value, image.Color.A));
    }

    [Fact]
    public void A_button_that_was_armed_for_one_entry_takes_two_taps_for_the_next()
    {
        var list = MakeList("Pay");
        list.sceneObject!.Child("Template/Pay")!.Add<Button>();
        var pay = list.AddChild<GameUIComponent>().Make<GameButtonConfirm>("Pay")!;
        pay.AddClickCallBack(_ => heard.Add("paid"));
        // The first click only arms the button; the second one would pay.
        pay.OnClick();

        list.Clear();
        list.AddChild<GameUIComponent>();
        // If the armed state had outlived the clearing, this click would pay at once.
        pay.OnClick();

        Assert.Empty(heard);
        pay.OnClick();
        Assert.Equal(["paid"], heard);
    }

    [Fact]
    public void A_drop_down_is_heard_once_while_its_entry_is_in_the_list()
    {
        var list = MakeList("Kind");
        list.sceneObject!.Child("Template/Kind")!.Add<Dropdown>();
        var kind = list.AddChild<GameUIComponent>().Make<GameDropDown>("Kind")!;
        kind.AddChangeCallBack(index => heard.Add($"{index}"));
        var control = kind.GetComponent<Dropdown>()!;

        list.Clear();
        // The control itself still reports changes while the entry is cleared, so the widget must
        // have let go of it. Once the entry is back it must listen again, and only once.
        control.Changed.Invoke(control, 1);
        list.AddChild<GameUIComponent>();
        control.Changed.Invoke(control, 2);

        Assert.Equal(["2"], heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_entry_that_had_everything_and_gets_nothing_is_as_new(bool isCleared)
    {
        var list = MakeShop();
        // Sets as much as possible on one row: grey, colour, a running tween, hidden parts, a
        // locked button and callbacks.
        var row = list.LEnsureSize(1)[0];
        row.AddClickCallBack(_ => heard.Add("row"));
        row.LMakeGameLabel("Name")!.SetGray(true);
        row.LMakeGameUIComponent("Name")!.AddClickCallBack(_ => heard.Add("name"));
        var badge = row.LMakeGameImage("Badge")!;
        badge.SetGray(true);
        badge.Color = Color.Black;
        badge.PlayTweenFowrard(() => heard.Add("late"));
        badge.Visible = false;
        var buy = row.LMakeGameButton("Buy")!;
        buy.AddClickCallBack(_ => heard.Add("bought"));
        buy.ShowEnable = false;
        buy.SetGray(true);
        row.LMakeGameUIComponent("Old")!.Visible = false;
        // Lets the tween and the fade begin, so that the row is taken over in the middle of them.
        Frames(2);

        if (isCleared)
            list.ClearScript();
        // Row 0 is the used one and row 1 has never been filled, so row 1 serves as the measure.
        // Without ClearScript, this call alone has to reset row 0.
        var rows = list.LEnsureSize(2);
        // Long enough for the old fade and tween to end, had they not been stopped; their late
        // effects would show in the colours or in heard.
        Frames(60);

        Assert.Equal(Look(rows[1]), Look(rows[0]));
        foreach (var listener in rows[0].GetComponents<EventTriggerListener>())
            listener.OnClick(new PointerEvent(0));
        rows[0].GetComponent<Button>()!.OnClick(new PointerEvent(0));
        Assert.Empty(heard);

        // Gathers what a player could see of a row: name, colour, material and active state of
        // each graphic, and the state of the button.
        static List<object?> Look(GameUIComponent row) =>
        [
            .. row.GetComponents<Graphic>().Select(static part => (part.SceneObject.Name, part.Color, part.Material, part.SceneObject.ActiveSelf)),
            row.GetComponent<Button>()!.Colors, row.GetComponent<Button>()!.IsInteractable,
        ];
    }

    [Fact]
    public void What_is_made_anew_in_an_entry_knows_no_grey_and_no_hiding_of_the_last_filling()
    {
        var list = MakeShop();
        var row = list.AddChild<GameUIComponent>();
        var name = row.Make<GameLabel>("Name")!;
        name.SetGray(true);
        var second = row.Make<GameTextComponent>("Name")!;
        // Both widgets stand on one label, so grey belongs to the object: taking it off through
        // the second must turn the first white.
        second.SetGray(false);
        Assert.Equal(Color.White, name.color);
        name.SetGray(true);
        row.Make<GameImage>("Badge")!.Visible = false;
        row.Make<GameUIComponent>("Buy")!.Make<GameLabel>("Label")!.SetGray(true);
        // The badge has begun to fade and is not yet gone when the entry is cleared.
        Frames(2);

        list.Clear();
        row = list.AddChild<GameUIComponent>();
        var badge = row.Make<GameImage>("Badge")!;
        badge.Visible = true;
        Assert.Equal(Color.White, row.Make<GameLabel>("Name")!.color);
        Assert.Equal(Color.White, row.Make<GameUIComponent>("Buy")!.Make<GameLabel>("Label")!.color);
        // An old fade that went on would have taken the alpha below 1 by now.
        Frames(60);
        Assert.Equal((true, 1), (badge.Visible, badge.Color.A));
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_widget_that_faded_away_is_whole_when_it_comes_back(bool isParentOff, bool atOnce)
    {
        var panel = Build(Root.SceneObject, "Panel");
        var thing = Build(panel, "Note");
        var image = thing.Add<Image>();
        var fade = thing.Add<TweenAlpha>();
        (fade.style, fade.duration, fade.from, fade.to, fade.Enabled) = (UITweener.Style.OnHide, 0.2f, 1, 0, false);
        var note = GameUIComponent.Make<GameUIComponent>(thing, logic, null)!;
        note.Visible = false;
        Frames(30);
        // The fade has run to its end here, so the image stands at alpha 0 and has to be restored.
        Assert.False(note.Visible);

        panel.SetActive(!isParentOff);
        if (atOnce)
            note.SetVisible(true);
        else
            note.Visible = true;
        // Changes nothing if the panel was on. If it was off, the widget was called back under an
        // inactive parent and appears only now.
        panel.SetActive(true);
        Frames(30);

        Assert.Equal((true, 1), (note.Visible, image.Color.A));
    }

    [Fact]
    public void What_has_moved_in_while_the_games_time_stood_still_can_be_moved_on()
    {
        var thing = Build(Root.SceneObject, "Note");
        // Begins hidden, so that Visible = true is a real change and starts the tween for showing.
        thing.SetActive(false);
        var move = thing.Add<TweenPosition>();
        (move.style, move.duration, move.to, move.Enabled) = (UITweener.Style.OnShow, 0.2f, new Vector3(100, 0, 0), false);
        var note = GameUIComponent.Make<GameUIComponent>(thing, logic, null)!;

        Time.Scale = 0;
        note.Visible = true;
        Frames(30);
        // The tween must reach its end although the game's time is at 0.
        Assert.Equal(100, note.X);
        note.X = 50;
        Time.Scale = 1;
        Frames(30);

        // A tween that was still at work would pull the widget back to 100 once time goes on.
        Assert.Equal(50, note.X);
    }

    [Fact]
    public void A_widget_that_has_nothing_to_show_stays_away()
    {
        var thing = Build(Root.SceneObject, "Note");
        thing.SetActive(false);
        thing.Add<TweenAlpha>().style = UITweener.Style.OnHide;
        var note = GameUIComponent.Make<Shy>(thing, logic, null)!;

        // Shy hides itself from within the call that shows it, so the hiding must win over the
        // showing that is still in progress.
        note.Visible = true;
        Frames(80);

        Assert.False(note.Visible);
    }

    /// <summary>
    /// Takes the first entry, as numbers begin at 1 here, and calls its listener directly, so that
    /// neither place nor visibility matters.
    /// </summary>
    private static void Click(GameUIContainer list, string child) =>
        list.GetChildScript(1)!.Child(child)!.Get<EventTriggerListener>()!.OnClick(new PointerEvent(0));

    private GameUIContainer MakeList(string inTemplate)
    {
        var list = Build(Root.SceneObject, "List");
        // A colon leads one level down: "Template:Pay" makes the object that Child finds as
        // "Template/Pay".
        Build(list, "Template:" + inTemplate);
        return GameUIComponent.Make<GameUIContainer>(list, logic, null)!;
    }

    /// <summary>A list whose entries have a name, a badge that fades away, a button and something more.</summary>
    private GameUIContainer MakeShop()
    {
        var list = MakeList("Name");
        var template = list.sceneObject!.Child("Template")!;
        Build(template, "Name").Add<Text>();
        var badge = Build(template, "Badge");
        badge.Add<Image>();
        var fade = badge.Add<TweenAlpha>();
        (fade.style, fade.duration, fade.from, fade.to, fade.Enabled) = (UITweener.Style.OnHide, 0.5f, 1, 0, false);
        var buy = Build(template, "Buy");
        buy.Add<Image>();
        buy.Add<Button>();
        Build(buy, "Label").Add<Text>();
        Build(template, "Old").Add<Image>();
        return list;
    }

    private sealed class Shy : GameUIComponent
    {
        public override void OnShow(object? param) => Visible = false;
    }

    private sealed class Cow : GameUIComponent
    {
        [UIController(ID = "Icon", Handler = nameof(Moo))]
        public GameUIComponent? Icon = null;

        /// <summary>
        /// Heard only if the handler of a cow outlives its entry, which the test with the hen rules
        /// out.
        /// </summary>
        private void Moo(SceneObject go) => heard.Add(Icon is null ? "" : "cow");
    }

    private sealed class Hen : GameUIComponent
    {
        protected override void OnInit() => Make<GameUIComponent>("Icon")!.AddClickCallBack(_ => heard.Add("hen"));
    }

    private sealed class Pen : GameUIComponent
    {
        public GameUIContainer Inner { get; private set; } = null!;

        /// <summary>
        /// Set while the widget is being made, so tests can read Inner right after AddChild.
        /// </summary>
        protected override void OnInit() => Inner = Make<GameUIContainer>("Inner")!;
    }
}
