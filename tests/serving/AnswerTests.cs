/*
 * Sends single requests from scripted players to a game server in the same process, then checks
 * both the answers and the farms behind them. The constructor loads the tables, starts the server
 * and logs anna in; further players come through Arrive. A player who waits for an answer runs
 * Round, which carries the messages and gives the server its turn. Tests prepare a state directly
 * on the server's own farm objects, with Hold, Put and Find, then ask as a client would and read
 * the same farm again.
 */
using BrixGame;
using msg;
using Peers.Game;
using Peers.Game.Neighbours;
using Peers.Game.Rules;
using Tests.Core;
using Tests.Playing;
using Tests.Tables;
using Building = Peers.Game.Rules.Building;

namespace Tests.Serving;

/// <summary>The rarer requests, to a server in this process for which the game's time stands still.</summary>
[Collection(GlobalsCollection.Name)]
public sealed class AnswerTests : ILoginCheck, IDisposable
{
    private const long Minute = 60_000;
    private const int Wheat = 101, ChickenFeed = 401, Nail = 601;
    private const int OrderBoard = 1002, Granary = 1003, ChickenPen = 1201, AppleTree = 1301, Bakery = 2002, Bench = 3002;

    /// <summary>
    /// Holds the database of this one test. The name is unique, so tests do not meet each other's
    /// farms, and Dispose deletes the whole folder.
    /// </summary>
    private readonly string data = Directory.CreateTempSubdirectory("farm-answers-").FullName;
    private readonly Line line = new(new Troubles());
    private readonly List<Farmer> farmers = [];
    private readonly GameServer server;
    private readonly Farmer anna;

    public AnswerTests()
    {
        // The tables come first, because GameData.Map and the rules of the server read them.
        GameData.Load();
        var store = new FarmStore(Path.Combine(data, "farms.db"));
        // With a speed of 0 no wait ends by itself, so Now is the same before and after a request
        // and times can be compared exactly. The fixed seed makes chance repeat from run to run.
        server = new GameServer(line.Listen(), store, this, new GameClock { Speed = 0 }, new FarmMap(GameData.Map), new Random(1));
        anna = Arrive("anna");
    }

    /// <summary>
    /// Looked up at each use instead of being kept, so that a test sees the farm that the server
    /// holds at that moment, even after a request that failed.
    /// </summary>
    private Farm AnnasFarm => FarmOf(anna);

    private long Now => server.Clock.Now;

    /// <summary>
    /// Gives 0, no refusal, for whatever token comes, which is why Arrive can log in with an empty
    /// one.
    /// </summary>
    int ILoginCheck.RefusalOf(string account, string token) => 0;

    public void Dispose()
    {
        // The order matters: players leave before their server, and the store closes its database
        // before the folder around it is deleted.
        farmers.ForEach(farmer => farmer.Dispose());
        server.Dispose();
        server.Store.Dispose();
        Directory.Delete(data, recursive: true);
    }

    [Fact]
    public void A_request_that_fails_half_way_leaves_nothing_behind()
    {
        var wheat = AnnasFarm.Count(Wheat);

        // The action changes the farm first and throws afterwards, so the 7 wheat are already
        // there when it fails. Attend has to answer false and undo them.
        Assert.False(server.Attend("anna", "A gift", farm =>
        {
            farm.Give(Wheat, 7);
            throw new InvalidOperationException("the parcel has burst");
        }));

        Assert.Equal(wheat, AnnasFarm.Count(Wheat));
        // The visitor and the server must share one farm object. If undoing replaced only one of
        // them, later requests would change a farm that nobody saves or sees.
        Assert.Same(AnnasFarm, server.VisitorOf(anna.HumanId)!.Farm);
    }

