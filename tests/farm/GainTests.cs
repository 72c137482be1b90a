/*
 * Checks the widgets that rise over a building when something is gained. The constructor shows the
 * head panel that carries them; the tests then call ShowMultiUI or ShowUI on placed buildings and
 * count frames. Shown reads the texts on display, and SceneObject.LiveCount tells whether a widget
 * was made anew or used again.
 */
using BrixGame;
using Stage;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class GainTests : BuildingFixture
{
    public GainTests()
    {
        AddContent("builtin/UI-HeadUIPanel.template");
        AddContent("ui-commonoper/Head-BuildingHeadOnlyImage.template");
        Screens.ShowFrame("UI-HeadUIPanel");
        Frames(2);
    }

    [Fact]
    public void Gains_rise_over_a_building_and_make_room_for_the_next()
    {
        var granary = Place(Granary, 15, 28);
        granary.ShowMultiUI("item-wheat.png", "+2");
        granary.ShowMultiUI("item-wheat.png", "+1");
        Frames(2);
        Assert.Equal(["+2", "+1"], Shown());

        Frames(45);
        Assert.Empty(Shown());
        // Counted after the first widgets have ended, so an equal count below proves that the
        // third gain reused one of them.
        var objects = SceneObject.LiveCount;
        granary.ShowMultiUI("item-egg.png", "+3");
        Frames(2);
        Assert.Equal(["+3"], Shown());
        Assert.Equal(objects, SceneObject.LiveCount);
    }

    [Fact]
    public void A_building_that_goes_takes_its_own_widget_along()
    {
        var granary = Place(Granary, 15, 28);
        // It is asked for again while it loads.
        Resources.Delay = static () => 2;
        granary.ShowUI();
        granary.ShowUI();
        Frames(4);
        // Two requests during one load must end in a single widget.
        Assert.Single(Shown());
        granary.Dispose();
        Frames(2);
        Assert.Empty(Shown());
    }

    [Fact]
    public void A_widget_forgets_its_last_owner()
    {
        var (granary, depot) = (Place(Granary, 15, 28), Place(Depot, 15, 40));
        // The second round shows the granary a widget that has already been used and given back.
        for (var i = 0; i < 2; i++)
        {
            granary.ShowUI();
            Frames(2);
            Assert.Single(Shown());
            Frames(45);
            Assert.Empty(Shown());
        }

        // It rises over the depot now, and the granary has taken another one when it ends.
        depot.ShowMultiUI("item-egg.png", "+3");
        Frames(20);
        // By the last check the depot's widget has run for 40 frames and is over. Its end must not
        // take down the one that the granary asked for at frame 20.
        granary.ShowUI();
        Frames(20);
        Assert.Single(Shown());
    }

    private static List<string> Shown() =>
        [.. SceneObject.FindAll<Text>().Where(static text => text.SceneObject.Parent is { Name: "Image" }).Select(static text => text.Content)];
}
