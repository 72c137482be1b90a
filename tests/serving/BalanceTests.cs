/*
 * Checks the economy that follows from the game's tables, without a server or a network. Some
 * tests only calculate, with Price, Worth, Ingredients and MadeInADay turning table rows into
 * coins per day. Others let FarmRules act on fresh farms: Steal and the raids measure loot, Trade
 * samples orders and ships, and SimulatedPlayer plays through whole weeks. Time is a number that
 * each test passes in, and fixed seeds make chance repeat, so a failure points to changed figures
 * or rules.
 */
using BrixGame;
using Peers.Game.Rules;
using Tests.Core;
using Tests.Tables;
using static BrixGame.BuildingType;
using Building = Peers.Game.Rules.Building;

namespace Tests.Serving;

/// <summary>What the figures of the tables are to bring about for somebody who looks in every two hours from eight to ten.</summary>
[Collection(GlobalsCollection.Name)]
public sealed class BalanceTests
{
    private const int LastLevel = 30;
    private const int Dock = 1006, Tomato = 106;
    private const long Hour = 3_600_000, Day = 24 * Hour;

    /// <summary>
    /// Hours of the day. Between the last visit and the next morning lie ten hours, in which
    /// finished work waits and places stand idle.
    /// </summary>
    private static readonly int[] visits = [8, 10, 12, 14, 16, 18, 20, 22];
    /// <summary>
    /// The functions of buildings that count as an investment; costs per level and the complete
    /// farm look at these alone.
    /// </summary>
    private static readonly BuildingFunctionEnum[] useful = [BuildingFunctionEnum.Block, BuildingFunctionEnum.Incubation, BuildingFunctionEnum.FruitTree, BuildingFunctionEnum.Production];

    private readonly FarmMap map;

    public BalanceTests()
    {
        // The map is made from the loaded tables, so loading has to come first.
        GameData.Load();
        map = new FarmMap(GameData.Map);
    }

    [Theory]
    [InlineData(8)]
    [InlineData(15)]
    [InlineData(30)]
    public void A_raid_brings_about_half_of_what_an_order_pays(int level)
    {
        var id = 1000L;
        var rules = new FarmRules(map, new Random(1), () => ++id);
        var (raider, owner) = (rules.NewFarm(1, 0), rules.NewFarm(2, 0));
        foreach (var farm in new[] { raider, owner })
            farm.ChangePlayer(player => player.Level = farm == raider ? level : 8);
        rules.Depots.Find(raider, BuildingTypeEnum.Granary)!.DepotLevel = 10;
        var order = Demand.Worth(raider) * GameTables.Number("ORDER_COIN_PERCENT") / 100;

        // The dragon looks for the dearest.
        owner.Buildings.First(plot => plot.Crop is not null).Crop = new Peers.Game.Rules.Crop(Tomato, 0);
        var loot = Steal(rules, raider, owner);
        // For an order that pays 200 coins, loot worth 60 to 120 passes.
        Assert.InRange(loot.Amount * Price(loot.Item), order * 0.3, order * 0.6);

        owner.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        // The harbour has to be looked at after the dock is finished and before the attack, so
        // that its state fits the time Day at which the raid takes place.
        rules.Harbour.Look(owner, Day);
        Assert.True(rules.Raids.Left(raider, Day) > 0);
        Assert.Equal(Refusal.None, rules.Raids.Attack(raider, owner, Day, out var coins));
        Assert.InRange(coins, order * 0.3, order * 0.6);
    }

    [Fact]
    public void A_day_of_raids_on_cheap_crops_leaves_room_for_a_harvest()
    {
        var id = 1000L;
        var rules = new FarmRules(map, new Random(1), () => ++id);
        var (raider, owner) = (rules.NewFarm(1, 0), rules.NewFarm(2, 0));
        raider.ChangePlayer(player => player.Level = LastLevel);
        var room = RoomOf(raider);

        // The number of flights is read once, at the start, and covers one day's allowance. Steal
        // may move its own time on until a flight succeeds, so each of them brings loot.
        for (var flights = rules.Thefts.Left(raider, 0); flights > 0; flights--)
            Steal(rules, raider, owner);

        // With room for 50 things, 12 to 49 must remain: at least one thing came in, and about a
        // quarter of the room is left for the harvest.
        Assert.InRange(RoomOf(raider), room / 4, room - 1);

        int RoomOf(Farm farm) => rules.Depots.Capacity(farm, BuildingTypeEnum.Granary) - rules.Depots.Filling(farm, BuildingTypeEnum.Granary);
    }