    [Fact]
    public void What_a_depot_lacks_to_grow_is_bought_with_diamonds()
    {
        var granary = Find(Granary).Id;
        var size = GameTables.Depot(Granary, 1)!;
        // Emptying the farm of each item on the list makes the first upgrade fail for want of
        // goods. Wheat is refused next because it is not on that list, not because diamonds are
        // short.
        foreach (var item in size.UlockItem)
            Hold(AnnasFarm, item, 0);
        Assert.False(anna.Ask<SCDepotUpGradeResult>(new CSDepotUpGrade { Id = granary }).Result);
        Assert.False(Buys(Wheat));

        Assert.All(size.UlockItem, item => Assert.True(Buys(item)));
        // Counted after the purchases above, so it shows that buying a thing which is no longer
        // lacking is answered with true but costs nothing.
        var diamonds = AnnasFarm.Count(Money.Diamonds);
        Assert.True(Buys(Nail));
        Assert.Equal(diamonds, AnnasFarm.Count(Money.Diamonds));

        // The upgrade uses up what was bought, hence no nails are left.
        Assert.Equal(2, anna.Ask<SCDepotUpGradeResult>(new CSDepotUpGrade { Id = granary }).Level);
        Assert.Equal(0, AnnasFarm.Count(Nail));

        bool Buys(int item) => anna.Ask<SCDepotDiamondBuyStateResult>(new CSDepotDiamondBuyState { Id = granary, Sn = item }).Result;
    }

    [Theory]
    [InlineData(Wheat, 2, true)]
    [InlineData(Wheat, 0, false)]
    [InlineData(Wheat, -2, false)]
    [InlineData(Wheat, 90, false)]
    [InlineData(Nail, int.MaxValue, false)]
    [InlineData(Money.Coins, 1, false)]
    [InlineData(77777, 1, false)]
    public void Only_goods_for_which_there_is_room_are_sold(int item, int amount, bool isSold)
    {
        // Taken before the request, as the check below compares against them. A sale of -2 that
        // went through would show as two wheat fewer.
        var (held, diamonds) = (AnnasFarm.Count(item), AnnasFarm.Count(Money.Diamonds));

        Assert.Equal(isSold, anna.Ask<SCBuyItemResult>(new CSBuyItem { Id = item, Num = amount }).Result);

        // Checks goods and payment together: 2 wheat must give held + 2 and fewer diamonds, while
        // a refused row must leave the goods as they were and the diamonds no fewer. The sum is
        // formed only for a sale, so int.MaxValue does not overflow here.
        Assert.Equal((isSold ? held + amount : held, isSold), (AnnasFarm.Count(item), AnnasFarm.Count(Money.Diamonds) < diamonds));
    }

    [Fact]
    public void The_server_takes_for_an_item_the_diamonds_that_the_client_shows()
    {
        var diamonds = new Diamonds();
        // Only items that belong in some depot are compared. The client's value is cut to a whole
        // number, and each price is paired with its item number so that a failure names the item.
        var goods = ConfItem.array.Where(item => server.Rules.Depots.DepotOf(item.sn) is not null).ToList();

        Assert.Equal(goods.Select(item => (item.sn, (int)GameUtil.GetItemValue(item))), goods.Select(item => (item.sn, diamonds.ForItem(item))));
    }

    [Fact]
    public void A_construction_is_hurried_and_paid_for_once()
    {
        var site = Put(new Building { Id = server.Rules.NextId(), Sn = Bakery, DoneAt = Now + 60 * Minute });

        // The clock stands still, so a hurried building is done at exactly Now.
        Assert.Equal(Now, anna.Ask<SCBuildingSpeedUp>(new CSBuildingSpeedUp { Id = site.Id }).DoneTime);
        anna.Ask<SCBuildingSpeedUp>(new CSBuildingSpeedUp { Id = site.Id });

        // An hour of building costs 7 diamonds. One charge leaves 93; if the repeated request were
        // charged too, 86 would be left.
        Assert.Equal(100 - 7, AnnasFarm.Count(Money.Diamonds));
        Assert.True(anna.Ask<SCBuildingDone>(new CSBuildingDone { Id = site.Id }).Result);
        // Once the building has been declared done there is nothing left to hurry, and the answer
        // turns to false.
        Assert.False(anna.Ask<SCBuildingSpeedUp>(new CSBuildingSpeedUp { Id = site.Id }).Result);
    }

