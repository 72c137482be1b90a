/*
 * Checks the life of a crop on its plot: growing through its pictures, ripening, being harvested
 * and making room for the next. Sow and CreateCrop start a crop with the time left in
 * milliseconds; the tests then move the clock, run frames and read the picture that stands nearest
 * to the plot. A harvest is either shown ahead of the answer with RewardCropFake, which can be
 * taken back, or settled with RewardCropReal, which sends the gains flying. Other tests repeat
 * whole cycles and compare object and asset counts.
 */
using System.Numerics;
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class CropTests : FieldFixture
{
    /// <summary>Seconds that the crop grows in these tests. What the tables say is taken for as long.</summary>
    private const int GrowTime = 300;

    /// <summary>
    /// Numbers 1 to 4 are the stages of growth, 4 being ripe; 5 is shown once the crop has been
    /// harvested.
    /// </summary>
    private const string Stage = "crop-corn-{0}.png";

    /// <summary>
    /// Filled by the handler set in the constructor. xUnit makes a new instance for each test, so
    /// the list starts empty.
    /// </summary>
    private readonly List<Building> ripened = [];
    /// <summary>
    /// The clock at the last Sow, in seconds. Moments in a test are counted from here.
    /// </summary>
    private double start;

    public CropTests() => Events.Reward.RewardingCropMature = new Action<Building>(ripened.Add);

    /// <summary>
    /// The event is static, so its handler has to go, or it would keep filling the list of a
    /// finished test.
    /// </summary>
    public override void Dispose()
    {
        base.Dispose();
        Events.Reward.RewardingCropMature.Dispose();
    }

    [Fact]
    public void A_crop_changes_after_each_third_of_its_time()
    {
        var plot = Sow(Corn, GrowTime);
        foreach (var (second, stage) in new[] { (0, 1), (99, 1), (101, 2), (199, 2), (201, 3), (299, 3), (301, 4) })
        {
            // Advances to an absolute moment after sowing and not by a step, so the time that the
            // frames themselves take does not add up over the seven rounds.
            Clock.Advance(InTables(second) - Clock.Seconds + start);
            Frames(2);
            Assert.Equal(string.Format(Stage, stage), Shown(plot));
        }

        Assert.Equal([plot], ripened);
    }

    [Theory]
    [InlineData(230, 3)]
    [InlineData(5000, 4)]
    public void What_grew_during_a_pause_is_there_at_once(double pause, int stage)
    {
        var plot = Sow(Corn, GrowTime);
        Clock.Advance(InTables(pause));
        Frames(2);
        Assert.Equal(string.Format(Stage, stage), Shown(plot));
    }

    /// <summary>
    /// The age is the growing time minus what is left: 199 left means 101 grown, just past the
    /// first third, hence stage 2. More time left than the crop needs, as with 1000, counts as
    /// freshly sown. A crop that is ripe from the start does not report ripening again.
    /// </summary>
    [Theory]
    [InlineData(300, 1)]
    [InlineData(199, 2)]
    [InlineData(99, 3)]
    [InlineData(0, 4)]
    [InlineData(1000, 1)]
    public void After_a_restart_it_is_as_old_as_the_server_says(int secondsLeft, int stage)
    {
        Assert.Equal(string.Format(Stage, stage), Shown(Sow(Corn, secondsLeft)));
        Assert.Empty(ripened);
    }

    [Fact]
    public void Goods_fly_at_once_then_experience_then_what_comes_on_top()
    {
        var arrivals = new List<(double, string)>();
        var plot = Sow(Corn, 0);
        plot.RewardCropReal(Answer(new DItem { Id = Wheat, Num = 1 }));
        Assert.Equal(string.Format(Stage, 5), Shown(plot));

        // A flight is seen in many frames; the set keeps only its first sighting, which gives the
        // time of its start.
        var known = new HashSet<string>();
        var begin = Clock.Seconds;
        while (Clock.Seconds < begin + 4)
        {
            Frames();
            foreach (var flight in Flights())
            {
                if (known.Add(flight))
                    arrivals.Add((Clock.Seconds - begin, flight));
            }
        }

        Assert.Equal(["item-corn.png", "jingyanzhi-1.png", "item-wheat.png"], arrivals.Select(static arrival => arrival.Item2));
        // Measured from the answer, the goods start after 2 seconds, experience half a second
        // later and the extra item one second after that. The tenth of a second allows for the
        // length of a frame.
        foreach (var (expected, (time, _)) in new[] { 2, 2.5, 3.5 }.Zip(arrivals))
            Assert.InRange(time, expected, expected + 0.1);
        Assert.True(plot.CanSowing);
        Assert.Equal(-1, plot.GetCropID());
    }

    [Fact]
    public void A_refused_harvest_shows_the_ripe_crop_again()
    {
        var plot = Sow(Corn, 0);
        // Shows the harvest before the server has answered, and blocks a second one until the
        // answer or the refusal comes.
        plot.RewardCropFake();
        Frames();
        Assert.Equal(string.Format(Stage, 5), Shown(plot));
        Assert.False(plot.CanReward);

        plot.RewardErrorRevert();
        Frames();
        Assert.Equal(string.Format(Stage, 4), Shown(plot));
        Assert.True(plot.CanReward);
    }

    [Fact]
    public void The_second_cycle_creates_no_new_objects_and_keeps_no_pictures()
    {
        var plots = Enumerable.Range(0, 6).Select(i => Hand.AddPlot(14 + i, 24)).ToList();
        // The first cycle may create objects and fill the caches; the later ones have to live on
        // what it left.
        Cycle();
        var (objects, assets) = (SceneObject.LiveCount, Resources.InUse);
        Cycle();
        Cycle();
        Assert.Equal((objects, assets), (SceneObject.LiveCount, Resources.InUse));

        void Cycle()
        {
            foreach (var plot in plots)
                plot.CreateCrop(new DFarm { FarmerId = Corn, Time = 180_000 });
            // Four steps of a third pass the end of the growing time, so the plots are surely
            // ripe.
            for (var i = 0; i < 4; i++)
            {
                Clock.Advance(InTables(GrowTime) / 3);
                Frames(2);
            }

            Assert.All(plots, static plot => Assert.True(plot.CanReward));
            foreach (var plot in plots)
                plot.RewardCropReal(Answer());
            Wait(10);
            Assert.All(plots, static plot => Assert.Equal(-1, plot.GetCropID()));
        }
    }

    [Fact]
    public void A_hundred_farms_in_full_life_leave_nothing_behind()
    {
        AddContent("ui-zhongzhi/Head-toucaiIcon.template");
        AddContent("ui-commonoper/Head-BuildingHeadOnlyImage.template");
        var delay = 0;
        // Loading takes none to three frames in turn, so pictures arrive both before and after
        // their farm is cleared.
        Resources.Delay = () => delay++ % 4;
        ChangeFarms(8);
        var (objects, assets) = (SceneObject.LiveCount, Resources.InUse);

        ChangeFarms(100);
        Assert.Equal((objects, assets), (SceneObject.LiveCount, Resources.InUse));

        void ChangeFarms(int times)
        {
            for (var i = 0; i < times; i++)
            {
                for (var column = 0; column < 6; column++)
                {
                    // The first column has no time left, so its corn is ripe at once and can be
                    // harvested below.
                    var plot = Hand.AddPlot(14 + column, 24);
                    plot.CreateCrop(new DFarm { FarmerId = column % 2 == 0 ? Corn : Wheat, Time = column * 20_000 });
                }

                var lamp = new DecorationsBuild(ConfBuildingBasics.array.First(static conf => conf.ExtendedField3.Length > 0), true) { ObjectId = 9 };
                lamp.SetPosition(14, 30);
                lamp.OnLoad();
                lamp.LongTapBuildingSetData();
                // With five waits here and three further down, each pairing comes up once in
                // fifteen rounds, well within the hundred.
                Frames(i % 5);

                Hand.Plots[0].RewardCropReal(Answer());
                Hand.Plots[1].ShowUIBlock(new DBuildStealInfo { HumanName = "Ann" });
                Hand.Plots[2].LoadExpModel();
                Hand.Plots[3].ShowMultiUI("item-corn.png", "+2");
                Hand.Plots[4].LongTapBuilding();
                Frames(i % 3);
                Building.ClearAllBuilding();
                // ClearAllBuilding does not leave this list usable: without emptying it, Plots[0]
                // would be a removed plot in the next round.
                Hand.Plots.Clear();
                Wait(1);
            }

            // Until the last gain has flown and the last leaves have fallen.
            Wait(8);
        }
    }

    [Fact]
    public void A_picture_that_comes_too_late_is_given_back()
    {
        var plot = Hand.AddPlot(14, 24);
        Frames();
        var inUse = Resources.InUse;
        Resources.Delay = static () => 5;
        plot.CreateCrop(new DFarm { FarmerId = Corn, Time = 180_000 });
        // The second crop is sown while the picture of the first is still loading. The late corn
        // must neither cover the wheat nor stay in use.
        plot.CreateCrop(new DFarm { FarmerId = Wheat, Time = 60_000 });
        Frames(10);
        Assert.Equal("crop-wheat-1.png", Shown(plot));

        // The same for a harvested crop: it is cleared before its last picture comes, and the
        // count has to fall back to that of an empty plot.
        plot.RewardCropFake();
        plot.ClearCrop();
        Frames(10);
        Assert.Equal(inUse, Resources.InUse);
    }

    [Fact]
    public void The_harvest_still_flies_when_the_plot_is_sown_again_at_once()
    {
        var plot = Sow(Corn, 0);
        plot.RewardCropReal(Answer());
        Frames();
        // Goods normally start two seconds after the answer, yet here they are expected within a
        // few frames: sowing anew must send the waiting gain off at once and not drop it.
        plot.CreateCrop(new DFarm { FarmerId = Wheat, Time = 60_000 });
        Frames();
        Assert.Contains("item-corn.png", Flights());
        Assert.Equal("crop-wheat-1.png", Shown(plot));
    }

    [Fact]
    public void Crops_stand_on_their_plots_at_their_own_depth()
    {
        var plot = Sow(Corn, GrowTime);
        // Position keeps a fixed Z of -1, so the depth for drawing has to be read from
        // FakePosition, just in front of which the crop stands.
        Assert.Equal(-1, plot.Position.Z);
        // Pictures are 200 pixels high here, and shown at half their size.
        var expected = plot.FakePosition + new Vector3(0, 0.2f, -0.01f);
        Assert.True(Vector3.Distance(expected, CropOf(plot).Transform.Position) < 0.001f);
        Assert.NotEqual(-1, plot.FakePosition.Z);
    }

    [Fact]
    public void Hiding_a_crop_does_not_give_its_object_to_the_next_one()
    {
        var first = Sow(Corn, GrowTime);
        first.ClearCrop();
        first.CreateCrop(new DFarm { FarmerId = Corn, Time = 180_000 });
        // Lifting the plot hides its crop, but the object still belongs to it. Were it handed out
        // as free, the second plot would take it and both would show the same picture.
        first.LongTapBuilding();
        var second = Hand.AddPlot(16, 24);
        second.CreateCrop(new DFarm { FarmerId = Wheat, Time = 60_000 });
        first.OnLongTapDragEnd();
        Frames();

        Assert.Equal(["crop-corn-1.png", "crop-wheat-1.png"], new[] { Shown(first), Shown(second) });
    }

    private static SCSoilPlantMatureResult Answer(DItem? extra = null)
    {
        var answer = new SCSoilPlantMatureResult { Num = 2, Exp = 3 };
        if (extra is not null)
            answer.Item = extra;
        return answer;
    }

    /// <summary>
    /// Stretches test seconds to the table's growing time: 100 of the 300 are a third of whatever
    /// the table holds, so the tests survive a change of the data.
    /// </summary>
    private static double InTables(double seconds) => seconds * ConfBotany.Get(Corn)!.GrowTime / GrowTime;

    private Block Sow(int crop, int secondsLeft)
    {
        // Each new plot goes one column further right, so plots do not overlap. The start is noted
        // before the frame that brings the picture.
        var plot = Hand.AddPlot(14 + Hand.Plots.Count, 24);
        plot.CreateCrop(new DFarm { FarmerId = crop, Time = (long)(InTables(secondsLeft) * 1000) });
        start = Clock.Seconds;
        Frames();
        return plot;
    }

    /// <summary>
    /// Crop objects are not reached through the plot, so the nearest one by name is taken. It may
    /// belong to a neighbour if the plot shows none; with no crop at all the test stops here with
    /// an exception.
    /// </summary>
    private static SceneObject CropOf(Block plot) => SceneObject.FindAll<SpriteRenderer>()
        .Where(picture => picture.SceneObject.Name == "CropSceneObject")
        .MinBy(picture => Vector3.Distance(picture.Transform.Position, plot.FakePosition))!.SceneObject;

    private static string Shown(Block plot) => CropOf(plot).Get<SpriteRenderer>()!.Sprite!.Name;

    /// <summary>
    /// Gives one entry per flying object, so the same picture can be listed twice.
    /// </summary>
    private static List<string> Flights() => [.. SceneObject.FindAll<LazyLoadImage>()
        .Where(static image => image.SceneObject.Name == "ExpAdd")
        .Select(static image => image.SpriteName)];
}