    [Fact]
    public void Every_pen_repays_itself_within_three_days_and_earns_more_than_the_one_before()
    {
        var earned = 0.0;
        // Goes through the pens by the level that opens the first of each, since earned carries
        // the figure of the pen before.
        foreach (var pen in ConfFeed.array.OrderBy(pen => Limit(pen.sn).PreconditionValue[0]))
        {
            var gain = Price(pen.GrowSn[0]) * pen.GrowNum[0] - Worth(pen.EatSn);
            // The time of a pen is in seconds and MadeInADay wants minutes. Each animal is a place
            // of its own, hence one place times the number of animals.
            var aDay = gain * pen.MaxNum * MadeInADay(pen.Time / 60, places: 1);

            // The price includes filling the pen. At 400 for the pen and 4 animals at 50 each, 600
            // coins must come back, so it has to earn at least 200 a day.
            Assert.All(Limit(pen.sn).Value, price => Assert.InRange(price + pen.MaxNum * pen.CostNum, 0, 3 * aDay));
            Assert.True(aDay > earned, $"pen {pen.sn} earns {aDay}, the one before it {earned}");
            earned = aDay;
        }
    }

    [Fact]
    public void Every_workshop_repays_itself_within_three_days_with_what_it_makes_at_first()
    {
        foreach (var workshop in ConfManufactureFactory.array)
        {
            var limit = Limit(workshop.Sn);
            for (var step = 0; step < limit.Value.Length; step++)
            {
                // A workshop is judged by the best recipe whose product opens no later than two
                // levels after the workshop itself. If there is none, Max throws and the test
                // fails too.
                var known = limit.PreconditionValue[step] + 2;
                var aDay = ConfManufacture.array
                    .Where(recipe => recipe.BuildSn == workshop.Sn && ConfItem.Get(recipe.CompoundSn)!.openLevel <= known)
                    .Max(recipe => (Price(recipe.CompoundSn) * recipe.CompoundNum - Ingredients(recipe)) * MadeInADay((int)recipe.Time, workshop.Num));

                Assert.InRange(limit.Value[step], 0, 3 * aDay);
            }
        }
    }

    [Fact]
    public void Every_level_brings_something_and_none_asks_for_twice_as_much_as_the_last()
    {
        // Levels 10 to 30, which are 21 numbers. Each is compared with the next one, so a level
        // that costs nothing beside one that costs 2 or more fails as well.
        var costs = Enumerable.Range(10, LastLevel - 9).Select(CostOf).ToList();

        Assert.All(costs.Zip(costs.Skip(1)), pair => Assert.InRange(pair.Second, pair.First / 2, pair.First * 2));

        // Adds up what may newly be built at a level. Limit holds running totals: with 1 and then
        // 3, the second step allows 2 more, each at the price of that step plus the animals to
        // fill it. For the first step the missing predecessor counts as 0, and a kind without a
        // step at this level adds 0.
        static int CostOf(int level) => ConfBuildingLimit.array
            .Where(limit => limit.Precondition == 1 && useful.Contains((BuildingFunctionEnum)ConfBuildingBasics.Get(limit.sn)!.FunctionType))
            .Sum(limit => Array.IndexOf(limit.PreconditionValue, level) is var step && step < 0
                ? 0
                : (limit.Limit[step] - limit.Limit.ElementAtOrDefault(step - 1)) * (limit.Value[step] + (ConfFeed.Get(limit.sn) is { } pen ? pen.MaxNum * pen.CostNum : 0)));
    }

    [Fact]
    public void Every_level_opens_something_new_to_make_or_grow()
    {
        ItemKind[] produce = [ItemKind.Crop, ItemKind.Fruit, ItemKind.AnimalProduct, ItemKind.Product];

        Assert.All(Enumerable.Range(1, LastLevel), level => Assert.Contains(ConfItem.array, item => item.openLevel == level && produce.Contains((ItemKind)item.Subclass)));
    }

    [Fact]
    public void A_complete_farm_is_worth_building_and_nobody_wants_a_heap_of_anything()
    {
        int[] early = [2001, 2002, 2003, 2004, 2005, 1202];
        // One building of each useful kind, whatever its level, against the short list above.
        var all = ConfBuildingLimit.array.Where(limit => useful.Contains((BuildingFunctionEnum)ConfBuildingBasics.Get(limit.sn)!.FunctionType)).Select(limit => limit.sn);

        var (start, _) = Trade(early);
        var (complete, most) = Trade(all);

        Assert.True(complete > 1.2 * start, $"an order pays {complete} on a complete farm, {start} on one with five workshops");
        Assert.InRange(most, 5, 10);
    }