    [Fact]
    public void What_was_put_away_comes_out_of_the_storage_once_and_for_nothing()
    {
        var ground = new Ground(server.Rules.Land);
        // Walks a square of 100 by 100 cells row by row, cell 205 being x 5 and y 2, and takes the
        // first place where the bench fits. First throws if there is none.
        var (x, y) = Enumerable.Range(0, 10_000).Select(cell => (X: cell % 100, Y: cell / 100)).First(cell => ground.IsFree(AnnasFarm, ConfBuildingBasics.Get(Bench)!, cell.X, cell.Y));
        var bench = Put(new Building { Id = server.Rules.NextId(), Sn = Bench, X = x, Y = y });
        // Counted before the bench is put away, so the final check covers both steps: neither
        // storing it nor taking it out may change the coins.
        var coins = AnnasFarm.Count(Money.Coins);
        Assert.True(anna.Ask<SCBuildingRecycle>(new CSBuildingRecycle { Id = bench.Id }).Result);

        anna.Ask<SCBuildingCreate>(new CSBuildingCreate { Sn = Bench, Pos = new DVector2 { X = x, Y = y }, IsRecycle = true });

        // Reads the farm back from the store, which proves that the result was also saved: one
        // bench on the land, none in storage.
        var saved = server.Store.Load(anna.HumanId);
        Assert.Equal((1, 0, coins), (saved.CountBuildings(Bench), saved.Stored.Count, saved.Count(Money.Coins)));
    }

    [Fact]
    public void Diamonds_buy_a_hungry_animal_its_meal_and_end_its_wait()
    {
        // A pen with one animal, whose value 0 stands for hungry. There is no wait to shorten yet,
        // so the first request for speed is refused.
        var pen = Put(new Building { Id = server.Rules.NextId(), Sn = ChickenPen, Animals = [0] }).Id;
        Hold(AnnasFarm, ChickenFeed, 0);
        Assert.False(anna.Ask<SCFeedSpeed>(new CSFeedSpeed { BuildId = pen, AnimalId = 0 }).Result);

        Assert.True(anna.Ask<SCFeedEat>(new CSFeedEatBuy { BuildId = pen, AnimalId = 0 }).Info!.GrowTime > 0);
        // Here a Result other than 0 is a refusal: first the animal is already fed, then number 1
        // does not exist, as the only animal has number 0.
        Assert.NotEqual(0, anna.Ask<SCFeedEat>(new CSFeedEatBuy { BuildId = pen, AnimalId = 0 }).Result);
        Assert.NotEqual(0, anna.Ask<SCFeedEat>(new CSFeedEatBuy { BuildId = pen, AnimalId = 1 }).Result);

        Assert.Equal(0, anna.Ask<SCFeedSpeed>(new CSFeedSpeed { BuildId = pen, AnimalId = 0 }).Info!.GrowTime);
        Assert.False(anna.Ask<SCFeedSpeed>(new CSFeedSpeed { BuildId = pen, AnimalId = 0 }).Result);
        // Meal and speed together cost between 2 and 10 of the 100 diamonds; the refused requests
        // have to fit within that as well.
        Assert.InRange(AnnasFarm.Count(Money.Diamonds), 90, 98);
    }

    [Fact]
    public void A_dry_tree_bears_again_once_after_a_neighbour_has_cared_for_it()
    {
        var ben = Arrive("ben");
        var most = ConfTree.Get(AppleTree)!.GrowTime.Length;
        // One harvest short of the end, so the tree is not dry yet and may not ask for care. The
        // harvest that follows is its last.
        var tree = Put(new Building { Id = server.Rules.NextId(), Sn = AppleTree, Tree = new Tree(most - 1, Now) });
        Assert.False(AsksForCare());
        anna.Ask<SCTreeMatureResult>(new CSTreeMature { SoilId = tree.Id });

        Assert.True(AsksForCare());
        // Before a neighbour has helped there is nothing to accept and nobody to thank.
        Assert.False(anna.Ask<SCAcceptTreeHelpResult>(new CSAcceptTreeHelp { SoilId = tree.Id }).Result);
        Assert.False(anna.Ask<SCSendThankYouNote>(new CSSendThankYouNote { BuildId = (int)tree.Id }).Result);
        Assert.True(ben.Ask<SCTreeHelpResult>(new CSTreeHelp { SoilId = tree.Id, BeHelpId = anna.HumanId }).Result);

        // Coming home again makes the server send the list of helpers, which must name ben and
        // this tree.
        anna.Look();
        Assert.Equal([(ben.HumanId, tree.Id)], anna.Await<SCHelperInfo>().HelperInfoList!.Select(helper => (helper.HumanId, helper.SoilId)));
        Assert.True(anna.Ask<SCSendThankYouNote>(new CSSendThankYouNote { BuildId = (int)tree.Id }).Result);
        Assert.False(anna.Ask<SCSendThankYouNote>(new CSSendThankYouNote { BuildId = (int)tree.Id }).Result);
        Assert.True(anna.Ask<SCAcceptTreeHelpResult>(new CSAcceptTreeHelp { SoilId = tree.Id }).Result);
        // Care gives back part of the harvests: of 4, Picked returns to 2, and of 5 also to 2, as
        // the division drops the remainder.
        Assert.Equal(most / 2, tree.Tree!.Picked);

        // Makes the tree dry a second time. It is refused now although it is as bare as before,
        // because it has had its care.
        tree.Tree = tree.Tree with { Picked = most };
        Assert.False(AsksForCare());

        bool AsksForCare() => anna.Ask<SCTreeAskHelpResult>(new CSTreeAskHelp { SoilId = tree.Id }).Result;
    }

