/*
 * Plays through the rules of the farm's economy in memory, without a server or a network. Nearly
 * every test gets its rules from NewRules or FarmWith, calls them with moments of its own choosing
 * and then checks the refusals, the counts and the state of the farm. No real time passes: a
 * ship's half day is only a larger number in the next call. The longer tests let a SimulatedPlayer
 * play on the same rules and farm. The Conf tables are static and are filled by GameData.Load,
 * which NewRules calls, so they can be read only after it.
 */
using System.Collections;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;
using System.Text.Json;
using BrixGame;
using msg;
using Peers.Game;
using Peers.Game.Neighbours;
using Peers.Game.Rules;
using Tests.Core;
using Tests.Tables;
using static BrixGame.BuildingType;
using Building = Peers.Game.Rules.Building;
using Crop = Peers.Game.Rules.Crop;

namespace Tests.Serving;

/// <summary>
/// xUnit does not run tests of one collection side by side, which matters here because the loaded
/// game tables are shared by the whole process.
/// </summary>
[Collection(GlobalsCollection.Name)]
public sealed class EconomyTests(ITestOutputHelper output)
{
    /// <summary>
    /// Moments are counted in milliseconds. The constant is a long so that products with it are
    /// too: a day is 86,400,000, and 25 days would already overflow an int.
    /// </summary>
    private const long Minute = 60_000;

    private const int Wheat = 101, Corn = 102;
    private const int Apple = 201;
    private const int Egg = 301;
    private const int Milk = 302;
    private const int ChickenFeed = 401;
    private const int Bread = 501, Cookie = 506;
    private const int Nail = 601, Saw = 608;
    private const int Dock = 1006, CargoShip = 1007, Frigate = 1008, NewsStand = 1010;
    private const int Plot = 1101;
    private const int ChickenPen = 1201;
    private const int AppleTree = 1301;
    private const int Bakery = 2002;
    /// <summary>
    /// Recipes have numbers of their own, apart from the items they make: recipe 9 gives item 501.
    /// </summary>
    private const int ChickenFeedRecipe = 1;
    private const int BreadRecipe = 9;

    /// <summary>
    /// The number seeds the Random handed to the rules, so the same climb is tried with three
    /// different runs of luck.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void A_new_player_reaches_level_15_with_what_the_screens_can_send(int seed)
    {
        var rules = NewRules(seed);
        var farm = rules.NewFarm(1, 0);
        var player = new SimulatedPlayer(rules, farm);

        // Going up one level at a time shows that the player stops at the level asked for and not
        // beyond it. The time limit is the same in every round, so all the levels have to fit into
        // one day.
        for (var level = 2; level <= 15; level++)
        {
            player.Play(level, 24 * 60 * Minute);
            output.WriteLine($"level {farm.Player.Level,2} after {player.Now / Minute,3} minutes, {player.Waited / Minute} of them waiting: {player.Delivered} orders, {farm.Buildings.Count} buildings, {farm.Count(Money.Coins)} coins");
            Assert.Equal(level, farm.Player.Level);
            if (level == 4)
                Assert.True(player.Now < 10 * Minute, "The first ten minutes should be generous");
        }

        // Except leaves the requests whose type names do not occur in the client's scripts. One
        // such name fails the test, since the simulated player would then be doing something that
        // no screen can ask for.
        Assert.Empty(player.Requests.Except(TypesThatTheScriptsUse()));
    }

    /// <summary>
    /// The numbers are gathered into the params array. The first case gives none, so that farm
    /// starts with nothing at all.
    /// </summary>
    [Theory]
    [InlineData]
    [InlineData(Corn)]
    [InlineData(Apple)]
    [InlineData(Nail)]
    [InlineData(Apple, ChickenFeed)]
    public void A_farm_without_money_and_seeds_gets_going_again_whatever_fills_its_depots(params int[] heaps)
    {
        var (rules, farm, _) = FarmWith(Bakery);
        rules.Orders.Look(farm, 0);
        // A negative amount takes goods away. The list is copied first because Give changes the
        // collection that is being walked.
        foreach (var (item, amount) in farm.Items.ToList())
            farm.Give(item, -amount);
        // A crop still in the ground would bring new seed at harvest, so the fields have to be
        // cleared as well as the depots.
        foreach (var plot in farm.Buildings)
            plot.Crop = null;
        // 60 of each is more than the 50 allowed at the end, so a player who just leaves the heap
        // lying fails: at least ten have to go.
        foreach (var item in heaps)
            farm.Give(item, 60);

        // FarmWith starts at level 10, so two levels have to be gained from nothing.
        new SimulatedPlayer(rules, farm).Play(12, 24 * 60 * Minute);

        Assert.Equal(12, farm.Player.Level);
        Assert.All(heaps, item => Assert.InRange(farm.Count(item), 0, 50));
    }

