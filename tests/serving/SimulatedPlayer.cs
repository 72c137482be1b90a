/*
 * Plays a farm by calling the server's rules directly, on a virtual clock. Play and Visit repeat
 * Round, which collects, delivers, ships, plans, puts buildings to work and then spends on land,
 * buildings and depots. Each scripted move hands its Refusal to Try: a refused move costs nothing,
 * a granted one moves Now on by a tap, so a round in which Now stood still had nothing to do.
 * PlanWhatIsMissing has to run before Employ, since Employ and Sow choose their work by the
 * shortages it leaves in missing.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;
using Tests.Tables;
using Building = Peers.Game.Rules.Building;

namespace Tests.Serving;

/// <summary>
/// Plays a farm as an eager beginner does: takes what is ready, delivers what is wanted, makes what is missing, builds what the coins allow.
/// Every tap takes a second and a half of virtual time; with nothing to do, the player waits for whatever is ready next.
/// </summary>
internal sealed class SimulatedPlayer(FarmRules rules, Farm farm)
{
    private const long Tap = 1500;
    private const long Minute = 60_000;

    private static readonly FarmMap map = new(GameData.Map);

    /// <summary>Seeds of each crop that are kept when an order asks for all of them.</summary>
    private const int Reserve = 2;

    /// <summary>Goods of each kind that he makes for those who have not asked yet.</summary>
    private const int Stock = 2;

    /// <summary>
    /// The shortage of each item, rebuilt by every round's plan and lowered as jobs start and crops
    /// are sown. It can fall below zero, which puts a crop behind the others in Sow.
    /// </summary>
    private readonly Dictionary<int, int> missing = [];

    /// <summary>When each order was first seen.</summary>
    private readonly Dictionary<Order, long> since = [];

    public long Now { get; private set; }

    public long Waited { get; private set; }

    public int Delivered { get; private set; }

    public int TurnedDown { get; private set; }

    /// <summary>The names of the requests that his moves have stood for.</summary>
    public HashSet<string> Requests { get; } = [];

    /// <summary>Plays until a level is reached, or the time is over.</summary>
    public void Play(int level, long end)
    {
        // Both limits are checked between rounds only, so a long round or a wait can carry Now
        // past the end.
        while (farm.Player.Level < level && Now < end)
        {
            if (Round())
                continue;

            // Nothing to tap: look again when something has got ready.
            var next = Math.Min(NextEvent(), Now + 5 * Minute);
            // NextEvent looks at buildings alone, not at orders or ships, so the wait is capped at
            // 300,000 ms. The cap also applies when no building has a time ahead and NextEvent
            // gives long.MaxValue.
            Waited += next - Now;
            Now = next;
        }
    }

    /// <summary>Looks in at some time, and does all that there is to do just then.</summary>
    public void Visit(long time)
    {
        Now = Math.Max(Now, time);
        while (Round())
            continue;
    }

    private bool Round()
    {
        var before = Now;
        // The server does this by itself for everybody who is online.
        rules.Merchant.Pass(farm, Now);
        foreach (var building in farm.Buildings.ToList())
            Collect(building);
        Deliver();
        Ship();
        PlanWhatIsMissing();
        foreach (var building in farm.Buildings.ToList())
            Employ(building);
        // Land that is cleared or opened here can be built on in the same round.
        MakeRoom();
        Build();
        Upgrade();
        return Now > before;
    }

    /// <summary>
    /// A crop is its own seed, and Sow needs one in stock. So 3 of a crop are given away only from
    /// a stock of 5, but 3 of other goods from a stock of 3.
    /// </summary>
    private static int ReserveOf(int item) => ConfBotany.Get(item) is null ? 0 : Reserve;

    private void Collect(Building building)
    {
        if (building.DoneAt > 0)
            Try<CSBuildingDone>(rules.Buildings.Finish(farm, building.Id, Now));
        if (building.Crop is not null)
            Try<CSSoilPlantMature>(rules.Crops.Harvest(farm, building.Id, Now, out _));
        while (building.Jobs.Count > 0 && Try<CSManufactureItemChange>(rules.Production.Collect(farm, building.Id, Now, out _)))
            continue;
        for (var animal = 0; animal < building.Animals.Count; animal++)
            Try<CSFeedGrow>(rules.Pens.Collect(farm, building.Id, animal, Now));
        // Felling is tried whenever picking is refused; the rules decide whether the tree may go.
        if (building.Tree is not null && !Try<CSTreeMature>(rules.Trees.Pick(farm, building.Id, Now)))
            Try<CSTreeClear>(rules.Trees.Fell(farm, building.Id));
    }

    private void Deliver()
    {
        foreach (var order in rules.Orders.Look(farm, Now).ToList())
        {
            // An order that is not delivered gets its entry in since before the outer lookup reads
            // it, so its first difference is 0. If that happens at 600,000 ms, the order is turned
            // down only once Now is past 2,400,000.
            if (order.Wanted.TrueForAll(goods => farm.Count(goods.Item) - goods.Amount >= ReserveOf(goods.Item))
                && Try<CSOrderDispatch>(rules.Orders.Deliver(farm, order.Id, Now)))
                Delivered++;
            else if (Now - since.GetValueOrDefault(order, since[order] = since.GetValueOrDefault(order, Now)) > 30 * Minute
                && Try<CSOrderDel>(rules.Orders.TurnDown(farm, order.Id, Now)))
                TurnedDown++;
        }

        Try<CSOrderGetReward>(rules.Orders.TakeBonus(farm, out _));
    }

    private void Ship()
    {
        // The client asks for this without its scripts.
        if (farm.Buildings.FirstOrDefault(building => building.DoneAt == Building.Broken) is { } dock && rules.Buildings.Repair(farm, dock.Id) == Refusal.None)
            Now += Tap;
        // The server does this by itself, too.
        rules.Harbour.Look(farm, Now);
        // Stock is compared for all crates before the first is filled, so Fill has to answer
        // whether a later crate can still have the same goods.
        foreach (var crate in farm.Harbour.Crates.FindAll(crate => farm.Count(crate.Wanted.Item) - crate.Wanted.Amount >= ReserveOf(crate.Wanted.Item)))
            Try<CSShipFinishItem>(rules.Harbour.Fill(farm, farm, crate.Id, Now));
        Try<CSShipGo>(rules.Harbour.Sail(farm, Now, out _));
    }

    /// <summary>What the orders, ships and the animals ask for, down to the crops, less what is there or on its way.</summary>
    private void PlanWhatIsMissing()
    {
        missing.Clear();
        // A copy that Want uses up, so that no unit is promised twice. Earlier claims go first:
        // animals, orders, crates, then goods for stock.
        var left = farm.Items.ToDictionary();
        foreach (var building in farm.Buildings)
        {
            // The plan counts on 2 from a growing crop, and Sow takes the same 2 off missing; the
            // two numbers belong together.
            if (building.Crop is { } crop)
                left[crop.Sn] = left.GetValueOrDefault(crop.Sn) + 2;
            foreach (var job in building.Jobs)
                left[ConfManufacture.Get(job.Recipe)!.CompoundSn] = left.GetValueOrDefault(ConfManufacture.Get(job.Recipe)!.CompoundSn) + ConfManufacture.Get(job.Recipe)!.CompoundNum;
        }

        foreach (var pen in farm.Buildings.Where(building => building.Animals.Count > 0))
            Want(ConfFeed.Get(pen.Sn)!.EatSn, pen.Animals.Count);
        foreach (var goods in rules.Orders.Look(farm, Now).Where(order => order.OpenAt <= Now).SelectMany(order => order.Wanted))
            Want(goods.Item, goods.Amount);
        foreach (var crate in farm.Harbour.Crates.Where(crate => !crate.IsFull))
            Want(crate.Wanted.Item, crate.Wanted.Amount);
        foreach (var recipe in ConfManufacture.array.Where(recipe => ConfItem.Get(recipe.CompoundSn)!.openLevel <= farm.Player.Level && farm.CountBuildings(recipe.BuildSn) > 0))
            Want(recipe.CompoundSn, Stock);

        // Uses up what is left, books the rest as missing and asks for its raw materials in turn.
        // With 5 wanted, 2 left and 2 made per batch, 3 are missing, which takes (3 + 2 - 1) / 2 =
        // 2 batches; a raw material used 3 to a batch is then wanted 6 times. It ends at items
        // that are covered or have no recipe, so recipes must not lead back to themselves.
        void Want(int item, int amount)
        {
            var taken = Math.Min(amount, left.GetValueOrDefault(item));
            left[item] = left.GetValueOrDefault(item) - taken;
            if (taken == amount)
                return;

            missing[item] = missing.GetValueOrDefault(item) + amount - taken;
            if (ConfManufacture.array.Find(recipe => recipe.CompoundSn == item) is not { } made)
                return;
            foreach (var (raw, number) in made.RawSn.Zip(made.RawNum))
                Want(raw, number * ((amount - taken + made.CompoundNum - 1) / made.CompoundNum));
        }
    }

    private void Employ(Building building)
    {
        if (!building.IsFinished)
            return;

        if (ConfFeed.Get(building.Sn) is { } pen)
        {
            // At a price of 50 he buys only with more than 100 coins. Buying comes before feeding,
            // so that a new animal can be fed in the same round.
            while (farm.Count(Money.Coins) > 2 * pen.CostNum && Try<CSFeedCreate>(rules.Pens.Buy(farm, building.Id)))
                continue;
            for (var animal = 0; animal < building.Animals.Count; animal++)
                Try<CSFeedEat>(rules.Pens.Feed(farm, building.Id, animal, Now));
        }

        foreach (var recipe in ConfManufacture.array.Where(recipe => recipe.BuildSn == building.Sn && missing.GetValueOrDefault(recipe.CompoundSn) > 0))
        {
            // The shortage is shared by all buildings, so a second one of the kind starts only
            // what the first has left open. With 3 missing and 2 per batch it goes 3, 1, -1: two
            // jobs, unless the rules refuse sooner.
            while (missing[recipe.CompoundSn] > 0 && Try<CSManufacture>(rules.Production.Start(farm, building.Id, recipe.Sn, Now)))
                missing[recipe.CompoundSn] -= recipe.CompoundNum;
        }

        if (building.Crop is null && ConfBuildingBasics.Get(building.Sn)!.FunctionType == (int)BuildingType.BuildingFunctionEnum.Block)
            Sow(building);
    }

    /// <summary>
    /// Picks the crop that is missing most and, among equals, the one with the smallest stock. A
    /// shortage of 3 takes two plots (3, 1, -1) before a crop with none missing is preferred. An
    /// empty plot is sown even if nothing is missing.
    /// </summary>
    private void Sow(Building plot)
    {
        var crop = ConfBotany.array
            .Where(crop => ConfItem.Get(crop.sn)!.openLevel <= farm.Player.Level && farm.Count(crop.sn) > 0)
            .OrderByDescending(crop => missing.GetValueOrDefault(crop.sn))
            .ThenBy(crop => farm.Count(crop.sn))
            .FirstOrDefault();
        if (crop is not null && Try<CSSoilPlant>(rules.Crops.Sow(farm, plot.Id, crop.sn, Now)))
            missing[crop.sn] = missing.GetValueOrDefault(crop.sn) - 2;
    }

    private void Build()
    {
        foreach (var limit in ConfBuildingList.array.SelectMany(page => page.BuildingId).Select(sn => ConfBuildingLimit.Get(sn)!))
        {
            var kind = ConfBuildingBasics.Get(limit.sn)!;
            var useful = (BuildingType.BuildingFunctionEnum)kind.FunctionType is BuildingType.BuildingFunctionEnum.Production or BuildingType.BuildingFunctionEnum.Incubation
                or BuildingType.BuildingFunctionEnum.Block or BuildingType.BuildingFunctionEnum.FruitTree;
            // Only level and coins are checked here; any other limit is left to Create, whose
            // refusal makes Place give up.
            if (useful && limit.PreconditionValue[0] <= farm.Player.Level && farm.Count(Money.Coins) >= limit.Value[0])
                Place(kind);
        }
    }

    private void Place(ConfBuildingBasics kind)
    {
        for (var y = 0; y < map.Height; y++)
        {
            for (var x = 0; x < map.Width; x++)
            {
                if (!rules.Land.IsFree(farm, (x, y)))
                    continue;

                var refusal = rules.Buildings.Create(farm, kind.sn, x, y, fromStorage: false, Now, out _);
                // NoRoom depends on the place, so the search goes on to the next cell; with any
                // other refusal, more cells are not worth trying.
                if (Try<CSBuildingCreate>(refusal) || refusal != Refusal.NoRoom)
                    return;
            }
        }
    }

    private void MakeRoom()
    {
        foreach (var tree in map.Trees)
            Try<CSMapClear>(rules.Land.Clear(farm, tree.X, tree.Y));
        foreach (var piece in map.Land)
            Try<CSMapUnlock>(rules.Land.Open(farm, piece.X, piece.Y));
    }

    private void Upgrade()
    {
        foreach (var depot in farm.Buildings.Where(building => building.DepotLevel > 0).ToList())
            Try<CSDepotUpGrade>(rules.Depots.Upgrade(farm, depot.Id));
    }

    /// <summary>
    /// A missing crop, tree or job counts as 0, which the filter drops along with times already
    /// past, so the result lies ahead of Now and a wait is never zero.
    /// </summary>
    private long NextEvent() => farm.Buildings
        .SelectMany(building => building.Animals.Append(building.DoneAt).Append(building.Crop?.RipeAt ?? 0).Append(building.Tree?.RipeAt ?? 0).Append(building.Jobs.Count > 0 ? building.Jobs[0].DoneAt : 0))
        .Where(time => time > Now)
        .DefaultIfEmpty(long.MaxValue)
        .Min();

    /// <typeparam name="TRequest">What a screen sends for this move.</typeparam>
    private bool Try<TRequest>(Refusal refusal)
    {
        // The rule has already run, at the old Now, when its answer arrives here as an argument.
        if (refusal != Refusal.None)
            return false;

        Requests.Add(typeof(TRequest).Name);
        Now += Tap;
        return true;
    }
}
