/*
 * Fills and empties list widgets and checks that their entries are copies of a template and are
 * used again instead of being made anew. MakeList builds a List object with a Template child and
 * wraps it in a container; Row and Group are the widgets laid over the copies. IsKnown asks the
 * shared logic object whether a widget is registered there, and SceneObject.LiveCount shows
 * whether objects pile up.
 */
using BrixGame;
using Stage;

namespace Tests.UI;

[Collection("stage")]
public sealed class ContainerTests : WidgetFixture
{
    private readonly UILogicBase logic = new();

    public static TheoryData<Action<GameUIContainer>> Removals => new()
    {
        static list => list.Clear(),
        static list => list.ClearScript(),
        static list => list.EnsureSize<Row>(0),
    };

    [Fact]
    public void Entries_are_copies_of_the_template_and_are_used_again()
    {
        var list = MakeList();
        list.EnsureSize<Row>(3);
        Assert.Equal(3, list.ChildCount);
        var (first, last) = (list.GetChild<Row>(0)!, list.GetChild<Row>(2)!);
        var objects = SceneObject.LiveCount;

        list.EnsureSize<Row>(1);
        // Shrinking takes entries from the front, so the last one moves to index 0, and the first
        // one removed is the next to come back.
        Assert.Same(last, list.GetChild<Row>(0));
        Assert.False(first.Visible);

        list.EnsureSize<Row>(3);
        Assert.Same(first, list.GetChild<Row>(1));
        Assert.True(first.Visible && first.FromPool);
        Assert.Equal(objects, SceneObject.LiveCount);
    }

    [Fact]
    public void An_entry_that_is_used_again_belongs_to_its_screen_with_all_its_widgets()
    {
        var list = MakeList();
        var row = list.AddChild<Row>();
        var clicks = 0;
        row.Price!.AddClickCallBack(_ => clicks++);
        list.Clear();
        Assert.False(IsKnown(row) || IsKnown(row.Price));

        Assert.Same(row, list.AddChild<Row>());
        Assert.True(IsKnown(row) && IsKnown(row.Price));
        // The callback was added before the row left the list. One click must count once: the
        // callback survives the reuse and is not doubled.
        row.Price.sceneObject!.Get<EventTriggerListener>()!.OnClick(new PointerEvent(0));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void An_entry_that_is_removed_with_an_animation_and_used_again_stays()
    {
        var list = MakeList(template =>
        {
            var fade = template.Add<TweenPosition>();
            (fade.style, fade.duration) = (UITweener.Style.OnHide, 0.2f);
        });
        var row = list.AddChild<Row>();

        list.RemoveChild<Row>(0);
        Assert.Equal(0, list.ChildCount);
        Assert.Same(row, list.AddChild<Row>());
        // The tween takes 0.2 seconds, six frames at 30 a second. Ten frames run past its end,
        // where a removal still pending would hide the row.
        Frames(10);

        Assert.True(row.Visible);
    }

    [Fact]
    public void Scripts_can_clear_a_list_whoever_made_its_entries()
    {
        var list = MakeList();
        list.AddChild<Row>();
        list.AddChildToScript();
        list.AddChild();
        Assert.Equal(3, list.ChildCount);

        list.ClearScript();
        Assert.Equal(0, list.ChildCount);
        Assert.Equal(2, list.LEnsureSize(2).Length);
        // GetChildScript counts from one, GetChildByIndex from zero.
        Assert.Same(list.GetChildScript(1), list.GetChildByIndex(0)!.SceneObject);
    }

    [Theory]
    [MemberData(nameof(Removals))]
    public void The_rows_of_scripts_rest_while_they_are_out_of_the_list_whoever_takes_them_out(Action<GameUIContainer> empty)
    {
        var list = MakeList();
        var rows = list.LEnsureSize(2);
        empty(list);
        Assert.DoesNotContain(rows, IsKnown);

        Assert.Equal(rows, list.LEnsureSize(2));
        Assert.All(rows, row => Assert.True(IsKnown(row) && row.Visible));
    }

    [Fact]
    public void Entries_of_a_list_within_a_list_do_not_pile_up()
    {
        var outer = MakeList(template => _ = new SceneObject("Template", Build(template, "Inner"), rect: true));
        var objects = 0;
        for (var round = 0; round < 5; round++)
        {
            var inner = outer.AddChild<Group>().Inner!;
            inner.EnsureSize<GameUIComponent>(4);
            inner.EnsureSize<GameUIComponent>(2);
            outer.Clear();
            // The first two rounds may still fill the pools; after them the number of live objects
            // has to stay the same.
            if (round == 1)
                objects = SceneObject.LiveCount;
        }

        Assert.Equal(objects, SceneObject.LiveCount);
    }

    [Fact]
    public void A_list_without_its_pool_destroys_what_is_removed_and_begins_anew_when_the_pool_is_back()
    {
        var list = MakeList();
        list.EnsureSize<Row>(5);
        var pooled = list.RemoveChild<Row>(0)!.sceneObject!;

        list.UseChildPool = false;
        var removed = list.RemoveChild<Row>(0)!.sceneObject!;
        // A frame passes before the check for destruction. The entry already waiting in the pool
        // has to go as well as the one removed now, and 5 - 2 leaves 3.
        Frames();
        Assert.True(pooled.IsDestroyed && removed.IsDestroyed);
        Assert.Equal(3, list.ChildCount);

        var objects = SceneObject.LiveCount;
        list.UseChildPool = true;
        // Turning the pool on drops the three entries still in the list, and three fresh ones
        // bring the number of live objects back to where it was.
        Assert.Equal(0, list.ChildCount);
        list.EnsureSize<Row>(3);
        Assert.Equal((3, objects), (list.ChildCount, SceneObject.LiveCount));
    }

    [Fact]
    public void An_entry_that_exists_takes_another_widget_in_place_of_its_own()
    {
        var list = MakeList();
        var row = list.AddChild<Row>();

        // The new widget takes over the same scene object, and the old one is struck from the
        // logic's list.
        var group = list.Make<GameUIComponent>(0)!;

        Assert.Equal((row.sceneObject, group), (group.sceneObject, list.GetChild<GameUIComponent>(0)));
        Assert.Equal((false, true), (IsKnown(row), IsKnown(group)));
        // Only index 0 exists, so index 1 gives null and no new entry.
        Assert.Null(list.Make<Row>(1));
    }

    private bool IsKnown(GameUIComponent widget) => logic.GetCopiedComonents().Contains(widget);

    private GameUIContainer MakeList(Action<SceneObject>? prepare = null)
    {
        var list = Build(Root.SceneObject, "List");
        var template = Build(list, "Template");
        Build(template, "Price");
        // Extra parts go onto the template before the container is made, so that the copies carry
        // them.
        prepare?.Invoke(template);
        return GameUIComponent.Make<GameUIContainer>(list, logic, null)!;
    }

    private sealed class Row : GameUIComponent
    {
        public GameLabel Price { get; private set; } = null!;

        protected override void OnInit() => Price = Make<GameLabel>("Price")!;
    }

    private sealed class Group : GameUIComponent
    {
        public GameUIContainer? Inner { get; private set; }

        protected override void OnInit() => Inner = Make<GameUIContainer>("Inner");
    }
}