    [Fact]
    public void Neither_a_new_farm_nor_a_new_level_brings_a_shop_or_a_league()
    {
        var farm = NewRules(1).NewFarm(1, 0);
        // Two ways lead to a building: a level that names it and a page of the building list. What
        // already stands on a new farm is added below.
        var offered = ConfLevel.array.SelectMany(level => level.BuildingId).Concat(ConfBuildingList.array.SelectMany(page => page.BuildingId)).ToList();
        var met = offered.Concat(farm.Buildings.Select(building => building.Sn)).Select(sn => (BuildingFunctionEnum)ConfBuildingBasics.Get(sn)!.FunctionType);

        // In a pattern "and" binds tighter than "or", so this reads as the shop, or anything from
        // League to leagueDonateLog. The range goes by the numbers of the enum, and a new member
        // between those two would fall under it.
        Assert.DoesNotContain(met, function => function is BuildingFunctionEnum.ShopHouse or >= BuildingFunctionEnum.League and <= BuildingFunctionEnum.leagueDonateLog);
        Assert.DoesNotContain(NewsStand, offered);
    }

    [Fact]
    public void A_farm_that_was_kept_with_shop_and_league_gets_the_garden_in_their_place()
    {
        var rules = NewRules(1);
        // The second farm stays untouched and shows what a new farm looks like today. The first is
        // turned into a kept one by taking away its decorations and putting other pieces there.
        var (farm, today) = (rules.NewFarm(1, 0), rules.NewFarm(2, 0));
        foreach (var piece in farm.Buildings.Where(building => ConfBuildingBasics.Get(building.Sn)!.FunctionType == (int)BuildingFunctionEnum.DecorationsBuild).ToList())
            farm.Remove(piece);
        // The player's own plot lies where one of the wild flowers grows today.
        foreach (var (sn, x, y) in new[] { (1005, 15, 39), (9001, 19, 15), (9002, 21, 20), (9003, 20, 20), (Plot, 20, 18) })
            farm.Add(new Building { Id = rules.NextId(), Sn = sn, X = x, Y = y });

        // Works on the farm in place, so the layout is compared only afterwards.
        rules.Modernise(farm);

        // The expected layout is today's with one change: whatever stands at (20, 18) gives way to
        // the player's plot. Both sides are sorted, because the order in which pieces were added
        // does not count.
        Assert.Equal(Layout(today).Select(one => one is (_, 20, 18) ? (Plot, 20, 18) : one).Order(), Layout(farm).Order());

        // Ids are left out, since both farms draw them from one counter and can never agree on
        // them.
        static IEnumerable<(int, int, int)> Layout(Farm farm) => farm.Buildings.Select(building => (building.Sn, building.X, building.Y));
    }

    [Fact]
    public void On_a_new_farm_everything_stands_on_land_of_its_own()
    {
        var rules = NewRules(1);
        var farm = rules.NewFarm(1, 0);
        // Spreads each building over the cells it covers, so that an overlap shows up as a cell
        // that occurs twice. The dock is left out of both checks.
        var cells = farm.Buildings.Where(building => building.Sn != Dock)
            .SelectMany(building => Ground.Cells(building.X, building.Y, ConfBuildingBasics.Get(building.Sn)!.Width, ConfBuildingBasics.Get(building.Sn)!.Heigh)).ToList();
        // Comparing with an empty list instead of asserting a bool makes a failure print the cells
        // at fault.
        Assert.Equal([], cells.CountBy(cell => cell).Where(cell => cell.Value > 1).Select(cell => cell.Key));
        // IsFree is asked about cells that have a building on them and still has to say yes: it
        // speaks of the land, not of what stands there.
        Assert.Equal([], cells.Where(cell => !rules.Land.IsFree(farm, cell)));
    }

