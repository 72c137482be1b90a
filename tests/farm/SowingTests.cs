/*
 * Plays the seed tray with pointers: ShowSeeds opens it by event and waits, a pointer presses on a
 * seed and moves over plots, and Hand keeps what was sown in Sown and Strokes. Hand also holds the
 * stock of seeds, and the player's level decides which of them the tray offers. Pointer places are
 * screen coordinates worked out by OnScreen, so the camera must stand over the field first, which
 * the constructor sees to. Crosses works out the expected plots on its own, as a check on the
 * game's way.
 */
using System.Numerics;
using BrixGame;
using Stage;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class SowingTests : FieldFixture
{
    private const string FirstSeed = "BoZhong/Image/Mask/HorizontalGroup/Template(Clone)/Image";

    public SowingTests()
    {
        // The middle of the map, so that the field lies all around the screen's middle.
        Map.Transform.Position = new Vector3(20, -9, -20);
    }

    [Fact]
    public void A_fast_drag_sows_exactly_the_plots_that_the_finger_crosses()
    {
        // Four columns by five rows: plot 7, for example, lies at (17, 25).
        for (var i = 0; i < 20; i++)
            Hand.AddPlot(14 + i % 4, 24 + i / 4);
        ShowSeeds();

        // A fixed seed gives the same path in each run, so a failure can be repeated.
        var random = new Random(7);
        var path = new List<Vector2> { OnScreen(FirstSeed) };
        for (var i = 0; i < 8; i++)
            path.Add(OnScreen(Hand.Plots[random.Next(20)].Position + new Vector3(random.NextSingle() * 2 - 1, random.NextSingle() * 2 - 1, 0)));
        Drag([.. path]);
        Pointers.Release(0, path[^1]);

        var crossed = Hand.Plots.Where(plot => Crosses(path, plot)).ToList();
        // Guards the test itself: a path over almost none or all of the 20 plots would prove
        // little.
        Assert.InRange(crossed.Count, 6, 18);
        // Filtering the plots puts the sown ones in the order of the field, so the order of sowing
        // does not matter here. Repeats would go unseen too, so the next line rules them out.
        Assert.Equal(crossed, Hand.Plots.Where(Hand.Sown.Contains));
        Assert.Equal(Hand.Sown.Count, Hand.Sown.Distinct().Count());
    }

    [Fact]
    public void The_seed_floats_above_the_finger_and_counts_down()
    {
        // Two seeds for three plots, so the stock runs out during the stroke.
        Hand.Store(Wheat, 2);
        for (var i = 0; i < 3; i++)
            Hand.AddPlot(14 + i, 24);
        ShowSeeds();

        Drag(OnScreen(FirstSeed), OnScreen(Hand.Plots[0].Position));
        var seed = SceneObject.Find("UI Root/UI-ZhongZhi/BoZhong/Template(Clone)(Clone)")!;
        var finger = OnScreen(Hand.Plots[0].Position);
        var place = Screens.UICamera!.WorldToScreen(seed.Transform.Position);
        // The 30 units belong to the canvas, so the scale turns them into pixels before they are
        // added to the finger's place.
        Assert.Equal(finger + new Vector2(0, 30 * UiKitUtils.CanvasScalerValue), new Vector2(place.X, place.Y), new IsNear(0.1f));
        Assert.Equal("1", seed.Child("SowingShow/Text")!.Get<Text>()!.Content);

        // One jump to the third plot also crosses the second. Only one seed is left for the two,
        // so the stroke ends with two plots sown.
        Pointers.Move(0, OnScreen(Hand.Plots[2].Position));
        Assert.Equal("0", seed.Child("SowingShow/Text")!.Get<Text>()!.Content);
        Assert.Equal(2, Hand.Sown.Count);

        Pointers.Release(0, OnScreen(Hand.Plots[2].Position));
        Assert.False(Trays.RootSceneObject.Child("BoZhong")!.ActiveSelf);
        // The tray closed after the sowing. Opening it again shows whether the used seeds were
        // also taken from the stock.
        ShowSeeds();
        Assert.Equal("0", SceneObject.Find($"UI Root/UI-ZhongZhi/{FirstSeed}/TextRoot/Text")!.Get<Text>()!.Content);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_level_that_comes_while_a_seed_is_carried_does_not_break_the_stroke(int sownBefore)
    {
        for (var i = 0; i < 3; i++)
            Hand.AddPlot(14 + i, 24);
        ShowSeeds();

        // Without a plot sown before, the seed is merely lifted by 40 pixels, so the new level
        // arrives while it is carried but unused.
        Drag(OnScreen(FirstSeed), sownBefore > 0 ? OnScreen(Hand.Plots[0].Position) : OnScreen(FirstSeed) + new Vector2(0, 40));
        // The assignment sets the level for later reads and passes the same value to the event.
        Events.PlayerInfoEvent.PlayerLevelChange.SafeInvoke(1, Level = 4);
        Frames();
        foreach (var plot in Hand.Plots)
        {
            Pointers.Move(0, OnScreen(plot.Position));
            Frames();
        }

        Pointers.Release(0, OnScreen(Hand.Plots[2].Position));
        Assert.Equal(Hand.Plots, Hand.Sown);
        Assert.False(Trays.RootSceneObject.Child("BoZhong")!.ActiveSelf);

        ShowSeeds();
        // The new level's seeds must show, the carried seed's picture must be back in its place,
        // and 47 is a stock of 50 less the three sown plots.
        Assert.True(CountActive(Trays.RootSceneObject.Child("BoZhong/Image/Mask/HorizontalGroup")!) > 1);
        Assert.NotNull(SceneObject.Find($"UI Root/UI-ZhongZhi/{FirstSeed}/zhongzhiwu"));
        Assert.Equal("47", SceneObject.Find($"UI Root/UI-ZhongZhi/{FirstSeed}/TextRoot/Text")!.Get<Text>()!.Content);
    }

    [Fact]
    public void Without_seeds_there_is_nothing_to_drag()
    {
        Hand.Store(Wheat, 0);
        var plot = Hand.AddPlot(14, 24);
        ShowSeeds();

        Drag(OnScreen(FirstSeed), OnScreen(plot.Position), OnScreen(plot.Position + Vector3.One));
        // The drag never began, so letting go neither sows nor closes the tray, whatever the
        // place.
        Pointers.Release(0, default);

        Assert.Empty(Hand.Strokes);
        Assert.True(Trays.RootSceneObject.Child("BoZhong")!.ActiveSelf);
    }

    [Fact]
    public void A_seed_that_is_let_go_on_the_tray_glides_back()
    {
        ShowSeeds();
        var picture = SceneObject.Find($"UI Root/UI-ZhongZhi/{FirstSeed}/zhongzhiwu")!;

        Drag(OnScreen(FirstSeed), OnScreen(FirstSeed) + new Vector2(40, 0));
        Assert.False(picture.ActiveSelf);
        Pointers.Release(0, OnScreen(FirstSeed) + new Vector2(40, 0));
        // The picture is hidden while its seed is carried and returns only after the glide, so the
        // test has to wait for it.
        Wait(0.4);

        Assert.True(picture.ActiveSelf);
        Assert.True(Trays.RootSceneObject.Child("BoZhong")!.ActiveSelf);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Two_seeds_in_two_hands_both_come_back(bool isSown, bool isFirstLetGo)
    {
        // The second hand needs a seed that is both unlocked and in stock, hence the corn and the
        // higher level.
        Hand.Store(Corn, 50);
        Events.PlayerInfoEvent.PlayerLevelChange.SafeInvoke(1, Level = 4);
        var plot = Hand.AddPlot(14, 24);
        ShowSeeds();
        var seeds = Trays.RootSceneObject.Child("BoZhong/Image/Mask/HorizontalGroup")!.Transform;
        SceneObject[] pictures = [.. Enumerable.Range(0, seeds.ChildCount).Select(i => seeds.Child(i).SceneObject).Where(static seed => seed.ActiveSelf).Take(2).Select(static seed => seed.Child("Image/zhongzhiwu")!)];
        // The places are read before the seeds are lifted, because lifting hides the pictures.
        Vector2[] places = [.. pictures.Select(picture => OnScreen(picture.Rect!))];

        for (var finger = 0; finger < 2; finger++)
        {
            Pointers.Press(finger, places[finger]);
            Pointers.Move(finger, places[finger] + new Vector2(0, 30));
        }
        Assert.All(pictures, static picture => Assert.False(picture.ActiveSelf));
        if (isSown)
            Pointers.Move(1, OnScreen(plot.Position));

        // The seeds are let go in either order, since the end of one drag must not lose the
        // picture of the other.
        foreach (var finger in isFirstLetGo ? (int[])[0, 1] : [1, 0])
        {
            Pointers.Release(finger, places[finger]);
            Frames();
        }
        Wait(0.4);
        ShowSeeds();
        Assert.All(pictures, static picture => Assert.True(picture.ActiveSelf));
    }

    [Fact]
    public void A_tray_that_is_called_back_while_it_shrinks_stays()
    {
        ShowSeeds();
        Events.UI.HideSowingPage.SafeInvoke(true);
        // One frame lets the shrinking begin, so the tray is called back in the middle of it.
        Frames();
        Events.UI.ShowSowingPage.SafeInvoke(default);
        // Long enough for a shrinking that was not stopped to end and switch the panel off.
        Wait(1);

        var panel = Trays.RootSceneObject.Child("BoZhong")!;
        Assert.True(panel.ActiveSelf);
        Assert.Equal(Vector3.One, panel.Child("Image")!.Transform.LocalScale);
    }

    /// <summary>
    /// With a single seed there is nothing to turn, so no button is shown. Level 60 fills the first
    /// page and needs three pages.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0)]
    [InlineData(60, 5, 3)]
    public void Seeds_lie_on_pages_of_five(int level, int onFirstPage, int pages)
    {
        Events.PlayerInfoEvent.PlayerLevelChange.SafeInvoke(1, Level = level);
        ShowSeeds();

        var tray = Trays.RootSceneObject.Child("BoZhong/Image")!;
        Assert.Equal(onFirstPage, CountActive(tray.Child("Mask/HorizontalGroup")!));
        Assert.Equal(pages > 0, tray.Child("NextBtn")!.ActiveSelf);
        if (pages == 0)
            return;

        Assert.Equal(pages, CountActive(tray.Child("FanyeBtn/HorizontalGroup")!));
        // After as many turns as there are pages, a full page of five must show again.
        for (var i = 0; i < pages; i++)
            Tap(tray.Child("NextBtn")!);
        Assert.Equal(onFirstPage, CountActive(tray.Child("Mask/HorizontalGroup")!));
    }

    // The first page's content lies at 618, and each page is 600 wide.
    [Theory]
    [InlineData(618, -100, 1, 18)]
    [InlineData(18, 100, 0, 618)]
    [InlineData(618, 50, 0, 618)]
    [InlineData(-582, -400, 3, -1170)]
    public void A_list_that_is_pulled_comes_to_rest_on_a_page(float from, float way, int page, float rest)
    {
        var panel = (OperationBase)Trays.getCompByObject(Trays.RootSceneObject.Child("BoZhong")!)!;
        var list = Trays.RootSceneObject.Child("BoZhong/Image/Mask/HorizontalGroup")!.Rect!;
        ShowSeeds();
        list.SetSize(0, 1800);
        list.AnchoredPosition = new Vector2(618, 0);
        // The reset is done with the list at the first page's place. Only then is it moved to
        // where the case starts.
        panel.ResetScrollViewPos(500);
        list.AnchoredPosition = new Vector2(from, 0);
        panel.isScrollViewDrag = true;
        var pages = new List<int>();
        panel.ScrollViewPageChange = new Action<int>(pages.Add);

        // A pull of -100 from 618 comes to rest one page on, at 618 - 600 = 18. Pulling back on
        // the first page finds no page before it and returns to 618.
        panel.OnDragStart(new Vector2(way, 1), default, null);
        Assert.True(panel.IsValidDarg());
        panel.OnDrag(new Vector2(way, 1), null);
        panel.OnDragEnd(null, default);
        Wait(0.3);
        // Assert.Single also demands that a pull reports its page exactly once, even when the page
        // stays the same.
        Assert.Equal((page, rest), (Assert.Single(pages), list.AnchoredPosition.X));
    }

    /// <summary>
    /// Looks at each direct child's own switch, so a hidden parent does not change the count.
    /// </summary>
    private static int CountActive(SceneObject container) => Enumerable.Range(0, container.Transform.ChildCount).Count(i => container.Transform.Child(i).SceneObject.ActiveSelf);

    /// <summary>Walks along the path in small steps: not the way in which the plots find out.</summary>
    private bool Crosses(List<Vector2> path, Block plot)
    {
        for (var i = 1; i < path.Count; i++)
        {
            // About 2000 samples for each stretch, so even a narrow corner of a plot is hardly
            // skipped.
            for (var share = 0f; share <= 1; share += 0.0005f)
            {
                // The camera stands at Z -20, so a depth of 20 gives the point on the plane at Z
                // 0.
                var at = Map.ScreenToWorld(new Vector3(Vector2.Lerp(path[i - 1], path[i], share), 20));
                // A plot is a diamond 0.54 wide and 0.22 high to each side of its middle. A point
                // 0.27 aside and 0.1 up gives 0.5 + 0.45 and lies inside; at 0.12 up the sum is
                // 1.05 and it lies outside.
                if (Math.Abs(at.X - plot.Position.X) / 0.54f + Math.Abs(at.Y - plot.Position.Y) / 0.22f < 1)
                    return true;
            }
        }

        return false;
    }

    private void ShowSeeds()
    {
        Events.UI.ShowSowingPage.SafeInvoke(default);
        Wait(0.3);
    }

    private sealed class IsNear(float distance) : IEqualityComparer<Vector2>
    {
        public bool Equals(Vector2 a, Vector2 b) => Vector2.Distance(a, b) <= distance;

        /// <summary>
        /// Places that are nearly equal must not differ in their hash, and with a tolerance only a
        /// constant can promise that.
        /// </summary>
        public int GetHashCode(Vector2 place) => 0;
    }
}
