using BrixGame;

namespace Peers.Game.Rules;

/// <summary>
/// The whole economy: what can be done on a farm, what it costs and what it brings. It knows no network and no clock; times
/// are milliseconds that the caller gives. One thread at a time.
/// </summary>
public sealed class FarmRules
{
    private readonly Func<long> nextId;

    public FarmRules(FarmMap map, Random dice, Func<long> nextId)
    {
        this.nextId = nextId;
        Levels = new LevelRules();
        Depots = new DepotRules();
        Land = new LandRules(map, Depots, Levels);
        Buildings = new BuildingRules(Land, Depots, Levels, nextId);
        Crops = new CropRules(Depots, Levels, dice);
        Production = new ProductionRules(Depots, Levels);
        Pens = new PenRules(Depots, Levels);
        Trees = new TreeRules(Depots, Levels);
        Orders = new OrderRules(Depots, Levels, dice);
        Shop = new ShopRules(Depots);
        Merchant = new MerchantRules();
        Harbour = new HarbourRules(Depots, Levels, dice);
        Raids = new RaidRules();
        Thefts = new TheftRules(Depots, dice);
        Players = new PlayerRules();
        Friends = new FriendRules();
        Achievements = new AchievementRules(Levels);
        Mails = new MailRules(Levels);
        Waits = new WaitRules(Orders, Shop, Merchant, Harbour, Raids);
    }

    public LevelRules Levels { get; }
    public DepotRules Depots { get; }
    public LandRules Land { get; }
    public BuildingRules Buildings { get; }
    public CropRules Crops { get; }
    public ProductionRules Production { get; }
    public PenRules Pens { get; }
    public TreeRules Trees { get; }
    public OrderRules Orders { get; }
    public ShopRules Shop { get; }
    public MerchantRules Merchant { get; }
    public HarbourRules Harbour { get; }
    public RaidRules Raids { get; }
    public TheftRules Thefts { get; }
    public PlayerRules Players { get; }
    public FriendRules Friends { get; }
    public AchievementRules Achievements { get; }
    public MailRules Mails { get; }
    public WaitRules Waits { get; }

    /// <summary>The id for a new building, on whichever farm.</summary>
    public long NextId() => nextId();

    /// <summary>Whether there is something on a farm with which others can help.</summary>
    public bool NeedsHelp(Farm farm) => farm.Buildings.Any(building => building.Tree is { Care: TreeCare.Asked }) || HarbourRules.NeedsHelp(farm);

    /// <summary>The farm of somebody who has just arrived.</summary>
    public Farm NewFarm(long id, long now)
    {
        var farm = new Farm(id);
        farm.ChangePlayer(player =>
        {
            player.Name = $"Farmer {id}";
            player.Nation = ConfState.array.Min(state => state.sn);
            player.Portrait = ConfProfilePhoto.array.Min(photo => photo.sn);
        });
        foreach ((ConfBuildingBasics kind, int x, int y) in FirstBuildings())
            PutUp(farm, kind, x, y);
        WakeUp(farm, now);

        farm.Give(Money.Coins, GameTables.Number("START_COINS"));
        farm.Give(Money.Diamonds, GameTables.Number("START_DIAMONDS"));
        if (ConfGiftBag.Get(GameTables.Number("START_GIFT_BAG")) is { } welcome)
        {
            foreach ((int item, int amount) in welcome.items.Zip(welcome.nums))
                farm.Give(item, amount);
        }
        farm.Receive(MailRules.Write(LetterKind.Welcome, now));
        return farm;
    }

    /// <summary>Farms of an earlier edition have a roadside shop and a league's buildings, none of which opens. The garden takes their place.</summary>
    public void Modernise(Farm farm)
    {
        List<Building> closed = [.. farm.Buildings.Where(building => IsClosedForGood(ConfBuildingBasics.Get(building.Sn)))];
        if (closed.Count == 0)
            return;

        closed.ForEach(farm.Remove);
        var ground = new Ground(Land);
        foreach ((ConfBuildingBasics kind, int x, int y) in FirstBuildings())
        {
            if (kind.FunctionType == (int)BuildingType.BuildingFunctionEnum.DecorationsBuild && ground.IsFree(farm, kind, x, y))
                PutUp(farm, kind, x, y);
        }
    }

    private static bool IsClosedForGood(ConfBuildingBasics? kind) => (BuildingType.BuildingFunctionEnum?)kind?.FunctionType
        is BuildingType.BuildingFunctionEnum.ShopHouse or (>= BuildingType.BuildingFunctionEnum.League and <= BuildingType.BuildingFunctionEnum.leagueDonateLog);

    /// <summary>Wheat is ripe and hens have laid, so that there is something to do at once.</summary>
    private static void WakeUp(Farm farm, long now)
    {
        foreach (Building plot in farm.Buildings
            .Where(building => ConfBuildingBasics.Get(building.Sn)!.FunctionType == (int)BuildingType.BuildingFunctionEnum.Block)
            .Take(GameTables.Number("START_RIPE_PLOTS")))
            plot.Crop = new Crop(ConfBotany.array[0].sn, now);

        if (farm.Buildings.FirstOrDefault(building => ConfFeed.Get(building.Sn) is not null) is not { } pen)
            return;
        for (int hen = GameTables.Number("START_HENS"); hen > 0; hen--)
            pen.Animals.Add(hen > 1 ? now : PenRules.Hungry);
    }

    /// <summary>What stands on a new farm, and where.</summary>
    private static IEnumerable<(ConfBuildingBasics Kind, int X, int Y)> FirstBuildings() =>
        from first in ConfFarm.array
        let kind = ConfBuildingBasics.Get(first.sn)!
        from cell in kind.Coordinate.Chunk(2)
        select (kind, (int)cell[0], (int)cell[1]);

    private void PutUp(Farm farm, ConfBuildingBasics kind, int x, int y) => farm.Add(new Building
    {
        Id = nextId(),
        Sn = kind.sn,
        X = x,
        Y = y,
        DoneAt = GameTables.StartsBroken(kind) ? Building.Broken : 0,
        DepotLevel = GameTables.Depot(kind.sn, 1) is null ? 0 : 1,
    });
}