    [Fact]
    public void The_fullest_farm_still_fits_into_one_message()
    {
        var rules = NewRules(1);
        var farm = rules.NewFarm(1, 0);
        // Starts high so that the ids are long numbers, as the largest message is wanted and not a
        // likely one.
        var id = 1_000_000_000L;
        foreach (var limit in ConfBuildingLimit.array)
        {
            // Counts on from what the new farm already has up to the highest limit in the table:
            // with 6 there and a limit of 8, two are added.
            for (var count = farm.CountBuildings(limit.sn); count < limit.Limit.Max(); count++)
            {
                // All of them lie on the same cell, which does not matter where only the size is
                // measured. The sign in Voice takes three bytes in UTF-8, so 500 of them make
                // 1,500 bytes for each building.
                farm.Add(new Building
                {
                    Id = ++id,
                    Sn = limit.sn,
                    X = 31,
                    Y = 127,
                    DoneAt = long.MaxValue,
                    Crop = new Crop(Wheat, long.MaxValue),
                    Voice = new string('字', 500),
                    Animals = [.. Enumerable.Repeat(long.MaxValue, ConfFeed.Get(limit.sn)?.MaxNum ?? 0)],
                    Tree = TreeRules.Planted(limit.sn, long.MaxValue),
                });
            }
        }

        var records = new Records(rules, new GameClock());
        var message = new SCInitData { HumanInfo = Records.Of(farm), BuildingsList = [.. farm.Buildings.Select(building => records.Of(farm, building))] };
        output.WriteLine($"{farm.Buildings.Count} buildings in {message.BytesSize()} bytes");
        // Keeps 8,192 bytes below the largest frame, so the test fails before a full farm really
        // stops fitting.
        Assert.InRange((int)message.BytesSize(), 0, BrixGame.Net.Frame.MaxSize - (8 * 1024));
    }

    [Fact]
    public void A_workshop_makes_one_thing_after_the_other()
    {
        var (rules, farm, bakery) = FarmWith(Bakery, (Wheat, 20));

        // The bakery refuses a recipe that is not its own, even before anything is in work.
        Assert.Equal(Refusal.Impossible, rules.Production.Start(farm, bakery, ChickenFeedRecipe, 0));
        Assert.Equal(Refusal.None, rules.Production.Start(farm, bakery, BreadRecipe, 0));
        Assert.Equal(Refusal.None, rules.Production.Start(farm, bakery, BreadRecipe, Minute));
        // Two breads are in work and the third is refused. The wheat count at the end shows that a
        // refused start costs nothing.
        Assert.Equal(Refusal.TooMany, rules.Production.Start(farm, bakery, BreadRecipe, Minute));

        // One bread takes exactly two minutes: one millisecond earlier it is not ready.
        Assert.Equal(Refusal.NotReady, rules.Production.Collect(farm, bakery, (2 * Minute) - 1, out _));
        Assert.Equal(Refusal.None, rules.Production.Collect(farm, bakery, 2 * Minute, out _));
        // Had the second bread, started at minute 1, baked beside the first, it would be ready
        // now. It begins only when the first is done, so it needs hurrying.
        Assert.Equal(Refusal.NotReady, rules.Production.Collect(farm, bakery, 3 * Minute, out _));
        Assert.Equal(Refusal.None, rules.Production.Hurry(farm, bakery, 3 * Minute));
        Assert.Equal(Refusal.None, rules.Production.Collect(farm, bakery, 3 * Minute, out _));
        // Two breads at 3 wheat each: 20 - 6 = 14.
        Assert.Equal((14, 2), (farm.Count(Wheat), farm.Count(Bread)));
    }

    [Fact]
    public void An_animal_gives_once_for_each_meal()
    {
        var (rules, farm, coop) = FarmWith(ChickenPen, (ChickenFeed, 1));

        Assert.Equal(Refusal.None, rules.Pens.Buy(farm, coop));
        Assert.Equal(Refusal.Impossible, rules.Pens.Collect(farm, coop, 0, 0));
        Assert.Equal(Refusal.None, rules.Pens.Feed(farm, coop, 0, 0));
        // The only feed is already eaten, yet the answer is Impossible and not NotEnough: whether
        // the animal is hungry is checked before the stock.
        Assert.Equal(Refusal.Impossible, rules.Pens.Feed(farm, coop, 0, 0));
        Assert.Equal(Refusal.NotReady, rules.Pens.Collect(farm, coop, 0, Minute));
        Assert.Equal(Refusal.None, rules.Pens.Collect(farm, coop, 0, 4 * Minute));
        // Now the animal is hungry again, so the empty stock is what stops it.
        Assert.Equal(Refusal.NotEnough, rules.Pens.Feed(farm, coop, 0, 4 * Minute));
        Assert.Equal(1, farm.Count(Egg));
    }

