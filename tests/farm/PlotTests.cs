/*
 * Drives farm plots with the outside world cut off: the constructor replaces the network sender
 * and several UI events with delegates that append to sent and heard, so a test acts on a plot and
 * then reads those lists or the scene. Plots come from Hand.AddPlot and get their crop through
 * CreateCrop, whose Time is the growth still to come in milliseconds. Resources.Delay holds back
 * loading, and Frames has to run before anything that loads or changes over time can be checked.
 */
using System.Numerics;
using BrixEngine;
using BrixGame;
using msg;
using Plotmere;
using Stage;
using Events = BrixGame.Events;
using Functions = BrixGame.Functions;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class PlotTests : FieldFixture
{
    private readonly List<object> sent = [];
    private readonly List<string> heard = [];

    public PlotTests()
    {
        // The message objects themselves are kept, so a test can check their type and fields and
        // not just that something was sent.
        Functions.Net.Send = new Action<IMessageBase>(sent.Add);
        Events.Sowing.EntrySowingMod = new Action<Building>(_ => heard.Add("sow"));
        Events.Reward.EntryRewardMod = new Action<Building>(_ => heard.Add("harvest"));
        Events.MainUILogic.ShowAcceleratePage = new Action<CommonSpeedUpConfig>(page => heard.Add($"speed up, {page.time:0} of {page.totalTime} s"));
        Events.UITips.ShowTextTipsinCenter = new Action<string>(_ => heard.Add("tip"));
    }

    public override void Dispose()
    {
        base.Dispose();
        Functions.Net.Send.Dispose();
        Events.MainUILogic.ShowAcceleratePage.Dispose();
        Events.UITips.ShowTextTipsinCenter.Dispose();
    }

    /// <summary>
    /// Crop 0 leaves the plot empty, so a tap wants to sow. With 45,000 ms to go the tap offers to
    /// speed up 45 of the 60 seconds, and with 0 ms left the crop is ripe.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "sow")]
    [InlineData(Wheat, 45_000, "speed up, 45 of 60 s")]
    [InlineData(Wheat, 0, "harvest")]
    public void A_tap_asks_for_what_the_plot_needs(int crop, int time, string wish)
    {
        var plot = Hand.AddPlot(14, 24);
        plot.CreateCrop(new DFarm { FarmerId = crop, Time = time });
        plot.ClickBuilding();
        Assert.Equal([wish], heard);

        // On somebody else's plot the tap adds nothing, so the entry from the first tap stays the
        // only one.
        plot.IsSelf = false;
        plot.ClickBuilding();
        Assert.Single(heard);
    }

    [Fact]
    public void A_raid_must_be_noticed_before_anything_else()
    {
        AddContent("ui-zhongzhi/Head-toucaiIcon.template");
        var plot = Hand.AddPlot(14, 24);
        Map.Transform.Position = plot.Position - new Vector3(0, 0, 20);
        plot.CreateCrop(new DFarm { FarmerId = Wheat });
        plot.ShowUIBlock(new DBuildStealInfo { Buildid = plot.ObjectId, HumanID = 7, HumanName = "Ann", Result = true });
        Frames();
        var badge = SceneObject.FindAll<Text>().Single(static text => text.Content == "Ann").SceneObject;
        // Time is left at 0, so the crop is ripe, and only the unnoticed raid keeps the plot from
        // being harvested.
        Assert.False(plot.CanReward || plot.CanSowing);

        // FarmFinger handles a simple tap in the same order: the building is selected first and
        // clicked afterwards.
        SelectBuilding.LockSelectBuilding(plot);
        plot.ClickBuilding();
        Assert.Equal(["tip"], heard);
        // The first tap only takes note of the raid: one message of type 2 for this plot, a tip
        // and no harvest.
        var request = Assert.IsType<CSSoilPlantMature>(Assert.Single(sent));
        Assert.Equal((plot.ObjectId, 2), (request.SoilId, request.Type));
        Assert.False(badge.ActiveInHierarchy);
        Assert.Equal("Sprites/Diffuse-Blink", plot.SpriteRenderer!.SharedMaterial!.Name);
        // The blink is temporary, so after ten frames the ordinary material must be back.
        Frames(10);
        Assert.Equal("Sprites/Default", plot.SpriteRenderer.SharedMaterial!.Name);

        // With the raid noted, the same tap now reaches the harvest. The tip is still in the list
        // because heard is never emptied.
        plot.ClickBuilding();
        Assert.Equal(["tip", "harvest"], heard);
    }

    [Fact]
    public void The_news_of_a_raid_waits_for_a_plot_that_is_still_loading()
    {
        AddContent("ui-zhongzhi/Head-toucaiIcon.template");
        Resources.Delay = static () => 5;
        var plot = Hand.AddPlot(14, 24);
        // The delay is taken back before the raid is reported, so only the plot's own load is slow
        // and the news arrives ahead of it.
        Resources.Delay = static () => 0;
        Map.Transform.Position = plot.Position - new Vector3(0, 0, 20);
        plot.ShowUIBlock(new DBuildStealInfo { Buildid = plot.ObjectId, HumanName = "Ann" });
        Frames(10);

        var badge = SceneObject.FindAll<Text>().Single(static text => text.Content == "Ann").SceneObject;
        var place = Screens.UICamera!.WorldToScreen(badge.Transform.Position);
        // The badge sits near the plot, not exactly on it, so 150 pixels of distance are allowed.
        // Depth plays no part in the comparison.
        Assert.True(Vector2.Distance(OnScreen(plot.Position), new Vector2(place.X, place.Y)) < 150, $"{place}");
    }

    [Fact]
    public void A_crop_that_comes_before_the_plot_is_shown_is_no_younger_for_it()
    {
        Resources.Delay = static () => 90;
        var plot = Hand.AddPlot(14, 24);
        // The crop arrives while the plot is still loading. The expected 18 after 21.5 seconds
        // means that 3 to 4 seconds have passed, so all 95 frames count; the five after loading
        // alone would leave about 21.
        plot.CreateCrop(new DFarm { FarmerId = Wheat, Time = 21_500 });
        Frames(95);
        Resources.Delay = static () => 0;

        plot.ClickBuilding();
        Assert.Equal(["speed up, 18 of 60 s"], heard);
    }

    [Fact]
    public void A_plot_that_was_dropped_in_vain_keeps_its_crop_at_its_depth()
    {
        var plot = Hand.AddPlot(14, 24);
        var neighbour = Hand.AddPlot(15, 24);
        plot.CreateCrop(new DFarm { FarmerId = Wheat, Time = 60_000 });
        var place = plot.FakePosition;

        plot.LongTapBuilding();
        // The way is given negated, as FarmFinger does it, so this pulls the plot onto its
        // neighbour's cell. That cell is taken, and the drop has to be undone.
        plot.OnLongTapDrag(plot.Position - neighbour.Position);
        plot.OnLongTapDragEnd();

        Assert.Equal(place, plot.FakePosition);
        Assert.Equal(-1, plot.Position.Z);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_a_plot_that_is_lifted_hides_its_crop(bool isOwn)
    {
        var plot = Hand.AddPlot(14, 24);
        plot.CreateCrop(new DFarm { FarmerId = Wheat, Time = 60_000 });
        plot.IsSelf = isOwn;
        plot.LongTapBuilding();
        // Lifting switches off the crop's own renderer. A long tap on another player's plot lifts
        // nothing, so there the picture stays enabled.
        Assert.Equal(!isOwn, SceneObject.FindAll<SpriteRenderer>().Exists(static picture => picture is { SceneObject.Name: "CropSceneObject", Enabled: true }));
    }

    [Fact]
    public void A_ripe_crop_glitters_behind_what_stands_before_it()
    {
        AddContent("effects/e_up_01.template");
        var plot = Hand.AddPlot(14, 24);
        plot.CreateCrop(new DFarm { FarmerId = Wheat });
        Frames();

        var glitter = SceneObject.FindAll<ParticleSystem>().Single().Transform.Position.Z;
        var crop = SceneObject.FindAll<SpriteRenderer>().Single(static picture => picture.SceneObject.Name == "CropSceneObject").Transform.Position.Z;
        // A smaller Z is nearer to the camera. This is the depth of a plot one row further on, and
        // the glitter must lie between it and the crop: in front of its own crop, behind the next
        // row.
        var nextRow = plot.ResetZOrder(TiledMod.GetInstance().TiledPos2WorldPos(14, 25, 1, 1)).Z;
        Assert.True(nextRow < glitter && glitter < crop, $"{nextRow} < {glitter} < {crop}");
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Seedlings_do_not_glitter_when_the_server_has_refused_to_hurry_them(bool isCutAlready)
    {
        AddContent("effects/e_up_01.template");
        var plot = Hand.AddPlot(14, 24);
        var seedlings = new DFarm { FarmerId = Wheat, Time = 60_000 };
        plot.CreateCrop(seedlings);
        // Shows the crop as ripe before the server has agreed, which switches the glitter on
        // although 60 seconds are left.
        plot.SetMatureStateFake();
        Frames();
        Assert.True(Glitters());

        // There are two ways back to seedlings: undoing a harvest that was shown too early, or
        // receiving the server's unchanged crop again. Both must end the glitter.
        if (isCutAlready)
        {
            plot.RewardCropFake();
            plot.RewardErrorRevert();
        }
        else
        {
            plot.CreateCrop(seedlings);
        }

        Frames();
        Assert.True(plot.CanSpeed);
        Assert.False(Glitters());

        // A hidden effect counts as gone even if its object still exists, since only activity in
        // the hierarchy is looked at.
        static bool Glitters() => SceneObject.FindAll<ParticleSystem>().Exists(static glitter => glitter.SceneObject.ActiveInHierarchy);
    }

    [Fact]
    public void The_figure_for_experience_is_given_back_once()
    {
        var plot = Hand.AddPlot(14, 24);
        plot.LoadExpModel();
        Frames();
        Assert.Equal(1, Resources.InUseOf("ExpModel"));

        plot.Dispose();
        // Dispose has already given the model back. A second return must not lower the count
        // again, so it stays at 0 and does not fall to -1.
        plot.DisposeExpModel();
        Assert.Equal(0, Resources.InUseOf("ExpModel"));

        // The second plot is disposed while its model is still loading, so the model arrives with
        // no plot to keep it and must be given back on arrival.
        var late = Hand.AddPlot(16, 24);
        Resources.Delay = static () => 3;
        late.LoadExpModel();
        late.Dispose();
        Hand.Plots.Clear();
        Frames(5);
        Assert.Equal(0, Resources.InUseOf("ExpModel"));
    }

    [Fact]
    public void Plots_are_found_by_what_they_need_the_nearest_first()
    {
        var (here, near, far, ripe, growing) = (Hand.AddPlot(14, 24), Hand.AddPlot(15, 24), Hand.AddPlot(18, 24), Hand.AddPlot(14, 26), Hand.AddPlot(14, 28));
        ripe.CreateCrop(new DFarm { FarmerId = Wheat, Time = 0 });
        growing.CreateCrop(new DFarm { FarmerId = Wheat, Time = 30_000 });

        // The plot that asks is left out of its own search: here is idle too, yet near is found,
        // and it wins over far, three columns further on.
        Assert.Equal([near, ripe, growing], new[] { CropState.Idle, CropState.Mature, CropState.Seedling }.Select(state => Building.GetNextBlockByState(here, state)));
        // The only ripe plot is the one that asks, so the answer is null.
        Assert.Null(Building.GetNextBlockByState(ripe, CropState.Mature));

        // The three calls add to the same list without emptying it, so the order of the calls
        // shows in the result: ripe, growing, then the idle plots.
        List<Block> plots = [];
        Building.GetAllCanRewardList(plots);
        Building.GetAllCanAccelerateList(plots);
        Building.GetAllCanSowingList(plots);
        Assert.Equal([ripe, growing, here, near, far], plots);
    }
}
