using BrixGame;

namespace Peers.Game.Rules;

/// <summary>What customers and ships ask of a farm.</summary>
public sealed class Demand(Random dice)
{
    /// <summary>What one order is worth, more or less. It grows with the farm.</summary>
    public static double Worth(Farm farm) => 8 + 6 * Math.Pow(farm.Player.Level, 1.3);

    /// <summary>Everything that can be asked for: nobody is sent to build a workshop first.</summary>
    public List<ConfItem> For(Farm farm) => [.. ConfItem.array.Where(item => CanMake(farm, item))];

    /// <summary>Picks an item, the more wanted ones more often, and takes it off the list.</summary>
    public ConfItem Take(List<ConfItem> known)
    {
        int left = dice.Next(known.Sum(Weight));
        ConfItem picked = known.First(item => (left -= Weight(item)) < 0);
        known.Remove(picked);
        return picked;

        static int Weight(ConfItem item) => ConfStoreWeight.array.Find(group => group.Subclass.Contains(item.Subclass))!.Weight;
    }

    private static bool CanMake(Farm farm, ConfItem item)
    {
        if (farm.Player.Level < item.openLevel || !ConfStoreWeight.array.Exists(group => group.Subclass.Contains(item.Subclass)))
            return false;

        int maker = (ItemKind)item.Subclass switch
        {
            ItemKind.AnimalProduct => ConfFeed.array.Find(pen => pen.GrowSn.Contains(item.sn))!.sn,
            ItemKind.Fruit => ConfTree.array.Find(tree => tree.HarvesID == item.sn)!.sn,
            ItemKind.Product => ConfManufacture.array.Find(recipe => recipe.CompoundSn == item.sn)!.BuildSn,
            _ => 0,
        };
        return maker == 0 || farm.Buildings.Any(building => building.Sn == maker && building.IsFinished);
    }
}
