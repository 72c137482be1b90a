/*
 * Loads one fixture of script classes and drives their objects through the client's own types, to
 * see what the proxies forward and what the redirected methods give back. Scripts answer through a
 * diary: Call runs a static method of Fixture.Diary, and the property Diary reads what has been
 * written. The domain is static and shared by the tests, so the constructor empties the diary
 * first, while the screen is new for each test because xUnit makes a new instance for each. Errors
 * that reach the log are read from Problems.
 */
using System.Collections;
using System.Numerics;
using BrixGame;
using BrixGame.ScriptHost;
using Stage;
using Tests.UI;
using Utils;

namespace Tests.Scripts;

/// <summary>What the client sees of script objects, and what scripts get from the redirected methods.</summary>
[Collection("stage")]
public sealed class ProxyTests : WidgetFixture
{
    private static readonly ScriptDomain domain = FixtureScripts.Load(FixtureScripts.Compile(FixtureScripts.Source("Subclasses.cs")));

    private readonly UILogicBase screen = new();

    public ProxyTests()
    {
        Call("Take");
        screen.Init(Root.SceneObject);
    }

    /// <summary>
    /// Reading also empties the diary: the routine test reads "milk, sweep, done" and later just
    /// "milk, done". Read it once for each stretch of actions that is checked.
    /// </summary>
    private static string Diary => (string)Call("Take")!;

    [Theory]
    [InlineData("Box", typeof(GameCheckBoxAdapter.Adaptor))]
    [InlineData("Caption", typeof(GameLabelComponentAdapter.Adaptor))]
    [InlineData("Drawer", typeof(GamePanelExpanderAdapter.Adaptor))]
    [InlineData("Tiles", typeof(GameTileAdapter.Adaptor))]
    [InlineData("Row", typeof(ReuseScrollObjectAdapter.Adaptor))]
    [InlineData("Knob", typeof(GameButtonAdapter.Adaptor))]
    [InlineData("Rake", typeof(DragItemAdapter.Adaptor))]
    public void A_widget_is_reached_through_the_proxy_of_its_base(string name, Type proxy)
    {
        Build(Root.SceneObject, "Thing");
        var widget = HostRedirections.DoUILogicMake("Thing", screen, Class(name));
        // The test speaks only to the screen, which passes both the showing and the disposal on to
        // the widget it has made.
        screen.OnShow(7);
        screen.Dispose();

        Assert.IsType(proxy, widget);
        Assert.Equal("shown 7", Diary);
        Assert.True(widget.IsDispose);
        // The proxy of DragItem does not pass ToString to the script, so the name of the proxy's
        // own type comes out; the others answer with the script's class.
        Assert.Equal(widget is DragItem ? proxy.FullName : $"Fixture.{name}", widget.ToString());
    }

    [Fact]
    public void A_module_that_has_failed_once_is_named_and_ticked_again()
    {
        var modules = (ModuleMgr)Activator.CreateInstance(typeof(ModuleMgr), nonPublic: true)!;
        var (rooster, idler) = (New<BrixModule>("Rooster"), New<BrixModule>("Idler"));
        modules.AddModule(rooster);
        modules.AddModule(idler);
        // Rooster throws in its first Update only. The second round shows that it is still ticked,
        // which makes two crows but a single logged problem.
        modules.Update();
        modules.Update();
        rooster.OnStateChange();
        idler.OnStateChange();

        Assert.StartsWith("Module Rooster failed to update: System.InvalidOperationException: hoarse", Assert.Single(Problems));
        Assert.Equal("2 crows", rooster.ToString());
        Assert.Equal((false, true), (rooster.Enable, idler.Enable));
        Assert.Equal("", Diary);
    }

    [Fact]
    public void A_building_gets_what_is_forwarded_and_its_own_call_goes_to_the_base()
    {
        var mill = New<Building>("Mill");
        // The two overloads must reach the script separately: the one with two numbers writes
        // "cell 3 4", the one with a vector "place 1".
        mill.SetPosition(3, 4);
        mill.SetPosition(Vector3.UnitX);
        mill.InitConfData(new ConfBuildingBasics(), true);

        Assert.Equal("cell 3 4, place 1, flag True", Diary);
        // The test passed 1 as X, so a 2 here cannot be its argument stored unchanged.
        Assert.Equal(2, mill.Position.X);
        Assert.True(mill.CheckBuildingValid());
        Assert.Equal("", mill.BuildTypeName());
    }