    [Fact]
    public void A_level_that_has_become_shorter_ends_once_when_the_player_comes_home()
    {
        var level = ConfLevel.Get(10)!;
        // Experience 7 above what level 10 asks for. Nothing happens until the player looks at the
        // farm.
        AnnasFarm.ChangePlayer(player => player.Exp = level.LevelExp + 7);

        anna.Look();
        // The second look must change nothing: the level stays 11, the 7 points are carried over
        // once, and the diamonds for the level are paid once.
        anna.Look();

        Assert.Equal((11, 7), (anna.Farm.HumanInfo!.Level, anna.Farm.HumanInfo.Exp));
        Assert.Equal(100 + level.Num[0], anna.Farm.HumanInfo.Diamond);
    }

    [Fact]
    public void The_bonus_for_deliveries_is_what_the_answer_says_and_comes_once()
    {
        Find(OrderBoard).Deliveries = 10;
        // A copy, since the farm's own items change when the bonus arrives. An item not held
        // before counts as 0 below.
        var before = AnnasFarm.Items.ToDictionary();

        var bonus = anna.Ask<SCOrderGetRewardResult>(new CSOrderGetReward());

        Assert.Equal(before.GetValueOrDefault(bonus.Item!.Id) + bonus.Item.Num, AnnasFarm.Count(bonus.Item.Id));
        Assert.False(anna.Ask<SCOrderGetRewardResult>(new CSOrderGetReward()).Result);
    }

    [Fact]
    public void An_offer_is_advertised_once_in_a_while_and_taken_back_whole()
    {
        Hold(AnnasFarm, Wheat, 10);
        // Two offers of 5 use up all 10 wheat, so wheat found on the farm later can only have come
        // back from the stall.
        for (var cell = 1; cell <= 2; cell++)
            anna.Ask<SCShopGoodsOn>(new CSShopGoodsOn { CellIdx = cell, ItemSn = Wheat, ItemNum = 5, SellPrice = 15 });
        // Refused while the next advertisement is still free to use; buying works only after the
        // first one has started the wait.
        Assert.False(anna.Ask<SCShopBuyAds>(new CSShopBuyAds()).Result);

        Assert.True(anna.Ask<SCShopGoodsAds>(new CSShopGoodsAds { CellIdx = 1 }).Result);
        Assert.False(anna.Ask<SCShopGoodsAds>(new CSShopGoodsAds { CellIdx = 2 }).Result);
        Assert.True(anna.Ask<SCShopBuyAds>(new CSShopBuyAds()).Result);
        Assert.True(anna.Ask<SCShopGoodsAds>(new CSShopGoodsAds { CellIdx = 2 }).Result);

        Assert.True(anna.Ask<SCShopGoodsOff>(new CSShopGoodsOff { CellIdx = 1 }).Result);
        Assert.False(anna.Ask<SCShopGoodsOff>(new CSShopGoodsOff { CellIdx = 1 }).Result);
        // Five and not ten: the offer in cell 2 is still up, and taking cell 1 back twice must not
        // pay twice.
        Assert.Equal(5, AnnasFarm.Count(Wheat));
    }

