/*
 * Plays through one farmer's actions against a server process of its own for each test: sowing,
 * orders, the ship, letters, achievements, refusals and developer commands. Each test starts the
 * server on a data folder, lets a Farmer arrive under a new name, and sends requests whose answers
 * Ask returns. Changes that the server reports beside the answer are fetched with Await, and Look
 * comes before a test reads the farm again. Tests that need time to pass raise the speed, and
 * those that need goods or experience start the server with developers allowed.
 */
using msg;
using Peers.Game.Rules;

namespace Tests.Serving;

/// <summary>What one player does on the own farm, as the server keeps it.</summary>
public sealed class GameServerTests : ServedTest
{
    private const int Coin = 1, Experience = 3, Dock = 1006, Flowerbed = 3001, WoodFence = 3101;

    [Fact]
    public void A_player_sows_harvests_and_builds_and_reads_what_became_of_it()
    {
        using PeerProcess server = PeerProcess.Start(data, speed: 100);
        using Farmer farmer = Arrive(server, "ana");
        // FarmerId 0 marks a plot on which nothing grows; the harvest below has to bring it back
        // to 0.
        DBuildingInfo plot = farmer.Farm.BuildingsList!.First(building => building.Sn == Plot && building.Farm!.FarmerId == 0);
        int wheat = Stock(farmer, Wheat);

        SCSoilPlantResult sown = farmer.Ask<SCSoilPlantResult>(new CSSoilPlant { SoilId = plot.Id, FarmerId = Wheat, TimeSec = 0 });
        Assert.True(sown.Result);
        Assert.Equal(Wheat, sown.Info!.Farm!.FarmerId);
        Assert.InRange(sown.Info!.Farm!.Time, 1, 60_000);
        // One wheat is used up as seed, and the new stock comes in a message of its own after the
        // answer.
        Assert.Equal(wheat - 1, farmer.Await<SCDepotItemChange>().ModList!.Single(item => item.Id == Wheat).Num);

        SCSoilPlantMatureResult harvest;
        // Asks again until the crop is ripe, as an early harvest is refused. The speed of 100
        // keeps this short; the loop itself has no limit.
        do
            harvest = farmer.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = plot.Id, Type = 1 });
        while (!harvest.Result);
        Assert.InRange(harvest.Num, 2, 3);
        Assert.Equal(0, harvest.Info!.Farm!.FarmerId);
        Assert.Equal(1, farmer.Await<SCHumanInfoChange>().HumanInfo!.Exp);

        SCBuildingCreate built = Build(farmer, Flowerbed);
        Assert.Equal(80, farmer.Await<SCHumanInfoChange>().HumanInfo!.Coin);
        Assert.True(farmer.Ask<SCBuildingRecycle>(new CSBuildingRecycle { Id = built.Info!.Id }).Result);
        // The recycled flowerbed is looked for in the farm's own list, so the farm is read anew
        // first.
        farmer.Look();
        Assert.Equal([Flowerbed], farmer.Farm.RecyclesList);
    }

    [Fact]
    public void Customers_pay_for_what_they_ordered_and_stay_away_for_a_while_when_turned_down()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer farmer = Arrive(server, "finn");
        List<DOrderInfo> orders = farmer.Farm.BuildingsList!.Single(building => building.HasOrder).Order!.InfoList!;
        // Takes an order that the stock of a new farm can fill, so that no goods have to be made
        // first.
        DOrderInfo order = orders.First(order => order.ItemList!.All(item => Stock(farmer, item.Id) >= item.Num));
        int coins = farmer.Farm.HumanInfo!.Coin;

        Assert.True(farmer.Ask<SCOrderDispatchResult>(new CSOrderDispatch { OrderId = order.OrderId }).Result);
        Assert.Equal(coins + order.Money, farmer.Await<SCHumanInfoChange>().HumanInfo!.Coin);

        // The order just delivered is turned down by the same id, so that id must still be known
        // after the delivery. The answer carries a wait that has begun but does not exceed its
        // full length.
        DOrderInfo next = farmer.Ask<SCOrderDelResult>(new CSOrderDel { OrderId = order.OrderId }).Info!;
        Assert.Equal(EOrderState.DEl, next.State);
        Assert.InRange(next.SurTime, 1, next.AllTime);
    }

    [Fact]
    public void A_full_ship_brings_coins_and_comes_back()
    {
        using PeerProcess server = PeerProcess.Start(data, speed: 1000, developers: true);
        using Farmer farmer = Arrive(server, "pia");
        // The experience and the coins are given before the repair of the dock, which is started
        // without waiting for its answer; the ship is awaited instead.
        farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Experience, Num = 800 });
        farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Coin, Num = 2000 });
        farmer.Start(new CSBuildingRepair { Id = farmer.Farm.BuildingsList!.Single(building => building.Sn == Dock).Id });
        // Has is asked before Last because no such message may have come yet, and an earlier one
        // may show another state.
        farmer.Await(() => farmer.Has<SCShipGuardInfoQuery>() && farmer.Last<SCShipGuardInfoQuery>().State == EShipStageState.YES, "ship at the dock");

        SCShipInfoQuery ship = farmer.Ask<SCShipInfoQuery>(new CSShipInfoQuery { HumanID = farmer.HumanId });
        // With its boxes still unfilled the ship may not leave.
        Assert.False(farmer.Ask<SCShipGo>(new CSShipGo { Type = 1 }).Result);
        // Help fills box 1, so the loop below passes over the first box of the list and fills the
        // others from stock.
        Assert.True(farmer.Ask<SCShipRequestHelp>(new CSShipRequestHelp { BoxId = 1 }).Result);
        Assert.Equal(EShipBoxState.HELP_FINISH, farmer.Await<SCShipBoxUpdate>().Box!.State);
        foreach (DShipBox box in ship.BoxInfosList!.Skip(1))
        {
            // Gives just what the box asks for, so that filling it cannot fail for want of goods.
            farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = box.Item!.Id, Num = box.Item.Num });
            Assert.True(farmer.Ask<SCShipFinishItem>(new CSShipFinishItem { HumanId = farmer.HumanId, BoxId = box.BoxId }).Result);
        }

        Assert.InRange(farmer.Ask<SCShipGo>(new CSShipGo { Type = 1 }).RewardList!.Single(reward => reward.Id == Coin).Num, 1, 1000);
        Assert.Equal(EShipStageState.GOING, farmer.Await<SCShipGuardInfoQuery>().State);
        // It is away for two hours, and would then wait for half a day.
        farmer.Start(new CSGmCmd { Command = "speed 8000" });
        // At speed 8000 two hours pass in 0.9 seconds and half a day in 5.4, so the return comes
        // soon and leaves some seconds to see it.
        Assert.NotEqual(EShipStageState.GOING, farmer.Await<SCShipGuardInfoQuery>().State);
    }

    [Fact]
    public void Letters_and_achievements_bring_gifts_once()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer farmer = Arrive(server, "lea");
        int coins = farmer.Farm.HumanInfo!.Coin;

        DMail welcome = farmer.Await<SCMailList>().MailsList!.Single();
        Assert.True(farmer.Ask<SCMailPickupItem>(new CSMailPickupItem { Id = welcome.Id }).Result);
        Assert.Equal(coins + welcome.ItemList!.Single(gift => gift.Id == Coin).Num, farmer.Await<SCHumanInfoChange>().HumanInfo!.Coin);
        // The gift was taken above, so a second try is refused; the letter itself can still be
        // removed.
        Assert.False(farmer.Ask<SCMailPickupItem>(new CSMailPickupItem { Id = welcome.Id }).Result);
        Assert.Equal([welcome.Id], farmer.Ask<SCMailRemove>(new CSMailRemove { MailIdList = [welcome.Id] }).MailIdsList);

        // Five fences reach the first layer of one achievement, and the server reports that
        // without being asked.
        for (int i = 0; i < 5; i++)
            Build(farmer, WoodFence);
        DAchievement reached = farmer.Await<SCAchievementUpdate>().AchievementList!.Single();
        Assert.Equal(EAchievementState.UNRECEIVED, reached.State);
        // Taking the reward of layer 1 moves the achievement on to layer 2. That layer is not
        // reached yet, so the next request brings no reward list.
        Assert.Equal(1, farmer.Ask<SCAchievementGetReward>(new CSAchievementGetReward { Sn = 0 }).RewardList!.Single().Layer);
        Assert.Equal(2, farmer.Await<SCAchievementUpdate>().AchievementList!.Single().Layer);
        Assert.Null(farmer.Ask<SCAchievementGetReward>(new CSAchievementGetReward { Sn = 0 }).RewardList);
        Assert.Single(farmer.Ask<SCAchievementFinishList>(new CSAchievementFinishList { HumanID = farmer.HumanId }).AchievementList!);
    }

    [Fact]
    public void What_cannot_be_is_refused_and_the_player_reads_why()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer farmer = Arrive(server, "ben");

        Assert.False(farmer.Ask<SCModHumanName>(new CSModHumanName { Name = " <b> " }).Result);
        // The hint comes as raw bytes, and the number compared here is the unsigned 16-bit one
        // that starts at the third byte.
        Assert.Equal(1105, BitConverter.ToUInt16(farmer.AwaitHint(), 2));

        // This answer carries a number in which 0 means success, unlike the true or false of most
        // requests here; Build relies on the same rule.
        Assert.NotEqual(0, farmer.Ask<SCBuildingCreate>(new CSBuildingCreate { Sn = Flowerbed, Pos = new DVector2 { X = 999, Y = 1 } }).Result);

        using Farmer neighbour = Arrive(server, "bea");
        // Uses an id that exists but belongs to another player's farm, so the refusal is about the
        // owner and not about an unknown plot.
        long plot = neighbour.Farm.BuildingsList!.First(building => building.Sn == Plot).Id;
        Assert.False(farmer.Ask<SCSoilPlantResult>(new CSSoilPlant { SoilId = plot, FarmerId = Wheat, TimeSec = 0 }).Result);
        Assert.False(farmer.Ask<SCBuildingRecycle>(new CSBuildingRecycle { Id = plot }).Result);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Developer_commands_work_only_where_they_are_allowed(bool allowed)
    {
        using PeerProcess server = PeerProcess.Start(data, developers: allowed);
        using Farmer farmer = Arrive(server, "gil");
        int wheat = Stock(farmer, Wheat);

        Assert.Equal(allowed, farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Wheat, Num = 5 }).Result);
        farmer.Look();
        // The stock is compared after a new look at the farm, so a refused command must also have
        // changed nothing on the server.
        Assert.Equal(allowed ? wheat + 5 : wheat, Stock(farmer, Wheat));
    }

    /// <summary>Builds something where there is room for it.</summary>
    private static SCBuildingCreate Build(Farmer farmer, int sn)
    {
        // Tries up to 90 places, x from 12 to 20 and y from 28 to 37, and lets the server judge
        // each. A second call starts at the same corner again and moves past what is already
        // built.
        for (int x = 12; x < 21; x++)
        {
            for (int y = 28; y < 38; y++)
            {
                if (farmer.Ask<SCBuildingCreate>(new CSBuildingCreate { Sn = sn, Pos = new DVector2 { X = x, Y = y } }).Result == 0)
                    return farmer.Last<SCBuildingCreate>();
            }
        }
        throw new InvalidOperationException("The new farm has no room");
    }
}
