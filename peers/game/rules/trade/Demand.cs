using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What customers and ships ask of a farm.</summary>
public sealed class Demand(Random dice)
{
    /// <summary>What one order is worth, more or less. It grows with the farm.</summary>
    public static double Worth(Farm farm) => 16 + 2.4 * Math.Pow(farm.Player.Level, 1.75);

    /// <summary>What a raid brings, more or less: half of what an order pays.</summary>
    public static double Prize(Farm raider) => 0.6 * Worth(raider);

    /// <summary>How many of one thing somebody takes at most. Nobody wants a heap of what is cheap.</summary>
    public static int MostOfOne(Farm farm) => 5 + farm.Player.Level / 6;

    /// <summary>As much of an item as somebody takes for so much money.</summary>
    public static Goods Portion(Farm farm, ConfItem item, double worth) => new(item.sn, Math.Clamp((int)(worth / item.price), 1, MostOfOne(farm)));

    /// <summary>Everything that can be asked for: nobody is sent to build a workshop first.</summary>
    public List<ConfItem> For(Farm farm) => [.. ConfItem.array.Where(item => farm.Player.Level >= item.openLevel && IsWanted(item) && CanMake(farm, item.sn))];

    /// <summary>Picks an item, the more wanted ones more often, and takes it off the list.</summary>
    public ConfItem Take(List<ConfItem> known)
    {
        int left = dice.Next(known.Sum(Weight));
        ConfItem picked = known.First(item => (left -= Weight(item)) < 0);
        known.Remove(picked);
        return picked;

        static int Weight(ConfItem item) => ConfStoreWeight.array.Find(group => group.Subclass.Contains(item.Subclass))!.Weight;
    }

    private static bool IsWanted(ConfItem item) => ConfStoreWeight.array.Exists(group => group.Subclass.Contains(item.Subclass));

    /// <summary>Whether what brings an item forth stands on the farm, and that of all that goes into it.</summary>
    private static bool CanMake(Farm farm, int item)
    {
        (int maker, int[] parts) = (ItemKind)ConfItem.Get(item)!.Subclass switch
        {
            ItemKind.AnimalProduct when ConfFeed.array.Find(pen => pen.GrowSn.Contains(item)) is { } pen => (pen.sn, [pen.EatSn]),
            ItemKind.Fruit when ConfTree.array.Find(tree => tree.HarvesID == item) is { } tree => (tree.sn, []),
            ItemKind.Product or ItemKind.Feed when ConfManufacture.array.Find(recipe => recipe.CompoundSn == item) is { } recipe => (recipe.BuildSn, recipe.RawSn),
            _ => (0, (int[])[]),
        };
        return (maker == 0 || farm.Buildings.Any(building => building.Sn == maker && building.IsFinished && !TreeRules.IsBare(building))) && Array.TrueForAll(parts, part => CanMake(farm, part));
    }
}