    [Fact]
    public void A_stall_gets_cells_a_slogan_and_each_emoji_once()
    {
        var wider = anna.Ask<SCShopUnlockCell>(new CSShopUnlockCell());
        Assert.Equal((5, 10), (wider.CellNum, wider.DiamondNum));
        Assert.True(anna.Ask<SCShopEmojiBuy>(new CSShopEmojiBuy { EmojiSn = 1 }).Result);
        Assert.False(anna.Ask<SCShopEmojiBuy>(new CSShopEmojiBuy { EmojiSn = 1 }).Result);
        // The cell and the emoji take 7 diamonds together. The second request for the same emoji
        // must not add to that.
        Assert.Equal(100 - 5 - 2, AnnasFarm.Count(Money.Diamonds));

        anna.Ask<SCShopSloganMod>(new CSShopSloganMod { Slogan = "Fresh today" });
        // A slogan of 61 letters is not taken, and the answer carries the one that still holds.
        Assert.Equal("Fresh today", anna.Ask<SCShopSloganMod>(new CSShopSloganMod { Slogan = new string('o', 61) }).Slogan);
    }

    [Fact]
    public void Who_is_refused_may_ask_again_and_who_is_shielded_is_not_heard()
    {
        var ben = Arrive("ben");
        // Shielding is refused here because the two are not friends yet.
        Assert.False(anna.Ask<SCFriendShield>(new CSFriendShield { HumanId = ben.HumanId, Shield = 1 }).Reult);
        ben.Ask<SCFriendRequest>(new CSFriendRequest { BeReqId = anna.HumanId });
        Assert.True(anna.Ask<SCFriendRefuse>(new CSFriendRefuse { RefuseId = ben.HumanId }).IsSuccess);
        // The first refusal removed the request, so there is nothing left to refuse, and ben is
        // free to ask again.
        Assert.False(anna.Ask<SCFriendRefuse>(new CSFriendRefuse { RefuseId = ben.HumanId }).IsSuccess);
        Assert.True(ben.Ask<SCFriendRequest>(new CSFriendRequest { BeReqId = anna.HumanId }).IsSuccess);
        anna.Tell(new CSFriendAccept { ReqId = ben.HumanId });

        Assert.False(IsHeard(shield: 1));
        Assert.True(IsHeard(shield: 0));

        bool IsHeard(int shield)
        {
            Assert.True(anna.Ask<SCFriendShield>(new CSFriendShield { HumanId = ben.HumanId, Shield = shield }).Reult);
            ben.Tell(new CSMailChatSend { HumanId = anna.HumanId, Content = "Hello" });
            // Waiting for an answer to ben's later request makes sure that the server has dealt
            // with his message. Anna's search then does the same for her side. Without both steps,
            // "not heard" could merely mean "not yet arrived".
            ben.Ask<SCShopGoodsInfo>(new CSShopGoodsInfo());
            anna.Tell(new CSFriendSearch { Search = "" });
            anna.Await<SCFriendSearch>();
            return anna.Has<SCMailChatInfo>();
        }
    }

    [Theory]
    [InlineData("ann", "annette annika")]
    [InlineData("annik", "annika")]
    [InlineData("nn", "")]
    [InlineData("%", "")]
    [InlineData("' OR 1 = 1 --", "")]
    public void Others_are_found_by_the_beginning_of_their_names(string search, string found)
    {
        // They arrive in the reverse of the expected order, so the results must be sorted by name.
        // Letters from the middle of a name find nothing, and a percent sign or a quote is taken
        // as plain text.
        Arrive("annika");
        Arrive("annette");

        var friends = anna.Ask<SCFriendSearch>(new CSFriendSearch { Search = search }).InfoList ?? [];
        var people = anna.Ask<SCSearchSimilarHumanResult>(new CSSearchSimilarHuman { Prefix = search }).InfoList ?? [];

        Assert.Equal(found, string.Join(' ', friends.Select(friend => friend.HumanName)));
        // This search may return the one who asks, so anna is taken out here; the search for
        // friends must leave her out by itself.
        Assert.Equal(found, string.Join(' ', people.Where(person => person.Id != anna.HumanId).Select(person => person.Name)));
    }

