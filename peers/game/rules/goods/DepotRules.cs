using BrixGame;
using static BrixGame.BuildingType;

namespace Peers.Game.Rules;

/// <summary>The granary and the goods depot: what fits in, and how they grow. Money lies in neither.</summary>
public sealed class DepotRules
{
    /// <summary>Nobody needs more of one thing at once, and no price overflows.</summary>
    private const int MostAtOnce = 1000;

    private readonly Diamonds diamonds = new();

    public static IReadOnlyList<BuildingTypeEnum> Kinds { get; } = [BuildingTypeEnum.Granary, BuildingTypeEnum.Goods];

    /// <summary>The depot in which an item is kept, or null for money.</summary>
    public BuildingTypeEnum? DepotOf(int item) => (StorageKind?)ConfItem.Get(item)?.StorageType switch
    {
        StorageKind.Granary => BuildingTypeEnum.Granary,
        StorageKind.Goods => BuildingTypeEnum.Goods,
        _ => null,
    };

    public int Capacity(Farm farm, BuildingTypeEnum depot) =>
        Find(farm, depot) is { } building ? GameTables.Depot(building.Sn, building.DepotLevel)?.StorageNum ?? 0 : 0;

    public int Filling(Farm farm, BuildingTypeEnum depot) =>
        farm.Items.Where(item => DepotOf(item.Key) == depot).Sum(item => item.Value);

    public Building? Find(Farm farm, BuildingTypeEnum depot) => farm.Buildings.FirstOrDefault(building => building.Sn == (int)depot);

    /// <summary>Whether so many of an item can be put away.</summary>
    public Refusal RoomFor(Farm farm, int item, int amount)
    {
        if (DepotOf(item) is not { } depot || Filling(farm, depot) + amount <= Capacity(farm, depot))
            return Refusal.None;

        return depot == BuildingTypeEnum.Granary ? Refusal.GranaryFull : Refusal.GoodsFull;
    }

    /// <summary>Takes items, money included, or nothing when there is not enough of any.</summary>
    public Refusal Pay(Farm farm, params IEnumerable<(int Item, int Amount)> price)
    {
        List<(int Item, int Amount)> parts = [.. price];
        foreach ((int item, int amount) in parts)
        {
            if (farm.Count(item) < amount)
                return item switch { Money.Coins => Refusal.NoCoins, Money.Diamonds => Refusal.NoDiamonds, _ => Refusal.NotEnough };
        }

        foreach ((int item, int amount) in parts)
            farm.Give(item, -amount);
        return Refusal.None;
    }

    public Refusal Upgrade(Farm farm, long id)
    {
        if (Size(farm, id) is not { } size)
            return Refusal.Impossible;
        if (size.UlockItem.Length == 0)
            return Refusal.TooMany;

        Refusal refusal = Pay(farm, size.UlockItem.Zip(size.UlockCost));
        if (refusal == Refusal.None)
            farm.Change(farm.Building(id)!, depot => depot.DepotLevel++);
        return refusal;
    }

    /// <summary>Buys with diamonds what a depot's next size still lacks of an item.</summary>
    public Refusal BuyMissing(Farm farm, long id, int item)
    {
        if (Size(farm, id) is not { } size || Array.IndexOf(size.UlockItem, item) is var place && place < 0)
            return Refusal.Impossible;

        int missing = size.UlockCost[place] - farm.Count(item);
        return missing > 0 ? Buy(farm, item, missing) : Refusal.None;
    }

    /// <summary>Buys goods with diamonds.</summary>
    public Refusal Buy(Farm farm, int item, int amount)
    {
        if (amount is < 1 or > MostAtOnce || DepotOf(item) is null || ConfItem.Get(item) is not { } kind)
            return Refusal.Impossible;
        if (farm.Player.Level < kind.openLevel)
            return Refusal.LevelTooLow;

        Refusal refusal = RoomFor(farm, item, amount);
        if (refusal == Refusal.None)
            refusal = Pay(farm, (Money.Diamonds, amount * Math.Max(1, diamonds.ForItem(kind))));
        if (refusal == Refusal.None)
            farm.Give(item, amount);
        return refusal;
    }

    private ConfDepot? Size(Farm farm, long id) =>
        farm.Building(id) is { DepotLevel: > 0 } depot ? GameTables.Depot(depot.Sn, depot.DepotLevel) : null;
}
