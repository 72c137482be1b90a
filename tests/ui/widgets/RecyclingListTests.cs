/*
 * Checks that lists which show thousands of entries with a handful of objects put the right entry
 * in the right place, hear a tap once, and allocate nothing at rest. Most tests call Open, which
 * makes a LongList and lets it settle, and then Sweep, which scrolls it frame by frame to a given
 * entry and checks order and position on the way. After that they change the count, the size, the
 * owner or the scroll position, and compare the entries with what should stand there. Nothing in a
 * list moves until Frames has run, apart from the calls that are tested for taking effect at once.
 */
using System.Numerics;
using BrixGame;
using Stage;
using static Tests.UI.LongList;

namespace Tests.UI;

/// <summary>
/// Tests of one xUnit collection do not run side by side. These need that, as they set static state
/// such as Time.Scale and the pointers.
/// </summary>
[Collection("stage")]
public sealed class RecyclingListTests : WidgetFixture
{
    /// <summary>
    /// Taken from the enum, so a kind that is added there runs through all the tests that use this.
    /// </summary>
    public static TheoryData<Kind> Kinds => [.. Enum.GetValues<Kind>()];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_list_that_is_flung_from_end_to_end_shows_every_entry_in_its_place(Kind kind)
    {
        const int count = 10_000;
        var list = Open(kind, count);
        // The one from below gains an entry a frame; the others keep up with any finger.
        var step = kind == Kind.ItemsFromBelow ? 64 : 420;

        // Sweep answers with a set, so a count of 10,000 means that each entry from 0 to 9,999 has
        // had an object at some time.
        Assert.Equal(count, Sweep(list, step, to: count - 1).Count);
        Assert.Equal(count, Sweep(list, -step, to: 0).Count);

        Frames(60);
        // The two reusing item lists leave one gap before entry 0, the cell lists none.
        Assert.Equal(kind is Kind.Items or Kind.ItemsFromBelow ? Gap : 0, list.Place(list.Entries[0]).Near, 1f);
        // Spare objects count here too. A row is at least 60 high with a gap of 6, so about ten
        // cross the 600 units of the view, and 14 leaves room for only a few more.
        Assert.InRange(list.View.SceneObject.GetAllInChildren<ComParameter>(includeInactive: true).Count, 1, 14 * list.Columns);
        Assert.Empty(Problems);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void One_tap_calls_one_handler_after_scrolling_and_an_idle_list_allocates_nothing(Kind kind)
    {
        var list = Open(kind, 500);
        Sweep(list, 64, to: 100);
        list.Scroll.StopMovement();
        Frames(40);
        // Shows every entry once more without a change of index, which would double the callbacks
        // if they were merely added.
        list.Refresh();

        // An entry that begins more than 100 units inside the view is not cut off by the near
        // edge.
        var entry = list.Entries.First(entry => list.Place(entry).Near > 100);
        var place = UICamera.WorldToScreen(entry.Position);
        Pointers.Press(0, new Vector2(place.X, place.Y));
        Pointers.Release(0, new Vector2(place.X, place.Y));
        // The taps of all entries are joined, so this fails if the tapped one hears twice and also
        // if another one hears anything.
        Assert.Equal([entry.Shown], list.Entries.SelectMany(static each => each.Taps));
        Assert.Equal([entry.Shown], list.Entries.SelectMany(static each => each.PictureTaps));
        // The two widgets that OnRefresh makes must be the same two after many showings; a growing
        // number would mean that each showing leaves some behind.
        Assert.All(list.Entries, static each => Assert.Equal(2, each.Children.Count));

        // These frames let the tap run its course, so that the ten measured ones see a list at
        // rest.
        Frames(10);
        var before = Allocations.Begin();
        Frames(10);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_list_that_shrinks_begins_anew_and_leaves_no_blank_to_scroll_over(Kind kind)
    {
        var list = Open(kind, 500);
        Sweep(list, 64, to: 200);
        list.Scroll.StopMovement();

        // The list stands near entry 200 when it shrinks, far past its new end. Three entries take
        // 60 + 97 + 134 and two gaps, 303 units, so the content must fit the view; with 0 there
        // must be no entry left.
        foreach (var count in new[] { 3, 0 })
        {
            list.SetCount(count);
            Frames(10);
            Assert.Equal(Enumerable.Range(0, count), list.Entries.Select(static entry => entry.Shown));
            Assert.InRange(list.Content.Size.Y, 0, ViewHeight);
        }
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_list_that_is_set_anew_under_a_finger_goes_on_with_it_from_its_start(Kind kind)
    {
        var list = Open(kind, 500);
        Sweep(list, 64, to: 100);
        // Drag adds to this point, so the second drag goes on where the first has ended, as one
        // finger would.
        var finger = Vector2.Zero;
        Pointers.Press(0, At(0, 0));
        Drag(120);

        // Both calls come within one frame while the finger is down, so the list has to drop its
        // place and its entries without losing the drag.
        list.SetCount(0);
        list.SetCount(300);
        Frames(10);
        var before = MathF.Round(list.Place(list.Entries[0]).Near);
        // Entry 0 is at least 60 high, so after 40 units it still reaches into the view and can be
        // measured.
        Drag(40);

        // Both places are rounded to whole units, since the sums of small steps are not exact.
        Assert.Equal((0, before - 40), (list.Entries[0].Shown, MathF.Round(list.Place(list.Entries[0]).Near)));
        Pointers.Release(0, At(finger.X, finger.Y));
        Frames(60);
        Assert.InRange(list.Entries[0].Shown, 0, 4 * list.Columns);

        // Splits the way into four moves with a frame after each, as a drag arrives over time; 120
        // becomes four moves of 30.
        void Drag(float way)
        {
            for (var step = 0; step < 4; step++)
            {
                finger += list.Along(way / 4);
                Pointers.Move(0, At(finger.X, finger.Y));
                Frames();
            }
        }
    }

    [Theory]
    [InlineData(3, 1)]
    [InlineData(2000, 1)]
    [InlineData(2000, 0)]
    public void The_way_to_the_bottom_ends_on_the_last_entry(int count, float timeScale)
    {
        var list = Open(Kind.Items, count);
        // With a scale of 0 the game's time stands still, and the way to the bottom must be
        // covered all the same.
        Time.Scale = timeScale;

        list.View.Get<ReuseScrollRect>()!.MoveToBottom();
        Frames(60);

        Assert.Equal(count - 1, list.Entries[^1].Shown);
        // Three entries do not fill the view, so their last one may end anywhere in it. Of 2000,
        // the last must end within one gap and a unit of the lower edge, between 593 and 600.
        Assert.InRange(list.Place(list.Entries[^1]).Far, count > 3 ? ViewHeight - Gap - 1 : 0, ViewHeight);
        // The first entry with an object may begin at most 200 above the view. The highest entry
        // takes 166 with its gap, so hardly more than one can be kept out of sight.
        Assert.InRange(list.Place(list.Entries[0]).Near, -200, Gap + 1);
        Assert.Equal(-0.01f, list.View.AnchoredPosition.Y);
    }

    [Theory]
    [MemberData(nameof(Kinds))]
    public void A_list_rests_wherever_its_edges_lie_also_between_two_entries(Kind kind)
    {
        var list = Open(kind, 500);
        Sweep(list, 64, to: 30);
        list.Scroll.StopMovement();
        // Steps of 3 are smaller than the gap of 6, so the edge also comes to rest inside gaps.
        // The 67 steps cover 201 units, more than the highest entry and its gap.
        for (var way = 0f; way < 200; way += Gap / 2)
        {
            list.Content.AnchoredPosition += list.Along(Gap / 2);
            // The list may add or drop entries in these frames. In the next one it must be done,
            // or its work shows up as allocated bytes.
            Frames(3);
            var before = Allocations.Begin();
            Frames();
            Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        }
    }

    [Fact]
    public void Items_leave_with_the_owner_whose_factory_has_made_them()
    {
        var list = Open(Kind.ItemsFromBelow, 50);
        // ToList is needed: a query left open would run after the change and find the new entries
        // instead. Spare entries are included, as they have to go as well.
        var earlier = list.View.SceneObject.GetAllInChildren<ComParameter>(includeInactive: true).Select(static record => (Entry)record.parameter!).ToList();

        list.View.Get<ReuseReverseScrollRect>()!.CreateNewObj = static () => new Entry();
        list.SetCount(50);
        Frames(10);

        Assert.All(earlier, static entry => Assert.True(entry.IsDispose && !entry.G));
        Assert.Equal([0, 1, 2], list.Entries.Take(3).Select(static entry => entry.Shown));
    }

    [Theory]
    [InlineData(Kind.Items, MovementType.Elastic)]
    [InlineData(Kind.Items, MovementType.Clamped)]
    [InlineData(Kind.ItemsFromBelow, MovementType.Clamped)]
    public void A_list_without_gaps_is_turned_to_its_end_with_the_wheel(Kind kind, MovementType movement)
    {
        var list = new LongList(Root.SceneObject, kind);
        (list.Content.Get<VerticalLayoutGroup>()!.Spacing, list.Scroll.Movement) = (0, movement);
        list.SetCount(40);
        Frames(10);

        for (var turns = 0; turns < 200; turns++)
        {
            // The wheel turns the other way for the list from below, because its later entries lie
            // above.
            list.Scroll.OnScroll(new PointerEvent(0) { Scroll = new Vector2(0, kind == Kind.Items ? -1 : 1) });
            Frames();
        }

        Assert.Equal(39, list.Entries[^1].Shown);
        Assert.Equal(ViewHeight, list.Place(list.Entries[^1]).Far, 1f);
    }

    [Theory]
    [InlineData(Kind.Items)]
    [InlineData(Kind.ItemsFromBelow)]
    public void An_entry_that_grows_moves_the_others_on(Kind kind)
    {
        var list = Open(kind, 4);
        var heights = list.Entries.Select(static entry => entry.sceneObject!.Rect!.Size.Y).ToList();

        // With 500 for entry 1, entry 2 begins at about 578 and is still in view, while entry 3
        // would begin at about 718. Hence three heights are compared and not four.
        list.Entries[1].GetComponent<LayoutElement>()!.PreferredHeight = 500;
        Frames(3);

        // The last one has left the view.
        heights[1] = 500;
        Assert.Equal(heights[..3], list.Entries.Take(3).Select(static entry => entry.sceneObject!.Rect!.Size.Y));
    }

    [Fact]
    public void A_list_in_a_window_that_pops_up_fills_the_whole_view()
    {
        var list = new LongList(Root.SceneObject, Kind.Items);
        list.SetCount(100);
        // The first frame has a scale of 0, at which the view has no size on the screen. The list
        // must not settle for the few entries that seem enough then.
        for (var frame = 0; frame <= 10; frame++)
        {
            list.View.LocalScale = new Vector3(frame / 10f);
            Frames();
        }

        Assert.True(list.Place(list.Entries[^1]).Far > ViewHeight - Gap - 1);
    }

    [Fact]
    public void A_destroyed_list_disposes_its_spare_items_too()
    {
        var list = Open(Kind.Items, 100);
        var items = list.Entries;
        // Leaves one entry in use, so that nearly all of those noted before are spares when the
        // view is destroyed.
        list.SetCount(1);
        Frames();

        StageObject.Destroy(list.View.SceneObject);

        Assert.All(items, static item => Assert.True(item.IsDispose));
    }

    [Theory]
    [InlineData(Kind.Cells, 5)]
    [InlineData(Kind.Cells, 40)]
    [InlineData(Kind.Grid, 6)]
    [InlineData(Kind.Grid, 400)]
    public void An_entry_that_is_put_in_front_leaves_no_number_twice(Kind kind, int count)
    {
        var list = Open(kind, count);

        list.Widget!.AddEnd();

        Assert.Equal(Enumerable.Range(0, list.Entries.Count), list.Entries.Select(static entry => entry.Shown));
        // The new entry brings the highest index to count. The short lists show it without
        // scrolling: five entries end at 492, so the sixth begins at 498 and is in view.
        Assert.Equal(count + 1, Sweep(list, 64, to: count).Count);
    }

    [Theory]
    [InlineData(Kind.Cells)]
    [InlineData(Kind.Grid)]
    public void A_far_place_is_reached_at_once(Kind kind)
    {
        // The odd entry beyond 100,000 gives the grid a last row with a single cell, number
        // 100,000 counted from 0.
        var list = Open(kind, 100_001);

        list.Widget!.VerticalValue = 1;
        // No frame runs between setting the value and reading the entries, so the jump must place
        // them within the call.
        Assert.Equal(100_000, list.Entries[^1].Shown);
        Assert.Equal(ViewHeight, list.Place(list.Entries[^1]).Far, 1f);

        list.Widget.VerticalValue = 0.5f;
        // Half way is entry 50,000; the 50 on either side allow for entries of unequal height.
        Assert.InRange(list.Entries[0].Shown, 49_950, 50_050);
        list.Widget.VerticalValue = 0;
        Assert.Equal(0, list.Entries[0].Shown);
        Assert.Equal(0, list.Place(list.Entries[0]).Near, 1f);

        list.Widget.ScrollToBottom();
        Assert.Equal(100_000, list.Entries[^1].Shown);
        list.Widget.ScrllToTop();
        Assert.Equal(0, list.Entries[0].Shown);
    }

    [Theory]
    [InlineData("\"rect\": \"left 0 100\"", -1, 0, false)]
    [InlineData("\"rect\": \"bottom 100 0\", \"pivot\": [0.5, 1], \"rotation\": [0, 0, 180]", 0, -1, false)]
    [InlineData("\"rect\": \"bottom 100 0\"", 0, -1, true)]
    public void Cells_run_sideways_upside_down_and_from_the_last_entry_on(string content, int x, int y, bool fromLast)
    {
        // The layout and its fitter work along the way that the content moves, and scrolling is
        // locked across it.
        var (way, locked) = x != 0 ? ("Horizontal", "Vertically") : ("Vertical", "Horizontally");
        var view = Template.Parse($$"""
            {
              "rect": "center 400 400", "ScrollRect": { "Content": "Content", "Scrolls{{locked}}": false },
              "children": [{
                "name": "Content", {{content}}, "{{way}}LayoutGroup": true, "ContentSizeFitter": { "{{way}}Fit": "PreferredSize" },
                "children": [{ "name": "Template", "rect": "center 100 100" }]
              }]
            }
            """, "View").Create(Root.SceneObject);
        var cells = new Dictionary<int, GameUIComponent>();
        var widget = GameUIComponent.Make<GameScrollView>(view, null, null)!;
        widget.SetCyclorectView((cell, number) => cells[number] = cell);
        // The text above gives the view only a ScrollRect, so the Cyclorect can be fetched only
        // after the widget has been set up.
        var list = view.Get<Cyclorect>()!;
        (list.totalCount, list.reverseDirection) = (200, fromLast);
        list.RefillCells();

        // A hundred moves of 50 are 5000 units, which is fifty cells of 100 without gaps.
        for (var frame = 0; frame < 100; frame++)
        {
            Frames();
            list.Content!.AnchoredPosition += new Vector2(x, y) * 50;
        }

        // The last move came after its frame, so the list needs one more to follow it.
        Frames();
        // Fifty entries have passed; the next one stands at the edge where the first stood.
        var middle = cells[fromLast ? 150 : 51].Widget!.BoundsIn(view.Transform).Center;
        // The edge is 200 from the middle of the view and half a cell is 50, so the cell's middle
        // lies 150 away.
        Assert.InRange(Vector3.Distance(new Vector3(x, y, 0) * 150, middle), 0, 1);
        Assert.InRange(view.GetAllInChildren<RectTransform>(includeInactive: true).Count, 8, 12);
    }

    [Fact]
    public void Cells_for_which_the_pool_has_no_room_leave_at_once()
    {
        var list = Open(Kind.Grid, 400);
        // Ten rows of 100 fit into 1000 units, so about forty cells come into use, far more than
        // the pool takes back.
        list.View.SizeDelta = new Vector2(400, 1000);
        Frames(2);
        Assert.True(list.Entries.Count > 30);

        list.SetCount(2);

        Assert.Equal([0, 1], list.Entries.Select(static entry => entry.Shown));
        // More than 28 cells are let go at once; 25 of them stay in the pool, and this is checked
        // without a frame in between.
        Assert.Equal(25, list.Content.SceneObject.Child("pool")!.Transform.ChildCount);
    }

    [Fact]
    public void A_screen_that_is_used_again_gets_cells_of_its_own()
    {
        var list = Open(Kind.Cells, 50);
        Sweep(list, 64, to: 30);
        var earlier = list.Entries;
        // From here on list.Widget is disposed. The new widget takes over the same view, and
        // list.Entries finds its cells because it reads the scene and not the widget.
        list.Widget!.Dispose();

        var next = GameUIComponent.Make<GameScrollView>(list.View.SceneObject, null, null)!;
        next.SetCyclorectView((cell, number) => cell.OnShow(number - 1));
        next.SetCreateComponent<Entry>();
        next.LEnsureSize(2);
        Frames(2);
        list.Entries[1].sceneObject!.Get<EventTriggerListener>()!.OnClick(new PointerEvent(0));

        Assert.Equal([1], list.Entries[1].Taps);
        // The earlier widget had scrolled to entry 30; the new one must begin at the start.
        Assert.Equal(0, list.Place(list.Entries[0]).Near, 1f);
        Assert.All(earlier, static entry => Assert.True(entry.IsDispose && entry.Taps.Count == 0));
    }

    [Fact]
    public void A_plain_list_that_is_pulled_past_its_ends_asks_for_pages_and_tells_each_listener_once()
    {
        var view = Add<Image>(Root, "View", width: 400, height: 600);
        var content = Add<Image>(view, "Content", width: 400, height: 600).SceneObject.Rect!;
        content.SetAnchors(new Vector2(0.5f, 1), new Vector2(0.5f, 1));
        content.Pivot = new Vector2(0.5f, 1);
        var scroll = view.SceneObject.Add<ScrollRect>();
        (scroll.Content, scroll.ScrollsHorizontally) = (content, false);
        var widget = GameUIComponent.Make<GameScrollView>(view.SceneObject, null, null)!;
        var (asked, first, second) = (new List<float>(), 0, 0);
        widget.SetRefreshInfo(0, 20);
        widget.SetTotalDataCount(40);
        widget.AddRefreshCallBack(asked.Add);
        widget.AddValueChangeCallBack((_, _) => first++);
        widget.AddValueChangeCallBack((_, _) => second++);
        Frames();
        // Each listener is told once in the first frame, before anything is pulled, and the second
        // one does not replace the first.
        Assert.Equal((1, 1), (first, second));

        foreach (var pull in new[] { 100, 500, 500, -500, -500 })
        {
            Pointers.Press(0, At(0, 0));
            Pointers.Move(0, At(0, pull / 2));
            Pointers.Move(0, At(0, pull));
            Pointers.Release(0, At(0, pull));
            Frames(60);
        }

        // Five pulls lead to two requests. With 20 entries a page and 40 in all, there is no page
        // after 20 and none before 0, so repeated pulls stay silent.
        Assert.Equal([20, 0], asked);
    }

    [Theory]
    [InlineData(Kind.Cells)]
    [InlineData(Kind.Grid)]
    public void Refreshed_cells_show_the_same_entries_in_the_same_places(Kind kind)
    {
        var list = Open(kind, 300);
        Sweep(list, 90, 60);
        list.Scroll.StopMovement();
        // Entries outside the view are left out, as a refresh may keep other spares there. ToList
        // holds the places as they are before the refresh.
        var before = list.Entries.Select(entry => (entry.Shown, list.Place(entry))).Where(InView).ToList();

        list.Widget!.RefreshCells();
        Frames(5);

        Assert.Equal(before, list.Entries.Select(entry => (entry.Shown, list.Place(entry))).Where(InView));

        static bool InView((int Shown, (float Near, float Far) Place) entry) => entry.Place is { Far: > 0, Near: < ViewHeight };
    }

    [Theory]
    [InlineData(Kind.Items)]
    [InlineData(Kind.ItemsFromBelow)]
    public void A_list_that_is_made_taller_fills_its_new_room(Kind kind)
    {
        var list = Open(kind, 300);

        list.View.Get<ReuseScrollList>()!.ResizeHeight(1000);
        Frames(10);

        // The entries must cover the 1000 units, but not by more than 500, or the list would be
        // making entries far beyond its view.
        Assert.InRange(list.Entries.Sum(static entry => entry.sceneObject!.Rect!.Size.Y + Gap), 1000, 1500);
    }

    [Theory]
    [InlineData(Kind.Items)]
    [InlineData(Kind.ItemsFromBelow)]
    public void One_entry_is_shown_again_and_the_others_are_left_alone(Kind kind)
    {
        var list = Open(kind, 300);
        // Marks all entries with -1, so that any number from 0 up can only come from a later
        // refresh.
        list.Entries.ForEach(static entry => entry.OnRefresh(-1));

        list.View.Get<ReuseScrollList>()!.RefreshDataAtIndex(2);
        // Entry 200 has no object here, so this call must change nothing.
        list.View.Get<ReuseScrollList>()!.RefreshDataAtIndex(200);

        Assert.Equal([2], list.Entries.Select(static entry => entry.Shown).Where(static shown => shown >= 0));
    }

    private LongList Open(Kind kind, int count)
    {
        var list = new LongList(Root.SceneObject, kind);
        list.SetCount(count);
        Frames(10);
        return list;
    }

    /// <summary>Lets the list glide by about a step a frame until it shows an entry, checks every frame, and answers which entries it has shown.</summary>
    private HashSet<int> Sweep(LongList list, float step, int to)
    {
        list.Scroll.StopMovement();
        // The list comes to rest first, or what is left of an earlier glide would be added to the
        // first step.
        Frames(60);
        // A finger has left the very end before it flings.
        list.Content.AnchoredPosition += Vector2.Normalize(list.Along(step));
        Frames();
        // A rate of 1 keeps the speed from fading, so a frame covers a whole step.
        list.Scroll.DecelerationRate = 1;
        var entries = list.Entries;
        var seen = entries.Select(static entry => entry.Shown).ToHashSet();
        for (var frame = 0; !seen.Contains(to); frame++)
        {
            // Keeps a list that no longer moves from running for ever. The longest sweep, 10,000
            // entries of about 116 units in steps of 64, takes some 18,000 frames.
            Assert.True(frame < 30_000, $"stuck at entry {entries[0].Shown}");
            var before = entries.ToDictionary(static entry => entry.Shown, entry => list.Place(entry).Near);
            // Velocity counts units per second, so the step is divided by the length of a frame;
            // 64 at a sixtieth of a second makes 3840.
            list.Scroll.Velocity = list.Along(step / Time.UnscaledDelta);
            Frames();

            entries = list.Entries;
            Assert.Equal(Enumerable.Range(entries[0].Shown, entries.Count), entries.Select(static entry => entry.Shown));
            Assert.InRange(entries.Count, 1, 14 * list.Columns);
            seen.UnionWith(entries.Select(static entry => entry.Shown));
            // Only entries present before and after the frame can be compared. Once the goal is
            // seen the check is dropped, since the list may have met its end and moved by less
            // than a step.
            foreach (var stayed in entries.Where(entry => before.ContainsKey(entry.Shown) && !seen.Contains(to)))
                Assert.Equal(before[stayed.Shown] - step, list.Place(stayed).Near, 1f);
        }

        // Only the rate is lowered, so the list may still glide a little. Callers that need it to
        // stand still call StopMovement.
        list.Scroll.DecelerationRate = 0.001f;
        return seen;
    }
}