    [Fact]
    public void A_fruit_tree_bears_its_harvests_and_is_felled()
    {
        // The pen is only there because FarmWith wants a building. The saw is for felling, and the
        // tree gets an id beside the 1000 that FarmWith uses.
        var (rules, farm, _) = FarmWith(ChickenPen, (Saw, 1));
        var harvests = ConfTree.Get(AppleTree)!.HarvestNumber;
        var tree = new Building { Id = 1001, Sn = AppleTree, Tree = TreeRules.Planted(AppleTree, 0) };
        farm.Add(tree);

        Assert.Equal(Refusal.NotReady, rules.Trees.Pick(farm, tree.Id, Minute));
        // The saw is at hand, so the refusal comes from the harvests the tree still has to give.
        Assert.Equal(Refusal.Impossible, rules.Trees.Fell(farm, tree.Id));
        // Counts from 1 because the first harvest is ripe only 120 minutes after planting. The
        // table starts at 0, hence time - 1.
        for (var time = 1; time <= harvests.Length; time++)
        {
            Assert.Equal(Refusal.None, rules.Trees.Pick(farm, tree.Id, time * 120 * Minute));
            Assert.Equal(harvests[time - 1], farm.Count(Apple));
            // Emptied each time, so that the next count is one harvest and not the sum.
            farm.Give(Apple, -farm.Count(Apple));
        }
        // After the last harvest no waiting helps, not even until the end of time.
        Assert.Equal(Refusal.Impossible, rules.Trees.Pick(farm, tree.Id, long.MaxValue));
        Assert.Equal(Refusal.None, rules.Trees.Fell(farm, tree.Id));
        Assert.Equal(0, farm.Count(Saw));
        Assert.Null(farm.Building(tree.Id));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(int.MaxValue, false)]
    public void Customers_and_ships_ask_for_fruit_only_while_a_tree_bears_it(int picked, bool isAskedFor)
    {
        var (rules, farm, tree) = FarmWith(AppleTree);
        // FarmWith sets only an id and a kind, so the tree's state is put in by hand: nothing
        // picked yet, or far more than any tree bears.
        farm.Building(tree)!.Tree = new Tree(picked, 0);
        // A dock that is done at moment 0 opens the harbour at once. The ship tests below do the
        // same.
        farm.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        var (orders, cargo) = (new HashSet<int>(), new HashSet<int>());
        for (var day = 0; day < 100; day++)
        {
            var now = day * 24 * 60 * Minute;
            rules.Harbour.Look(farm, now);
            cargo.UnionWith(farm.Harbour.Crates.Select(crate => crate.Wanted.Item));
            // A copy is walked because TurnDown changes the farm's orders. Turning all of them
            // down makes room for other wishes on the next day.
            foreach (var order in rules.Orders.Look(farm, now).ToList())
            {
                orders.UnionWith(order.Wanted.Select(goods => goods.Item));
                rules.Orders.TurnDown(farm, order.Id, now);
            }
        }

        // Both sets are checked at once: apples have to be wanted by customers and ships alike, or
        // by neither.
        Assert.Equal((isAskedFor, isAskedFor), (orders.Contains(Apple), cargo.Contains(Apple)));
    }

