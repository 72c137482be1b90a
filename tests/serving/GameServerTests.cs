using BrixGame.Net;
using msg;
using Peers.Game;
using Peers.Game.Rules;

namespace Tests.Serving;

public sealed class GameServerTests : IDisposable
{
    private const int Coin = 1, Experience = 3, Wheat = 101, Dock = 1006, Plot = 1101, Flowerbed = 3001, WoodFence = 3101;

    private readonly string data = PeerProcess.NewData();

    public void Dispose() => Directory.Delete(data, recursive: true);

    [Fact]
    public void A_player_sows_harvests_and_builds_and_reads_what_became_of_it()
    {
        using PeerProcess server = PeerProcess.Start(data, speed: 600);
        using Farmer farmer = Arrive(server, "ana");
        DBuildingInfo plot = farmer.Farm.BuildingsList!.First(building => building.Sn == Plot && building.Farm!.FarmerId == 0);
        int wheat = Stock(farmer, Wheat);

        SCSoilPlantResult sown = farmer.Ask<SCSoilPlantResult>(new CSSoilPlant { SoilId = plot.Id, FarmerId = Wheat, TimeSec = 0 });
        Assert.True(sown.Result);
        Assert.Equal(Wheat, sown.Info!.Farm!.FarmerId);
        Assert.InRange(sown.Info!.Farm!.Time, 1, 60_000);
        Assert.Equal(wheat - 1, farmer.Await<SCDepotItemChange>().ModList!.Single(item => item.Id == Wheat).Num);

        Thread.Sleep(200);
        SCSoilPlantMatureResult harvest = farmer.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = plot.Id, Type = 1 });
        Assert.True(harvest.Result);
        Assert.InRange(harvest.Num, 2, 3);
        Assert.Equal(0, harvest.Info!.Farm!.FarmerId);
        Assert.Equal(1, farmer.Await<SCHumanInfoChange>().HumanInfo!.Exp);

        SCBuildingCreate built = Build(farmer, Flowerbed);
        Assert.Equal(80, farmer.Await<SCHumanInfoChange>().HumanInfo!.Coin);
        Assert.True(farmer.Ask<SCBuildingRecycle>(new CSBuildingRecycle { Id = built.Info!.Id }).Result);
        farmer.Look();
        Assert.Equal([Flowerbed], farmer.Farm.RecyclesList);
    }

    [Fact]
    public void Customers_pay_for_what_they_ordered_and_stay_away_for_a_while_when_turned_down()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer farmer = Arrive(server, "finn");
        List<DOrderInfo> orders = farmer.Farm.BuildingsList!.Single(building => building.HasOrder).Order!.InfoList!;
        DOrderInfo order = orders.First(order => order.ItemList!.All(item => Stock(farmer, item.Id) >= item.Num));
        int coins = farmer.Farm.HumanInfo!.Coin;

        Assert.True(farmer.Ask<SCOrderDispatchResult>(new CSOrderDispatch { OrderId = order.OrderId }).Result);
        Assert.Equal(coins + order.Money, farmer.Await<SCHumanInfoChange>().HumanInfo!.Coin);

        DOrderInfo next = farmer.Ask<SCOrderDelResult>(new CSOrderDel { OrderId = order.OrderId }).Info!;
        Assert.Equal(EOrderState.DEl, next.State);
        Assert.InRange(next.SurTime, 1, next.AllTime);
    }

    [Fact]
    public void Players_buy_what_others_advertise()
    {
        using PeerProcess server = PeerProcess.Start(data, developers: true);
        using Farmer seller = Arrive(server, "jo");
        using Farmer buyer = Arrive(server, "kim");
        seller.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Experience, Num = 200 });
        int wheat = Stock(buyer, Wheat), coins = buyer.Farm.HumanInfo!.Coin;

        Assert.True(seller.Ask<SCShopGoodsOn>(new CSShopGoodsOn { CellIdx = 1, ItemSn = Wheat, ItemNum = 5, SellPrice = 10, IsAds = true }).Info!.IsAds);
        Assert.InRange(seller.Ask<SCShopGoodsInfo>(new CSShopGoodsInfo()).AdsCdTime, 290, 300);

        DShopAds advert = buyer.Ask<SCShopAdsInfo>(new CSShopAdsInfo()).InfosList!.Single(advert => advert.SellerId == seller.HumanId);
        seller.Start(new CSPing());
        Assert.True(buyer.Ask<SCShopPurchaseResult>(new CSShopPurchase { HumanId = advert.SellerId, CellIdx = 1 }).Result);
        Assert.False(buyer.Ask<SCShopPurchaseResult>(new CSShopPurchase { HumanId = advert.SellerId, CellIdx = 1 }).Result);
        buyer.Look();
        Assert.Equal((wheat + 5, coins - 10), (Stock(buyer, Wheat), buyer.Farm.HumanInfo!.Coin));

        Assert.Equal(buyer.Farm.HumanInfo!.Name, seller.Await<SCShopGoodsSold>().Info!.BuyerName);
        Assert.True(seller.Ask<SCShopGetRewardResult>(new CSShopGetReward { CellIdx = 1 }).Result);
        Assert.True(seller.Await<SCHumanInfoChange>().HumanInfo!.HasCoin);
    }

    [Fact]
    public void Neighbours_are_visited_helped_and_befriended()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer farmer = Arrive(server, "mo");
        List<DFriendInfo> strangers = farmer.Ask<SCFriendRecommandList>(new CSFriendRecommend()).RecomlistList!;
        DFriendInfo neighbour = strangers.First(stranger => stranger.IsHelp);

        SCVisitHuman farm = farmer.Ask<SCVisitHuman>(new CSVisitHuman { OtherId = neighbour.HumanId, Vtype = EVisitType.VisitFriend });
        Assert.Equal(neighbour.HumanName, farm.HumanInfo!.Name);
        Assert.NotEmpty(farmer.Await<SCVisitShop>().InfosList!);
        Assert.True(farmer.Await<SCVisitHelp>().NeedHelp);

        long tree = farm.BuildingsList!.First(building => building.HasTree && building.Tree!.State == (int)TreeCare.Asked).Id;
        Assert.True(farmer.Ask<SCTreeHelpResult>(new CSTreeHelp { SoilId = tree, BeHelpId = neighbour.HumanId }).Result);
        Assert.False(farmer.Ask<SCTreeHelpResult>(new CSTreeHelp { SoilId = tree, BeHelpId = neighbour.HumanId }).Result);

        Assert.True(farmer.Ask<SCFriendRequest>(new CSFriendRequest { BeReqId = neighbour.HumanId }).IsSuccess);
        Assert.Equal(neighbour.HumanId, farmer.Await<SCSyncFriendInfo>().InfoList!.Single().HumanId);
        farmer.Look();
        Assert.Equal(neighbour.HumanId, farmer.Await<SCFriendList>().FriendlistList!.Single().HumanId);
    }

    [Fact]
    public void Friends_are_made_when_both_want_it()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer ned = Arrive(server, "ned");
        using Farmer ola = Arrive(server, "ola");

        ola.Start(new CSPing());
        Assert.True(ned.Ask<SCFriendRequest>(new CSFriendRequest { BeReqId = ola.HumanId }).IsSuccess);
        Assert.Equal(ERelationType.FRIENDREQUEST, ola.Await<SCSyncFriendInfo>().Type);
        Assert.False(ned.Ask<SCFriendRequest>(new CSFriendRequest { BeReqId = ola.HumanId }).IsSuccess);

        ned.Start(new CSPing());
        ola.Ask<SCSyncFriendInfo>(new CSFriendAccept { ReqId = ned.HumanId });
        Assert.Equal((ERelationType.FRIEND, ola.HumanId), (ned.Await<SCSyncFriendInfo>().Type, ned.Last<SCSyncFriendInfo>().InfoList!.Single().HumanId));

        ola.Start(new CSPing());
        ned.Ask<SCMailChatInfo>(new CSMailChatSend { HumanId = ola.HumanId, Content = " <b>Hi!" });
        Assert.Equal((ned.HumanId, "‹b›Hi!", true), (ola.Await<SCMailChatInfo>().Info!.TargetId, ola.Last<SCMailChatInfo>().Info!.Content, ola.Last<SCMailChatInfo>().Info!.IsSendMe));
        Assert.True(ned.Ask<SCFriendRemove>(new CSFriendRemove { HumanId = ola.HumanId }).IsSuccess);
        Assert.False(ola.Ask<SCFriendRemove>(new CSFriendRemove { HumanId = ned.HumanId }).IsSuccess);
    }

    [Fact]
    public void A_full_ship_brings_coins_and_comes_back()
    {
        using PeerProcess server = PeerProcess.Start(data, speed: 1000, developers: true);
        using Farmer farmer = Arrive(server, "pia");
        farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Experience, Num = 800 });
        farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Coin, Num = 2000 });
        farmer.Start(new CSBuildingRepair { Id = farmer.Farm.BuildingsList!.Single(building => building.Sn == Dock).Id });
        Assert.Equal(EShipStageState.YES, farmer.Await<SCShipGuardInfoQuery>().State);

        SCShipInfoQuery ship = farmer.Ask<SCShipInfoQuery>(new CSShipInfoQuery { HumanID = farmer.HumanId });
        Assert.False(farmer.Ask<SCShipGo>(new CSShipGo { Type = 1 }).Result);
        Assert.True(farmer.Ask<SCShipRequestHelp>(new CSShipRequestHelp { BoxId = 1 }).Result);
        Assert.Equal(EShipBoxState.HELP_FINISH, farmer.Await<SCShipBoxUpdate>().Box!.State);
        foreach (DShipBox box in ship.BoxInfosList!.Skip(1))
        {
            farmer.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = box.Item!.Id, Num = box.Item.Num });
            Assert.True(farmer.Ask<SCShipFinishItem>(new CSShipFinishItem { HumanId = farmer.HumanId, BoxId = box.BoxId }).Result);
        }

        Assert.InRange(farmer.Ask<SCShipGo>(new CSShipGo { Type = 1 }).RewardList!.Single(reward => reward.Id == Coin).Num, 1, 1000);
        Assert.Equal(EShipStageState.GOING, farmer.Await<SCShipGuardInfoQuery>().State);
        farmer.Start(new CSPing());
        Assert.NotEqual(EShipStageState.GOING, farmer.Await<SCShipGuardInfoQuery>().State);
    }

    [Fact]
    public void The_flying_pig_finds_ships_and_a_guard_wards_it_off()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer raider = Arrive(server, "quin");
        using Farmer guard = Arrive(server, "rosa");
        SCShipSteal raid = raider.Ask<SCShipSteal>(new CSShipSteal { HumanID = -1 });
        Assert.Equal((5, 3), (raid.Num, raid.InfoList!.Count));
        (long open, long guarded) = (raid.InfoList[0].HumanID, raid.InfoList[1].HumanID);

        guard.Ask<SCVisitHuman>(new CSVisitHuman { OtherId = guarded });
        Assert.Equal(DShipGuardState.CAN_GUARD, guard.Await<SCShipGuardInfoQuery>().HumanInfoList![1].State);
        Assert.True(guard.Ask<SCShipGuard>(new CSShipGuard { BeGuardID = guarded, GuardIdx = 2 }).Result);
        Assert.False(guard.Ask<SCShipGuard>(new CSShipGuard { BeGuardID = guarded, GuardIdx = 3 }).Result);

        Assert.True(raider.Ask<SCShipAttachCheckGuard>(new CSShipAttachCheckGuard { Humanid = guarded }).IsGuard);
        Assert.Equal((false, true), (raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = guarded, Type = 3 }).Result, raider.Last<SCShipAttack>().IsGuard));
        Assert.True(raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = open, Type = 3 }).Cion > 0);
        Assert.False(raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = open, Type = 3 }).Result);
        Assert.Equal(3, raider.Ask<SCShipSteal>(new CSShipSteal { HumanID = -1 }).Num);
    }

    [Fact]
    public void The_dragon_takes_a_little_of_what_is_ripe_and_the_owner_reads_who_it_was()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer thief = Arrive(server, "sam");
        using Farmer owner = Arrive(server, "tess");
        Assert.Equal((5, 3), (thief.Ask<SCBuildStealMatch>(new CSBuildStealMatch { HumanID = owner.HumanId, BuildType = 1 }).Num, thief.Last<SCBuildStealMatch>().InfoList!.Count));
        Assert.Equal(owner.HumanId, thief.Last<SCBuildStealMatch>().InfoList![0].HumanID);

        owner.Start(new CSPing());
        bool succeeds = thief.Ask<SCBuildSteal>(new CSBuildSteal { HumanID = owner.HumanId, BuildType = 1, BuildId = 0 }).Result;
        DBuildStealInfo theft = owner.Await<SCSendBuildStealInfo>().InfoList!.Single();
        Assert.Equal((thief.HumanId, succeeds), (theft.HumanID, theft.Result));

        Assert.True(owner.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = theft.Buildid, Type = 2 }).Result);
        Assert.False(owner.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = theft.Buildid, Type = 2 }).Result);
        Assert.True(owner.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = theft.Buildid, Type = 1 }).Result);
        Assert.Equal(thief.HumanId, owner.Ask<SCBuildStealListQuery>(new CSBuildStealListQuery { ListType = 1, BuildType = 1 }).InfoList!.Single().HumanID);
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
        Assert.False(farmer.Ask<SCMailPickupItem>(new CSMailPickupItem { Id = welcome.Id }).Result);
        Assert.Equal([welcome.Id], farmer.Ask<SCMailRemove>(new CSMailRemove { MailIdList = [welcome.Id] }).MailIdsList);

        for (int i = 0; i < 5; i++)
            Build(farmer, WoodFence);
        DAchievement reached = farmer.Await<SCAchievementUpdate>().AchievementList!.Single();
        Assert.Equal(EAchievementState.UNRECEIVED, reached.State);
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
        for (int i = 0; farmer.Hints.Count == 0 && i < 500; i++, Thread.Sleep(2))
            farmer.Update();
        Assert.Equal(1105, BitConverter.ToUInt16(farmer.Hints.Single(), 2));

        Assert.NotEqual(0, farmer.Ask<SCBuildingCreate>(new CSBuildingCreate { Sn = Flowerbed, Pos = new DVector2 { X = 999, Y = 1 } }).Result);

        using Farmer neighbour = Arrive(server, "bea");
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
        Assert.Equal(allowed ? wheat + 5 : wheat, Stock(farmer, Wheat));
    }

    [Fact]
    public void Nobody_comes_in_with_a_false_token()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using var farmer = new Farmer(server.GamePort);
        string token = PeerProcess.TokenFor("cleo", data);

        Assert.NotEqual(0, farmer.Ask<SCLoginResult>(new CSLogin { Account = "dan", Token = token }).ResultCode);
        Assert.NotEqual(0, farmer.Ask<SCLoginResult>(new CSLogin { Account = "cleo", Token = token[..^2] + "AA" }).ResultCode);
        Assert.NotEqual(0, farmer.Ask<SCLoginResult>(new CSLogin { Account = "cleo", Token = "" }).ResultCode);
        farmer.LogIn("cleo", token);

        using Farmer elsewhere = Arrive(server, "cleo");
        farmer.Await<SCHumanKick>();
        Assert.Equal(farmer.HumanId, elsewhere.HumanId);
    }

    [Fact]
    public void Nothing_that_was_acknowledged_is_lost_when_the_server_is_killed()
    {
        var names = new Dictionary<string, string>();
        for (int round = 0; round < 3; round++)
        {
            using PeerProcess server = PeerProcess.Start(data);
            Farmer[] farmers = [.. Enumerable.Range(0, 5).Select(i => Arrive(server, $"player{i}"))];
            for (int i = 0; i < farmers.Length; i++)
                Assert.Equal(names.GetValueOrDefault($"player{i}", farmers[i].Farm.HumanInfo!.Name), farmers[i].Farm.HumanInfo!.Name);

            // The last wish of every player is still underway when the server dies.
            for (int wish = 0; wish < 6; wish++)
            {
                for (int i = 0; i < farmers.Length; i++)
                {
                    string name = $"r{round}w{wish}p{i}";
                    Assert.True(farmers[i].Ask<SCModHumanName>(new CSModHumanName { Name = name }).Result);
                    names[$"player{i}"] = name;
                }
            }
            server.Kill();
            foreach (Farmer farmer in farmers)
                farmer.Dispose();
        }
    }

    [Fact]
    public void The_servers_end_when_they_are_asked_to()
    {
        using PeerProcess server = PeerProcess.Start(data);
        Assert.Equal(0, server.Terminate());
    }

    [Fact]
    public void Two_hundred_players_on_a_bad_network_all_get_their_own_answers()
    {
        using PeerProcess server = PeerProcess.Start(data, speed: 6000);
        using var crowd = new Crowd(players: 200, server.GamePort, new Troubles { LossPercent = 5 }, data);

        crowd.Play(days: 1);
        long before = server.WorkingSet;
        crowd.Play(days: 3);

        Assert.InRange(server.WorkingSet, 0, before + 50_000_000);
    }

    [Theory]
    [InlineData("garbage")]
    [InlineData("oversized frames")]
    [InlineData("a flood of requests")]
    [InlineData("many conversations")]
    public void A_hostile_client_hurts_only_itself(string attack)
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer neighbour = Arrive(server, "eve");
        using Farmer attacker = Arrive(server, "mallory");
        var dice = new Random(4);
        var junk = new byte[60_000];

        for (int i = 0; i < 40; i++)
        {
            for (int j = 0; j < 100 && !attacker.Session.IsClosed; j++)
                Attack();
            attacker.Update();
            neighbour.Update();
        }

        Assert.True(neighbour.Ask<SCModHumanName>(new CSModHumanName { Name = "Eve" }).Result);

        void Attack()
        {
            switch (attack)
            {
                case "garbage":
                    dice.NextBytes(junk);
                    attacker.Session.Arq.Send(junk, 0, dice.Next(1, 100));
                    break;
                case "oversized frames":
                    junk.AsSpan(0, 4).Fill(0xFF);
                    attacker.Session.Arq.Send(junk);
                    break;
                case "a flood of requests":
                    attacker.Tell(new CSInitData());
                    break;
                default:
                    attacker.Session.SessionManager.CreateSession(attacker.Socket, attacker.Session.RemoteEndpoint).Arq.Send([0, 0, 131, 0]);
                    break;
            }
        }
    }

    private Farmer Arrive(PeerProcess server, string account)
    {
        var farmer = new Farmer(server.GamePort);
        farmer.LogIn(account, PeerProcess.TokenFor(account, data));
        return farmer;
    }

    /// <summary>Builds something where there is room for it.</summary>
    private static SCBuildingCreate Build(Farmer farmer, int sn)
    {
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

    private static int Stock(Farmer farmer, int item) =>
        farmer.Farm.BuildingsList!.Where(building => building.HasDepot).SelectMany(building => building.Depot!.ItemList ?? []).Where(held => held.Id == item).Sum(held => held.Num);
}