    [Fact]
    public void A_drag_item_cannot_be_the_floating_copy() => Assert.Throws<NotImplementedException>(() => New<DragItem>("Rake").CopyFrom(null));

    [Fact]
    public void A_screen_takes_the_place_of_the_clients_and_its_marked_fields_get_their_widgets()
    {
        Build(Root.SceneObject, "Sell");
        // The client's class is registered under the name first, so that there is something for
        // the script's screen to replace.
        UILogicFact.RegUILogic("UI-Stall", typeof(UILogicBase));
        UILogicFact.InitializeScriptRuntime(domain);
        var stall = Assert.IsType<UILogicBaseAdapter.Adaptor>(UILogicFact.createLogic(new Frame { ResName = "UI-Stall" }));
        stall.Init(Root.SceneObject);

        Assert.IsType<GameButtonAdapter.Adaptor>(stall.GetGuideUIItem(1)).OnClick();
        Assert.Equal("knob, sold", Diary);
        Assert.Null(stall.GetGuideUIItem(2));
    }

    [Fact]
    public void The_stage_runs_a_routine_and_those_within_it()
    {
        Root.SceneObject.Add<Runner>().StartRoutine(Assert.IsType<RoutineAdapter.Adaptor>(Call("Chores")));
        Frames(5);
        Assert.Equal("milk, sweep, done", Diary);

        // After a single step the routine is disposed, which runs its pending finally block:
        // "done" is written, though "sweep" was never reached.
        var broken = (IEnumerator)Call("Chores")!;
        broken.MoveNext();
        ((IDisposable)broken).Dispose();
        Assert.Equal("milk, done", Diary);
        // The proxy is put around a module, which is no routine; MoveNext must then report the end
        // and not throw.
        Assert.False(new RoutineAdapter.Adaptor(domain, ((IScriptProxy)New<BrixModule>("Idler")).ScriptInstance).MoveNext());
    }

    [Fact]
    public void Only_the_client_is_heard_in_the_log()
    {
        Call("Shout");
        // This error proves that Problems does record, so the absence of the script's shout means
        // something.
        D.error("client");

        Assert.Equal(["client"], Problems);
    }

    [Fact]
    public void A_callback_that_fails_is_named_after_its_writer()
    {
        // Post leaves a callback for a later frame, so the failure appears only once frames have
        // run. C# names a lambda after the method around it, in angle brackets, and so the log
        // leads to Post.
        Call("Post");
        Frames(2);

        Assert.StartsWith("A next-frame handler failed, Diary.<Post>", Assert.Single(Problems));
    }

    [Fact]
    public void A_callback_that_is_added_and_removed_is_gone()
    {
        var card = (GameUIComponent)Call("Add", List())!;
        Tap(card);
        // OnShow makes the card drop its handler. Two taps therefore leave one "tapped"; a handler
        // that could not be found again for removal would leave two.
        card.OnShow(null);
        Tap(card);

        Assert.Equal("tapped", Diary);
    }

    [Fact]
    public void Factories_make_widgets_of_the_scripts_and_of_the_client_also_without_an_object()
    {
        var (parent, place) = (List(), Build(Root.SceneObject, "List:Badge"));

        var card = Assert.IsType<GameUIComponentAdapter.Adaptor>(Call("MakeById", parent, "Badge"));
        Assert.Equal(place, card.sceneObject);
        Assert.Contains(card, parent.Children);
        // Without an object of that name the label is still made, but its sceneObject is null.
        Assert.Null(Assert.IsType<GameLabel>(Call("MakeLabel", screen, "Missing")).sceneObject);

        // The script hands over a delegate of a client type, which the client calls with a scene
        // object to get a row of the script's class.
        var row = Assert.IsType<ReuseScrollObjectAdapter.Adaptor>(((Cyclorect.CreateUIComponent)Call("Cells", parent)!)(place));
        row.Refresh(4);
        Assert.Equal("row 4", Diary);
    }