    [Fact]
    public void Customers_ask_only_for_what_the_farm_can_make()
    {
        var (rules, farm, _) = FarmWith(Bakery);
        var wanted = new HashSet<int>();
        // Holds pairs, so a name seen with two faces is in it twice, and the comparison with the
        // table of names then fails.
        var customers = new HashSet<(string Name, string Face)>();
        for (var i = 0; i < 300; i++)
        {
            foreach (var order in rules.Orders.Look(farm, i * 10 * Minute).ToList())
            {
                wanted.UnionWith(order.Wanted.Select(goods => goods.Item));
                customers.Add((order.Customer, order.Portrait));
                // An order has to pay more than the plain price of its goods, or delivering would
                // gain nothing over that price.
                Assert.True(order.Coins > order.Wanted.Sum(goods => ConfItem.Get(goods.Item)!.price * goods.Amount));
                rules.Orders.TurnDown(farm, order.Id, i * 10 * Minute);
            }
        }

        Assert.Contains(Bread, wanted);
        Assert.DoesNotContain(Milk, wanted);
        Assert.DoesNotContain(Apple, wanted);
        Assert.DoesNotContain(Cookie, wanted);
        // A name has one face, and no face is left over.
        Assert.Equal(ConfRoleName.array.Select(name => name.EngName).Order(), customers.Select(customer => customer.Name).Order());
        // Distinct is needed here and not for the names, because several names may share one face.
        Assert.Equal(ConfOrderPortrait.array.Select(face => face.Icon).Order(), customers.Select(customer => customer.Face).Distinct().Order());
    }

    [Fact]
    public void Every_achievement_has_its_end_in_the_valley()
    {
        GameData.Load();
        var map = new FarmMap(GameData.Map);

        // The last target may not exceed what the valley holds, or the achievement could never be
        // finished. The lower bound of 1 rules out an empty target.
        Assert.InRange(Last(AchievementKind.ObstaclesCleared), 1, map.Trees.Count());
        Assert.InRange(Last(AchievementKind.LandOpened), 1, map.Land.Count());
        Assert.InRange(Last(AchievementKind.FriendsMade), 1, Neighbour.All.Count);

        static int Last(AchievementKind deed) => ConfAchievementTerms.Get((int)deed)!.Target[^1];
    }

    [Fact]
    public void The_village_gives_a_bonus_for_ten_deliveries()
    {
        var (rules, farm, _) = FarmWith(Bakery);
        for (var delivery = 1; delivery <= 10; delivery++)
        {
            // Asked before each delivery, that is after 0 to 9 of them, so the bonus may not come
            // early.
            Assert.Equal(Refusal.Impossible, rules.Orders.TakeBonus(farm, out _));
            var order = rules.Orders.Look(farm, 0)[0];
            foreach (var goods in order.Wanted)
                farm.Give(goods.Item, goods.Amount);
            Assert.Equal(Refusal.None, rules.Orders.Deliver(farm, order.Id, 0));
        }

        // Read after the last delivery, so that the difference is the bonus alone and not the pay
        // for the orders.
        var coins = farm.Count(Money.Coins);
        Assert.Equal(Refusal.None, rules.Orders.TakeBonus(farm, out var bonus));
        Assert.Equal(coins + bonus.Coins, farm.Count(Money.Coins));
        // Taking the bonus uses up the ten deliveries, so it cannot be taken twice.
        Assert.Equal(Refusal.Impossible, rules.Orders.TakeBonus(farm, out _));
    }