    [Fact]
    public void The_ranking_of_a_nation_has_only_its_own_people()
    {
        const int Ours = 999;
        var (ben, cleo) = (Arrive("ben"), Arrive("cleo"));
        (AnnasFarm.Player.Nation, FarmOf(ben).Player.Nation) = (Ours, Ours);
        (FarmOf(ben).Player.Level, FarmOf(cleo).Player.Level) = (11, 12);

        // Cleo has the highest level, 12, but not the nation of the other two. Were nations
        // ignored she would lead the list; as it is, ben with 11 comes before anna with 10.
        var ranks = anna.Ask<SCNationRankList>(new CSNationRankList()).RankList!;

        Assert.Equal([(1, "ben"), (2, "anna")], ranks.Select(row => (row.Rank, row.Name)));
    }

    [Fact]
    public void Only_a_ship_at_the_quay_has_arrived_and_is_called_out_once_in_a_while()
    {
        (AnnasFarm.Harbour.Stage, AnnasFarm.Harbour.Until) = (ShipStage.Docked, Now + 60 * Minute);
        Assert.True(anna.Ask<SCSShipArrival>(new CSShipArrival()).Result);
        Assert.True(anna.Ask<SCShipShout>(new CSShipsShout()).Result);
        Assert.False(anna.Ask<SCShipShout>(new CSShipsShout()).Result);

        (AnnasFarm.Harbour.Stage, AnnasFarm.Harbour.NextShoutAt) = (ShipStage.Away, 0);
        // The time of the next shout was set back to 0 above, so the refusals that follow are due
        // to the absent ship and not to the wait.
        Assert.False(anna.Ask<SCSShipArrival>(new CSShipArrival()).Result);
        Assert.False(anna.Ask<SCShipShout>(new CSShipsShout()).Result);
    }

    [Fact]
    public void A_neighbour_asks_for_help_with_a_ship_that_the_pig_has_seen_first()
    {
        var neighbour = server.FarmOf(server.Store.FindPlayer(Neighbour.All[^1].Account)!.Value)!;
        (neighbour.Harbour.Stage, neighbour.Harbour.Until) = (ShipStage.Away, Now - Minute);
        // The ship was due a minute ago, and this raid reaches the harbour before any visit does.
        // Its answer is not checked; what counts is that the visit afterwards still reports a call
        // for help.
        anna.Ask<SCShipSteal>(new CSShipSteal { HumanID = neighbour.Id });

        Assert.True(anna.Ask<SCShipHelpUpdate>(new CSVisitHuman { OtherId = neighbour.Id }).Shiphelp);
    }

    /// <summary>
    /// Gives the difference, which may be negative: with 30 held and 100 wanted it gives 70, with 4
    /// held and 0 wanted it takes 4 away.
    /// </summary>
    private static void Hold(Farm farm, int item, int amount) => farm.Give(item, amount - farm.Count(item));

    /// <summary>A player of level 10 with 100 diamonds.</summary>
    private Farmer Arrive(string name)
    {
        // Server and players share the test's thread, so a waiting player has to run Round or no
        // answer would ever come.
        var farmer = new Farmer(Line.ServerAddress.Port, line.Connect()) { Idle = Round };
        farmers.Add(farmer);
        farmer.LogIn(name, "");
        // Comes after the login, so that the player is known to the server. Using Attend lets the
        // changes pass through the same door as a request.
        server.Attend(name, "The preparation", farm =>
        {
            farm.ChangePlayer(player => (player.Name, player.Level) = (name, 10));
            Hold(farm, Money.Diamonds, 100);
        });
        return farmer;
    }

    private void Round()
    {
        // Carries requests to the server, lets it work, then carries the answers back, so that one
        // round can complete a question. The short sleep keeps a waiting player from spinning.
        line.Deliver();
        server.Round();
        line.Deliver();
        Thread.Sleep(1);
    }

    private Farm FarmOf(Farmer farmer) => server.FarmOf(farmer.HumanId)!;

    private Building Find(int kind) => AnnasFarm.Buildings.First(building => building.Sn == kind);

    /// <summary>
    /// Adds the building directly, without a request and so without paying. It returns the same
    /// object, in which a test can later read what the server changed.
    /// </summary>
    private Building Put(Building building)
    {
        AnnasFarm.Add(building);
        return building;
    }
}