    [Fact]
    public void A_list_loses_entries_at_its_front_and_uses_their_widgets_again_when_it_grows()
    {
        var list = List();
        Call("Resize", list, 3);
        var cards = Cards(list);
        Call("Resize", list, 1);
        // Going from 3 to 1 removes the two entries in front, so the third card is the one that
        // stays.
        Assert.Equal([cards[2]], Cards(list));
        Assert.Null(Call("Child", list, 1));

        Call("Resize", list, 3);
        // Compared as sets, because the cards that return need not have their old order.
        Assert.Equal(cards.ToHashSet(), Cards(list).ToHashSet());
    }

    [Fact]
    public void An_added_entry_always_has_a_new_widget_and_only_that_hears_it()
    {
        var list = List();
        var first = (GameUIComponent)Call("Add", list)!;
        list.Clear();
        var second = (GameUIComponent)Call("Add", list)!;
        Tap(second);

        Assert.NotSame(first, second);
        // Clear hands the same scene object back for the next entry, but Add puts a new widget on
        // it. One "tapped" shows that the first widget no longer listens there.
        Assert.Same(first.sceneObject, second.sceneObject);
        Assert.Equal("tapped", Diary);
    }

    [Fact]
    public void The_entries_of_an_earlier_screen_get_new_widgets()
    {
        Call("Resize", List(), 2);
        // This disposes the widgets of the first list, so a second list that took them up again
        // would hold dead cards.
        screen.Dispose();
        var list = List();
        Call("Resize", list, 2);

        Assert.All(Cards(list), static card => Assert.False(card.IsDispose));
    }

    [Fact]
    public void In_an_entry_that_is_filled_again_a_widget_takes_the_place_only_of_one_of_its_own_class()
    {
        Build(Root.SceneObject, "List:Template:Badge");
        var list = List();
        var card = (GameUIComponent)Call("MakeById", list.AddChildToScript(), "Badge")!;
        list.ClearScript();
        var entry = list.AddChildToScript();

        // The entry is filled a second time and still knows the card at Badge. A note there is of
        // another class and leaves the card alone; only the next card displaces it.
        Call("MakeNote", entry, "Badge");
        Assert.False(card.IsDispose);
        Call("MakeById", entry, "Badge");
        Assert.True(card.IsDispose);
    }

    [Fact]
    public void A_recycling_list_makes_items_of_a_script_class()
    {
        var list = new LongList(Root.SceneObject, LongList.Kind.Items);
        Call("UseRows", list.View.Get<ReuseScrollRect>());
        list.SetCount(2);
        Frames(5);

        Assert.Equal("shown 0, shown 1", Diary);
    }

    [Fact]
    public void What_runs_every_frame_allocates_nothing()
    {
        var (list, rooster) = (List(), New<BrixModule>("Rooster"));
        Call("Resize", list, 1);
        var poll = (Action)Call("Poll", list)!;
        // Rooster's first Update throws, so it is spent here and stays out of the measurement.
        Assert.Throws<InvalidOperationException>(rooster.Update);

        // The first run is thrown away, since compiling and filling caches allocate once; only the
        // second has to be zero.
        Allocated();
        Assert.Equal(0, Allocated());

        long Allocated()
        {
            var before = Allocations.Begin();
            for (var i = 0; i < 10; i++)
            {
                rooster.Update();
                poll();
            }

            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>
    /// The method is found by its name and the number of arguments, so the count passed here must
    /// match the script's.
    /// </summary>
    private static object? Call(string method, params object?[] arguments) => domain.Find("Fixture.Diary", method, arguments.Length)(arguments);

    /// <summary>
    /// Single throws when no script type or more than one has the name, so simple names must stay
    /// unique in the fixture.
    /// </summary>
    private static Type Class(string name) => domain.Types.Single(type => type.Name == name);

    private static T New<T>(string name) => (T)ScriptObject.Instantiate(Class(name));

    private static GameUIComponent[] Cards(GameUIContainer list) =>
        [.. Enumerable.Range(0, list.ChildCount).Select(index => Assert.IsType<GameUIComponentAdapter.Adaptor>(Call("Child", list, index)))];

    private static void Tap(GameUIComponent widget) => widget.sceneObject!.Get<EventTriggerListener>()!.OnClick(new PointerEvent(0));

    private GameUIContainer List()
    {
        Build(Root.SceneObject, "List:Template");
        return screen.Make<GameUIContainer>("List")!;
    }

    private sealed class Runner : Behaviour;
}
