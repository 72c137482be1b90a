/*
 * Checks where rewards fly on the screen and which counter hears of them on landing. The
 * constructor replaces the counter and page events of the main UI with delegates that append to
 * counted, so its entries keep the order of the calls. A test starts a flight through Building,
 * reads its goal with Target while the tween exists, and lets Wait finish the flight before it
 * looks at counted again.
 */
using System.Numerics;
using BrixGame;
using msg;
using Stage;
using Events = BrixGame.Events;

namespace Tests.FarmWorld;

[Collection("stage")]
public sealed class RewardFlightTests : FieldFixture
{
    private readonly List<string> counted = [];

    public RewardFlightTests()
    {
        AddContent("ui-commonoper/Head-FromUIGetThing.template");
        Events.MainUILogic.AddExpBYUItween = new Action<int>(count => counted.Add($"experience {count}"));
        Events.MainUILogic.AddCoinBYUItween = new Action<int>(count => counted.Add($"coins {count}"));
        Events.MainUILogic.AddDiamondBYUItween = new Action<int>(count => counted.Add($"diamonds {count}"));
        Events.MainUILogic.GranaryRewardItem = new Action<int>(count => counted.Add($"granary {count}"));
        Events.MainUILogic.GoodsRewardItem = new Action<int>(count => counted.Add($"goods {count}"));
        Events.MainUILogic.ShowGranaryPage = new Action(() => counted.Add("open granary"));
        Events.MainUILogic.ShowGoodsPage = new Action(() => counted.Add("open goods"));
    }

    public override void Dispose()
    {
        base.Dispose();
        Events.MainUILogic.AddExpBYUItween.Dispose();
        Events.MainUILogic.AddCoinBYUItween.Dispose();
        Events.MainUILogic.AddDiamondBYUItween.Dispose();
        Events.MainUILogic.GranaryRewardItem.Dispose();
        Events.MainUILogic.GoodsRewardItem.Dispose();
        Events.MainUILogic.ShowGranaryPage.Dispose();
        Events.MainUILogic.ShowGoodsPage.Dispose();
    }

    // The places count from the right and upper edges where they are negative.
    [Theory]
    [InlineData(3, 100, -100, "experience 4")]
    [InlineData(1, -100, -60, "coins 4")]
    [InlineData(2, -100, -120, "diamonds 4")]
    [InlineData(Wheat, -50, -290, "open granary", "granary 4")]
    [InlineData(401, -50, -450, "open goods", "goods 4")]
    public void Rewards_of_the_farm_fly_to_where_they_are_counted(int item, float x, float y, params string[] expected)
    {
        Building.SceneItemFlyToUI(item, 4, Map.Transform.Position, 0, false);
        Assert.Equal(new Vector2(x, y), Target());
        // Everything but the last entry must be there at the start: a crop opens the granary at
        // once, while "granary 4" follows on landing. For coins this part is empty.
        Assert.Equal(expected[..^1], counted);
        Wait(2);
        Assert.Equal(expected, counted);
    }

    [Fact]
    public void Rewards_of_a_screen_may_leave_the_counter_alone()
    {
        // The coins still fly to their usual counter, but with PlayEndInvokeAct off the landing
        // reports nothing.
        Building.UIItemFlyToUI(new Vector3(300, 300, 0), new ItemFlyConfig { ItemSn = GameConst.CoinItemSn, Count = 9, PlayEndInvokeAct = false });
        Assert.Equal(new Vector2(-100, -60), Target());
        // This goal needs no item. Both numbers stay positive, so they count from the lower left
        // corner.
        Building.UIItemFlyToUI(new Vector3(300, 300, 0), new ItemFlyConfig { IsFlyToLeftBot = true, Count = 1 });
        Assert.Equal(new Vector2(100, 100), Target());
        Wait(2);
        Assert.Empty(counted);
    }

    [Fact]
    public void Nothing_flies_for_nothing()
    {
        // A missing item and an unknown item number are both passed over quietly, without a tween
        // being made.
        Building.SceneItemFlyToUI(null, default, 0, false);
        Building.SceneItemFlyToUI(987_654, 1, default, 0, false);
        Assert.Empty(SceneObject.FindAll<TweenPath>());
    }

    [Fact]
    public void Widgets_that_have_arrived_fly_again()
    {
        for (var i = 0; i < 3; i++)
            Building.SceneItemFlyToUI(new DItem { Id = Wheat, Num = 1 }, default, i * 0.1f, false);
        Wait(2);
        var objects = SceneObject.LiveCount;
        // Three widgets landed before and three are needed now, so a single one that was not
        // reused would raise the number of live objects.
        for (var i = 0; i < 3; i++)
            Building.SceneItemFlyToUI(new DItem { Id = Wheat, Num = 1 }, default, 0, true);
        Wait(2);
        Assert.Equal(objects, SceneObject.LiveCount);
    }

    private static Vector2 Target()
    {
        // The last point of the last tween found is its goal. A coordinate beyond the middle is
        // turned into the distance from the far edge, so on a screen 1000 wide 900 becomes -100,
        // and the expected places hold for other sizes too.
        var end = SceneObject.FindAll<TweenPath>()[^1].movePath[^1];
        return new Vector2(
            end.X > UiKitUtils.ScreenWidth / 2 ? end.X - UiKitUtils.ScreenWidth : end.X,
            end.Y > UiKitUtils.ScreenHeight / 2 ? end.Y - UiKitUtils.ScreenHeight : end.Y);
    }
}