    [Fact]
    public void The_last_level_takes_two_weeks_and_all_land_some_sixty_days_and_the_orchard_lives_as_long()
    {
        var ids = 0L;
        var rules = new FarmRules(map, new Random(1), () => ++ids);
        var farm = rules.NewFarm(1, 0);
        var player = new SimulatedPlayer(rules, farm);
        var (day, bare, trees, grown) = (0, 0, 0, 0);
        // Ends when all land is open, or after 100 days so that a hopeless balance fails instead
        // of running on.
        for (; farm.Player.Opened.Count < map.Land.Count() && day < 100; day++)
        {
            foreach (var hour in visits)
                player.Visit((day * 24 + hour) * Hour);
            // Grown stops rising on the day the last level is reached: if that happens on the
            // thirteenth day, it stays at 12.
            if (farm.Player.Level < LastLevel)
                grown = day + 1;
            // Both sums grow day by day, so the final check says that at most one tree in ten is
            // bare on average over the whole time.
            bare += farm.Buildings.Count(TreeRules.IsBare);
            trees += farm.Buildings.Count(building => building.Tree is not null);
        }

        Assert.InRange(grown, 12, 14);
        Assert.InRange(day, 45, 70);
        Assert.InRange(bare, 0, trees / 10);
    }

    /// <summary>Sends the dragon, once a day, until it comes through.</summary>
    private static Goods Steal(FarmRules rules, Farm raider, Farm owner)
    {
        // A flight may be allowed and still bring nothing, so it is tried again a day later, when
        // the daily allowance is fresh. Clearing the thefts lets plots that were already robbed be
        // robbed again.
        for (var now = 0L; ; now += Day)
        {
            foreach (var plot in owner.Buildings)
                plot.Theft = null;
            Assert.Equal(Refusal.None, rules.Thefts.Steal(raider, owner, now, out var loot));
            if (loot is { } goods)
                return goods;
        }
    }

    private static ConfBuildingLimit Limit(int sn) => ConfBuildingLimit.Get(sn)!;

    /// <summary>What an item brings. Nobody buys feed: it brings what an animal gives for it.</summary>
    private static int Price(int item) => ConfFeed.array.Find(pen => pen.EatSn == item) is { } pen ? Price(pen.GrowSn[0]) * pen.GrowNum[0] : ConfItem.Get(item)!.price;

    /// <summary>What the player could have sold instead of using up an item.</summary>
    private static double Worth(int item) =>
        ConfItem.Get(item)!.Subclass == (int)ItemKind.Feed && ConfManufacture.array.Find(recipe => recipe.CompoundSn == item) is { } recipe ? Ingredients(recipe) / recipe.CompoundNum : Price(item);

    /// <summary>
    /// Works hand in hand with Worth, which comes back here for feed that is itself made from a
    /// recipe. Two things at 3 and one at 5 make 11.
    /// </summary>
    private static double Ingredients(ConfManufacture recipe) => recipe.RawSn.Zip(recipe.RawNum, (item, amount) => Worth(item) * amount).Sum();

    /// <summary>How many things, one after the other, are taken in a day of visits that leave no place empty.</summary>
    private static double MadeInADay(int minutes, int places)
    {
        const int days = 10;
        var (made, jobs) = (0, new List<int>());
        foreach (var now in from day in Enumerable.Range(0, days) from hour in visits select (day * 24 + hour) * 60)
        {
            // Collecting comes before refilling, because only a finished job frees its place.
            made += jobs.RemoveAll(done => done <= now);
            // Jobs run one after the other: a new one starts when the last in the queue ends, or
            // now if the queue is empty.
            while (jobs.Count < places)
                jobs.Add(Math.Max(now, jobs.LastOrDefault()) + minutes);
        }

        // An average over ten days, so that the empty start weighs little. A job of 90 minutes
        // with one place is collected at 79 of 80 visits, which gives 7.9 a day.
        return (double)made / days;
    }

    /// <summary>What an order pays on a farm of the last level with these buildings, and the most that orders and ships want of one thing.</summary>
    private (double Coins, int Most) Trade(IEnumerable<int> buildings)
    {
        var ids = 0L;
        var rules = new FarmRules(map, new Random(1), () => ++ids);
        var farm = rules.NewFarm(1, 0);
        farm.ChangePlayer(player => player.Level = LastLevel);
        farm.Buildings.Single(building => building.Sn == Dock).DoneAt = 0;
        foreach (var sn in buildings)
            farm.Add(new Building { Id = ++ids, Sn = sn });

        var (coins, wanted) = (new List<int>(), new List<Goods>());
        for (var now = 0L; now < 2000 * Hour; now += Hour)
        {
            rules.Harbour.Look(farm, now);
            // The same crate is counted again at each hour it stands there, which does no harm, as
            // only the largest amount is used.
            wanted.AddRange(farm.Harbour.Crates.Select(crate => crate.Wanted));
            // Works on a copy, because turning an order down changes the list. It also makes way
            // for new orders, so that the average rests on many and counts each once.
            foreach (var order in rules.Orders.Look(farm, now).ToList())
            {
                coins.Add(order.Coins);
                wanted.AddRange(order.Wanted);
                rules.Orders.TurnDown(farm, order.Id, now);
            }
        }

        return (coins.Average(), wanted.Max(goods => goods.Amount));
    }
}
