/*
 * Lets two players, or a player and the neighbours that the server offers, trade, visit, help,
 * befriend and raid each other on one server. One player's Ask causes the change, and the other
 * learns of it through Await. Before such a step the other player often starts a ping, so that the
 * Await after it looks for news of that step. Raids are closed to beginners, so those tests allow
 * developer commands and give experience first.
 */
using msg;
using Peers.Game.Rules;

namespace Tests.Serving;

/// <summary>What players do with and to each other.</summary>
public sealed class NeighbourTests : ServedTest
{
    private const int Experience = 3;

    [Fact]
    public void Players_buy_what_others_advertise()
    {
        using PeerProcess server = PeerProcess.Start(data, developers: true);
        using Farmer seller = Arrive(server, "jo");
        using Farmer buyer = Arrive(server, "kim");
        seller.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Experience, Num = 200 });
        int wheat = Stock(buyer, Wheat), coins = buyer.Farm.HumanInfo!.Coin;

        Assert.True(seller.Ask<SCShopGoodsOn>(new CSShopGoodsOn { CellIdx = 1, ItemSn = Wheat, ItemNum = 5, SellPrice = 10, IsAds = true }).Info!.IsAds);
        // The wait for the next advertisement begins at 300, and the range leaves ten for the time
        // that has passed since.
        Assert.InRange(seller.Ask<SCShopGoodsInfo>(new CSShopGoodsInfo()).AdsCdTime, 290, 300);

        DShopAds advert = buyer.Ask<SCShopAdsInfo>(new CSShopAdsInfo()).InfosList!.Single(advert => advert.SellerId == seller.HumanId);
        // Started before the purchase, so that the seller's Await below is about the sale.
        seller.Start(new CSPing());
        Assert.True(buyer.Ask<SCShopPurchaseResult>(new CSShopPurchase { HumanId = advert.SellerId, CellIdx = 1 }).Result);
        // The cell is sold after the first purchase, so nobody can pay for it twice.
        Assert.False(buyer.Ask<SCShopPurchaseResult>(new CSShopPurchase { HumanId = advert.SellerId, CellIdx = 1 }).Result);
        buyer.Look();
        // The price holds for the whole lot: five wheat cost 10 coins, not 50.
        Assert.Equal((wheat + 5, coins - 10), (Stock(buyer, Wheat), buyer.Farm.HumanInfo!.Coin));

        Assert.Equal(buyer.Farm.HumanInfo!.Name, seller.Await<SCShopGoodsSold>().Info!.BuyerName);
        // The sale does not pay the seller at once; the coins come when the reward for the cell is
        // fetched.
        Assert.True(seller.Ask<SCShopGetRewardResult>(new CSShopGetReward { CellIdx = 1 }).Result);
        Assert.True(seller.Await<SCHumanInfoChange>().HumanInfo!.HasCoin);
    }

    [Fact]
    public void Neighbours_are_visited_helped_and_befriended()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer farmer = Arrive(server, "mo");
        List<DFriendInfo> strangers = farmer.Ask<SCFriendRecommandList>(new CSFriendRecommend()).RecomlistList!;
        // Takes a neighbour who wants help, so that a tree in the state Asked can be found on the
        // farm below.
        DFriendInfo neighbour = strangers.First(stranger => stranger.IsHelp);

        SCVisitHuman farm = farmer.Ask<SCVisitHuman>(new CSVisitHuman { OtherId = neighbour.HumanId, Vtype = EVisitType.VisitFriend });
        Assert.Equal(neighbour.HumanName, farm.HumanInfo!.Name);
        Assert.NotEmpty(farmer.Await<SCVisitShop>().InfosList!);
        Assert.True(farmer.Await<SCVisitHelp>().NeedHelp);

        long tree = farm.BuildingsList!.First(building => building.HasTree && building.Tree!.State == (int)TreeCare.Asked).Id;
        Assert.True(farmer.Ask<SCTreeHelpResult>(new CSTreeHelp { SoilId = tree, BeHelpId = neighbour.HumanId }).Result);
        // The tree has been helped already, so it no longer accepts help.
        Assert.False(farmer.Ask<SCTreeHelpResult>(new CSTreeHelp { SoilId = tree, BeHelpId = neighbour.HumanId }).Result);

        // A neighbour from the recommended list becomes a friend at once, while a request between
        // two players waits for an answer, as the next test shows.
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
        // The first request is still open, so a second one is refused.
        Assert.False(ned.Ask<SCFriendRequest>(new CSFriendRequest { BeReqId = ola.HumanId }).IsSuccess);

        ned.Start(new CSPing());
        ola.Ask<SCSyncFriendInfo>(new CSFriendAccept { ReqId = ned.HumanId });
        // The parts of a tuple are evaluated from left to right, so Await has received the message
        // before Last reads it again.
        Assert.Equal((ERelationType.FRIEND, ola.HumanId), (ned.Await<SCSyncFriendInfo>().Type, ned.Last<SCSyncFriendInfo>().InfoList!.Single().HumanId));

        ola.Start(new CSPing());
        ned.Ask<SCMailChatInfo>(new CSMailChatSend { HumanId = ola.HumanId, Content = " <b>Hi!" });
        // The space in front is dropped and the angle brackets become similar characters, so the
        // text cannot act as markup. For the receiver, TargetId names the sender.
        Assert.Equal(
            (ned.HumanId, "‹b›Hi!", true),
            (ola.Await<SCMailChatInfo>().Info!.TargetId, ola.Last<SCMailChatInfo>().Info!.Content, ola.Last<SCMailChatInfo>().Info!.IsSendMe));
        Assert.True(ned.Ask<SCFriendRemove>(new CSFriendRemove { HumanId = ola.HumanId }).IsSuccess);
        // One removal ends the friendship for both, so there is nothing left for the other to
        // remove.
        Assert.False(ola.Ask<SCFriendRemove>(new CSFriendRemove { HumanId = ned.HumanId }).IsSuccess);
    }

    [Fact]
    public void The_flying_pig_finds_ships_and_a_guard_wards_it_off()
    {
        using PeerProcess server = PeerProcess.Start(data, developers: true);
        using Farmer raider = Arrive(server, "quin");
        using Farmer guard = Arrive(server, "rosa");
        SCShipSteal raid = raider.Ask<SCShipSteal>(new CSShipSteal { HumanID = -1 });
        // Five raids are left and three ships are offered. Of the attacks below, the one that is
        // warded off and the one that succeeds cost a raid each, the refused ones none, so three
        // are left at the end.
        Assert.Equal((5, 3), (raid.Num, raid.InfoList!.Count));
        (long open, long guarded) = (raid.InfoList[0].HumanID, raid.InfoList[1].HumanID);
        Assert.False(raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = open, Type = 3 }).Result, "raids are not open to beginners");
        raider.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Experience, Num = 800 });

        guard.Ask<SCVisitHuman>(new CSVisitHuman { OtherId = guarded });
        Assert.Equal(DShipGuardState.CAN_GUARD, guard.Await<SCShipGuardInfoQuery>().HumanInfoList![1].State);
        Assert.True(guard.Ask<SCShipGuard>(new CSShipGuard { BeGuardID = guarded, GuardIdx = 2 }).Result);
        // The same player may not take a second place as guard of the same ship.
        Assert.False(guard.Ask<SCShipGuard>(new CSShipGuard { BeGuardID = guarded, GuardIdx = 3 }).Result);

        Assert.True(raider.Ask<SCShipAttachCheckGuard>(new CSShipAttachCheckGuard { Humanid = guarded }).IsGuard);
        // Result and IsGuard come from the same answer: the attack fails because of the guard and
        // not because it was not allowed.
        Assert.Equal((false, true), (raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = guarded, Type = 3 }).Result, raider.Last<SCShipAttack>().IsGuard));
        Assert.True(raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = open, Type = 3 }).Cion > 0);
        // The same ship cannot be raided again by the same player.
        Assert.False(raider.Ask<SCShipAttack>(new CSShipAttack { HumanID = open, Type = 3 }).Result);
        Assert.Equal(3, raider.Ask<SCShipSteal>(new CSShipSteal { HumanID = -1 }).Num);
    }

    [Fact]
    public void The_dragon_takes_a_little_of_what_is_ripe_and_the_owner_reads_who_it_was()
    {
        using PeerProcess server = PeerProcess.Start(data, developers: true);
        using Farmer thief = Arrive(server, "sam");
        using Farmer owner = Arrive(server, "tess");
        Assert.False(thief.Ask<SCBuildSteal>(new CSBuildSteal { HumanID = owner.HumanId, BuildType = 1, BuildId = 0 }).Result, "raids are not open to beginners");
        thief.Ask<SCGmAddItemResult>(new CSGmAddItem { Id = Experience, Num = 800 });
        Assert.Equal(
            (5, 3),
            (thief.Ask<SCBuildStealMatch>(new CSBuildStealMatch { HumanID = owner.HumanId, BuildType = 1 }).Num, thief.Last<SCBuildStealMatch>().InfoList!.Count));
        // The player named in the request comes first among the three matches.
        Assert.Equal(owner.HumanId, thief.Last<SCBuildStealMatch>().InfoList![0].HumanID);

        owner.Start(new CSPing());
        // The theft may succeed or fail, so the test only demands that thief and owner read the
        // same outcome.
        bool succeeds = thief.Ask<SCBuildSteal>(new CSBuildSteal { HumanID = owner.HumanId, BuildType = 1, BuildId = 0 }).Result;
        DBuildStealInfo theft = owner.Await<SCSendBuildStealInfo>().InfoList!.Single();
        Assert.Equal((thief.HumanId, succeeds), (theft.HumanID, theft.Result));

        // The request left BuildId at 0, so the plot is taken from the owner's notice. Type 2
        // works once for it and is then refused, and the harvest with Type 1 still succeeds after
        // that.
        Assert.True(owner.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = theft.Buildid, Type = 2 }).Result);
        Assert.False(owner.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = theft.Buildid, Type = 2 }).Result);
        Assert.True(owner.Ask<SCSoilPlantMatureResult>(new CSSoilPlantMature { SoilId = theft.Buildid, Type = 1 }).Result);
        // The theft stays in the owner's list after the plot has been dealt with and harvested.
        Assert.Equal(thief.HumanId, owner.Ask<SCBuildStealListQuery>(new CSBuildStealListQuery { ListType = 1, BuildType = 1 }).InfoList!.Single().HumanID);
    }
}
