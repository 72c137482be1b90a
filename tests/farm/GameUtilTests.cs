/*
 * Checks the rules in GameUtil for prices, item values, seeds, depot space and moving the view.
 * GameUtil asks the rest of the game through static functions in Events, so the tests set those to
 * fixed answers, call GameUtil and release them afterwards. The crop count changed by
 * PlantingCropSn and RewardCropSn also lives outside the test instance.
 */
using System.Numerics;
using BrixGame;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class GameUtilTests : BuildingFixture
{
    [Theory]
    [InlineData(0, 1)]
    [InlineData(59, 1)]
    [InlineData(3600, 7)]
    [InlineData(86400, 38)]
    public void Waiting_less_costs_more_the_longer_the_wait(float seconds, int diamonds)
    {
        Assert.Equal(diamonds, GameUtil.GetAddSpeedspend(seconds, 0, out var cheaper));
        // The time handed out is one at which the price is a diamond lower: 3600 seconds cost 7,
        // and the cheaper time 6. A price below 3 does not drop, so 59 seconds still give 1.
        Assert.Equal(diamonds < 3 ? diamonds : diamonds - 1, GameUtil.GetAddSpeedspend(cheaper, 0));
    }

    [Fact]
    public void An_item_is_worth_what_it_brings_and_how_long_it_takes()
    {
        Assert.Equal(0, GameUtil.GetItemValue(null));
        Assert.True(GameUtil.GetItemValue(ConfItem.Get(101)) >= 1);
        foreach (var item in ConfItem.array)
            Assert.InRange(GameUtil.GetItemValue(item), 0, 500);
    }

    [Fact]
    public void Whoever_gives_the_last_seeds_away_is_asked()
    {
        var wheat = new ItemEx { confItem = ConfItem.Get(101), Count = 4, NeedCount = 4 };
        // With a crop of wheat in the ground, giving away all four is no risk, and nobody is
        // asked.
        GameUtil.PlantingCropSn(101);
        Assert.False(GameUtil.CheckItemRemainingCount([wheat], static () => { }));
        GameUtil.RewardCropSn(101);
        // This is one harvest more than was planted; the question must still come.
        GameUtil.RewardCropSn(101);
        Assert.True(GameUtil.CheckItemRemainingCount([wheat], static () => { }));
        // Five owned and four needed leave one seed, so there is no question.
        wheat.Count = 5;
        Assert.False(GameUtil.CheckItemRemainingCount([wheat], static () => { }));
    }

    [Fact]
    public void One_place_in_a_depot_stays_free()
    {
        Events.Depot.GetMaxCapacityFromGranary = new Func<int>(static () => 50);
        Events.Depot.GetCurrentCapacityFromGranary = new Func<int>(static () => 39);
        // 39 and 10 make 49 of 50, which fits; 11 would fill the last place.
        Assert.True(GameUtil.CheckDepotCanAddItem(1, 10));
        Assert.False(GameUtil.CheckDepotCanAddItem(1, 11));
        Events.Depot.GetMaxCapacityFromGranary.Dispose();
        Events.Depot.GetCurrentCapacityFromGranary.Dispose();
    }

    [Fact]
    public void The_view_moves_until_a_building_can_be_seen()
    {
        Events.Scene.FromScreenPos2WorldPos = new Func<Vector2, Vector3>(screen => Map.ScreenToWorld(new Vector3(screen, 10)));
        var granary = Place(Granary, 18, 60);
        // False means that the building is not in view yet; the same call sets the camera moving,
        // and the frames below let it arrive.
        Assert.False(GameUtil.MoveBuildToSceneCenter(granary, 50, 600, 400));
        Frames(35);
        Assert.True(GameUtil.MoveBuildToSceneCenter(granary, 51, 601, 399));
        // The camera may move across the map but must keep its depth.
        Assert.Equal(-20, Map.Transform.Position.Z);
        Events.Scene.FromScreenPos2WorldPos.Dispose();
    }
}