    [Fact]
    public void A_ship_waits_half_a_day_and_sells_what_is_on_board()
    {
        var (rules, farm, _) = FarmWith(Bakery);
        farm.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        // Look brings the harbour up to the given moment and tells whether anything changed. The
        // second look at the same moment therefore says no.
        Assert.True(rules.Harbour.Look(farm, 0));
        Assert.False(rules.Harbour.Look(farm, 0));

        var crate = farm.Harbour.Crates[0];
        Assert.Equal(Refusal.NotEnough, rules.Harbour.Fill(farm, farm, crate.Id, 0));
        farm.Give(crate.Wanted.Item, crate.Wanted.Amount);
        Assert.Equal(Refusal.None, rules.Harbour.Fill(farm, farm, crate.Id, 0));
        // Only one crate is filled, and the owner can send the ship only when it is full.
        Assert.Equal(Refusal.Impossible, rules.Harbour.Sail(farm, 0, out _));

        var coins = farm.Count(Money.Coins);
        // After 13 hours the ship has left by itself, and the one filled crate has been paid for.
        Assert.True(rules.Harbour.Look(farm, 13 * 60 * Minute));
        Assert.Equal((ShipStage.Away, coins + crate.Coins), (farm.Harbour.Stage, farm.Count(Money.Coins)));
        Assert.True(rules.Harbour.Look(farm, 15 * 60 * Minute));
        Assert.Equal(ShipStage.Docked, farm.Harbour.Stage);
        // A single look catches up on several days. The stage is Docked as before, but the answer
        // is true because ships have come and gone in between.
        Assert.True(rules.Harbour.Look(farm, 99 * 60 * Minute));
        Assert.Equal(ShipStage.Docked, farm.Harbour.Stage);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_full_ship_brings_what_was_promised_whoever_sends_it(bool isSentByOwner)
    {
        var (rules, farm, _) = FarmWith(Bakery);
        farm.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        rules.Harbour.Look(farm, 0);
        foreach (var crate in farm.Harbour.Crates.ToList())
        {
            farm.Give(crate.Wanted.Item, crate.Wanted.Amount);
            rules.Harbour.Fill(farm, farm, crate.Id, 0);
        }
        // Taken after loading and before sailing, so that the differences below hold only what the
        // ship brings.
        var (promised, letters) = (rules.Harbour.Pay(farm), farm.Mailbox.Letters.Count);
        var before = promised.ConvertAll(goods => farm.Count(goods.Item));

        if (isSentByOwner)
            rules.Harbour.Sail(farm, Minute, out _);
        else
            rules.Harbour.Look(farm, 99 * 60 * Minute);

        Assert.True(promised.Count > 1);
        // Puts what really arrived in place of each promised amount and compares the lists. This
        // needs each item to be promised only once, as two entries would each get the whole
        // difference.
        Assert.Equal(promised, promised.Select((goods, i) => goods with { Amount = farm.Count(goods.Item) - before[i] }));
        // By hour 99 later ships have left empty, and those do not count as sent.
        Assert.Equal(1, farm.Deeds.Counts[AchievementKind.ShipsSent]);
        Assert.Equal(promised[0].Amount, farm.Deeds.Counts[AchievementKind.CoinsEarned]);
        // An owner who sends the ship sees the pay at once. A letter comes only when it left
        // without him.
        Assert.Equal(isSentByOwner ? 0 : 1, farm.Mailbox.Letters.Count - letters);
    }

    /// <summary>
    /// Looks at hours 13 and 15 meet the ship away and back again, while a single look at hour 99
    /// skips both.
    /// </summary>
    [Theory]
    [InlineData(13, 15)]
    [InlineData(99)]
    public void Guards_stay_with_their_ship_whether_or_not_somebody_sees_it_go(params int[] hoursOfLooks)
    {
        var (rules, farm, _) = FarmWith(Bakery);
        var guard = rules.NewFarm(2, 0);
        farm.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        rules.Harbour.Look(farm, 0);
        Assert.Equal(Refusal.None, rules.Harbour.GuardShip(guard, farm, 1));

        foreach (var hours in hoursOfLooks)
            rules.Harbour.Look(farm, hours * 60 * Minute);

        Assert.False(rules.Raids.IsGuarded(farm));
        // The same guard can sign on again, so the ship that left no longer holds him.
        Assert.Equal(Refusal.None, rules.Harbour.GuardShip(guard, farm, 1));
    }

    [Fact]
    public void The_villagers_buy_what_is_cheap_first()
    {
        var (rules, farm, _) = FarmWith(Bakery, (Bread, 20));
        var price = ConfItem.Get(Bread)!.price;
        var coins = farm.Count(Money.Coins);

        // A stall may ask at most twice the table price for the whole lot, and one coin more is
        // refused.
        Assert.Equal(Refusal.Impossible, rules.Shop.Offer(farm, 1, new Goods(Bread, 5), (5 * price * 2) + 1, 0));
        Assert.Equal(Refusal.None, rules.Shop.Offer(farm, 1, new Goods(Bread, 5), 5 * price * 2, 0));
        Assert.Equal(Refusal.None, rules.Shop.Offer(farm, 2, new Goods(Bread, 5), 5 * price, 0));
        Assert.Equal(Refusal.NotReady, rules.Shop.Collect(farm, 1, 10 * Minute));
        Assert.Equal(Refusal.None, rules.Shop.Collect(farm, 2, 10 * Minute));
        Assert.Equal(Refusal.None, rules.Shop.TakeBack(farm, 1, 10 * Minute));
        // Of 20 breads two lots of 5 went on the stall and one came back: 20 - 5 - 5 + 5 = 15.
        // Only the cheap lot brought coins.
        Assert.Equal((15, coins + (5 * price)), (farm.Count(Bread), farm.Count(Money.Coins)));
    }

    [Fact]
    public void Nobody_is_left_without_a_seed()
    {
        var (rules, farm, _) = FarmWith(Bakery);
        foreach (var (item, amount) in farm.Items.ToList())
            farm.Give(item, -amount);
        foreach (var plot in farm.Buildings)
            plot.Crop = null;

        Assert.True(rules.Merchant.Pass(farm, 0));
        Assert.Equal(1, farm.Count(Wheat));

        // Selling his gift is no way to get rich.
        farm.Give(Wheat, -1);
        Assert.False(rules.Merchant.Pass(farm, Minute));
        Assert.True(rules.Merchant.Pass(farm, 10 * Minute));
        // The second gift is still in the depot, so nothing comes however much time has passed.
        Assert.False(rules.Merchant.Pass(farm, 60 * Minute));
    }

    [Fact]
    public void Every_crop_that_has_died_out_can_be_had_again()
    {
        var (rules, farm, _) = FarmWith(Bakery);
        // The highest openLevel of all items opens every crop, so that each one counts as died
        // out.
        farm.ChangePlayer(player => player.Level = ConfItem.array.Max(item => item.openLevel));
        foreach (var (item, amount) in farm.Items.ToList())
            farm.Give(item, -amount);
        foreach (var plot in farm.Buildings)
            plot.Crop = null;

        Assert.True(rules.Merchant.Pass(farm, 0));
        // The items have to be exactly one of each crop. This also shows that an item whose count
        // falls to zero leaves Items altogether.
        Assert.Equal(ConfBotany.array.Select(crop => (crop.HarvesID, 1)).Order(), farm.Items.Select(item => (item.Key, item.Value)).Order());
    }

    [Theory]
    [InlineData(Dock)]
    [InlineData(CargoShip)]
    [InlineData(Frigate)]
    public void Neither_harbours_nor_ships_can_be_built(int sn)
    {
        var rules = NewRules(1);
        var farm = rules.NewFarm(1, 0);

        Assert.Equal(Refusal.Impossible, rules.Buildings.Create(farm, sn, 15, 30, fromStorage: false, 0, out _));
    }

    [Fact]
    public void Making_up_again_is_not_making_a_friend()
    {
        var rules = NewRules(1);
        var (ann, ben) = (rules.NewFarm(1, 0), rules.NewFarm(2, 0));
        // The calls in the brackets run from left to right before any of them is checked, so each
        // round is ask, accept and part.
        for (var quarrel = 0; quarrel < 3; quarrel++)
            Assert.All([rules.Friends.Ask(ann, ben), rules.Friends.Accept(ben, ann), rules.Friends.Part(ann, ben)], refusal => Assert.Equal(Refusal.None, refusal));

        Assert.Equal(1, ann.Deeds.Counts[AchievementKind.FriendsMade]);
    }

    /// <summary>
    /// Umlauts, Chinese signs and spaces are welcome. Refused are a filler that shows as blank, a
    /// code point that is no character, a line separator and a tag in square brackets.
    /// </summary>
    [Theory]
    [InlineData("Old Mäc 农夫", Refusal.None)]
    [InlineData("\u3164", Refusal.BadName)]
    [InlineData("a\ufffe", Refusal.BadName)]
    [InlineData("a\u2028b", Refusal.BadName)]
    [InlineData("[ff0000]Bob", Refusal.BadName)]
    [InlineData("Taken", Refusal.NameTaken)]
    public void A_name_can_be_seen_and_is_nobody_elses(string wish, Refusal answer)
    {
        var rules = NewRules(1);

        // The last argument answers whether a name is in use, so the test needs no store.
        Assert.Equal(answer, rules.Players.Rename(rules.NewFarm(1, 0), wish, name => name == "Taken"));
    }

    [Fact]
    public void All_of_a_farm_is_kept_with_what_is_under_way()
    {
        var (rules, _, _) = FarmWith(Bakery);
        var file = Path.GetTempFileName();
        try
        {
            // Declared inside the try block, so the store is closed before the finally block
            // deletes its file.
            using var store = new FarmStore(file);
            var farm = rules.NewFarm(store.AddPlayer("somebody"), 0);
            var player = new SimulatedPlayer(rules, farm);
            player.Play(9, 24 * 60 * Minute);
            // At the moment level 9 is reached no workshop may be busy. The player goes on in the
            // smallest steps until a job is under way or the day is over, and the impossible level
            // leaves only the time limit to end a step.
            while (player.Now < 24 * 60 * Minute && !farm.Buildings.Any(building => building.Jobs.Count > 0))
                player.Play(int.MaxValue, player.Now + 1);
            // From here on the parts are filled that play alone may leave empty, since an empty
            // part would prove nothing.
            farm.Store(farm.Buildings.First(building => building.Sn == Plot));
            farm.Receive(MailRules.Write(LetterKind.ShipRaided, player.Now));
            farm.ChangePage(farm.Stall, stall => stall.Slogan = "Eggs");
            farm.ChangePage(farm.Circle, circle => circle.Friends.Add(2));
            farm.ChangePage(farm.Harbour, harbour => harbour.Raiders[2] = 1);
            farm.ChangePage(farm.Dragon, dragon => dragon.Thieves[2] = 1);
            store.Save(farm);
            store.Commit();

            var (kept, empty) = (store.Load(farm.Id), new Farm(farm.Id));
            // Walks the properties by reflection, so a new part of Farm is tested without being
            // named here. Each has to differ from an empty farm first: a part that is never saved
            // would otherwise match as empty on both sides.
            foreach (var part in typeof(Farm).GetProperties().Where(part => part.Name is not (nameof(Farm.Id) or nameof(Farm.Changes))))
            {
                Assert.True(!Written(part.GetValue(empty)!).SequenceEqual(Written(part.GetValue(farm)!)), $"{part.Name} has to be filled before it is saved");
                Assert.Equal(Written(part.GetValue(farm)!), Written(part.GetValue(kept)!));
            }
            // The comparison covers each list as a whole. These three make sure that jobs, animals
            // and orders were really among what was kept.
            Assert.Contains(kept.Buildings, building => building.Jobs.Count > 0);
            Assert.Contains(kept.Buildings, building => building.Animals.Count > 0);
            Assert.Contains(kept.Buildings, building => building.Orders.Count > 0);
        }
        finally
        {
            File.Delete(file);
        }
    }

    /// <summary>
    /// Turns a part into text, because the loaded objects are other instances and may not compare
    /// by value. A collection gives one text for each piece, sorted, as loading may change the
    /// order.
    /// </summary>
    private static string[] Written(object part) =>
        part is IEnumerable pieces ? [.. pieces.Cast<object>().Select(piece => JsonSerializer.Serialize(piece)).Order()] : [JsonSerializer.Serialize(part)];

    /// <summary>
    /// Reads the names from the metadata of Farm.dll without loading or running it. The list is
    /// complete before the reader is closed, and the names come without their namespaces.
    /// </summary>
    private static List<string> TypesThatTheScriptsUse()
    {
        using var scripts = new PEReader(File.OpenRead(Path.Combine(AppContext.BaseDirectory, "Farm.dll")));
        var tables = scripts.GetMetadataReader();
        return [.. tables.TypeReferences.Select(type => tables.GetString(tables.GetTypeReference(type).Name))];
    }

    /// <summary>
    /// Each call starts a new id counter at 1, so farms that meet in one test have to come from the
    /// same rules.
    /// </summary>
    private static FarmRules NewRules(int seed)
    {
        GameData.Load();
        var ids = 0L;
        return new FarmRules(new FarmMap(GameData.Map), new Random(seed), () => ++ids);
    }

    /// <summary>A farm of level 10 with money, one building more, and what it takes for the test.</summary>
    private static (FarmRules Rules, Farm Farm, long Building) FarmWith(int building, params (int Item, int Amount)[] items)
    {
        var rules = NewRules(1);
        var farm = rules.NewFarm(1, 0);
        farm.ChangePlayer(player => player.Level = 10);
        farm.Add(new Building { Id = 1000, Sn = building });
        // Sets the count instead of adding to it: with 8 wheat on the new farm and 20 wanted, 12
        // are given. Coins always end at 5,000.
        foreach (var (item, amount) in items.Append((Money.Coins, 5000)))
            farm.Give(item, amount - farm.Count(item));
        return (rules, farm, 1000);
    }
}
