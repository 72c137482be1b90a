/*
 * Takes a fruit tree from planting to felling. Its state is a record on its building, replaced
 * through Farm.Change so that it is saved. BuildingRules.Create plants it, Pick works once for
 * each entry of GrowTime, and only then does Fell accept it. Depot room or payment is settled
 * before the tree changes, so a refusal leaves it as it stood.
 */
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Fruit trees: they bear a few times, then they are felled.</summary>
public sealed class TreeRules(DepotRules depots, LevelRules levels)
{
    private readonly Diamonds diamonds = new();

    /// <summary>The tree that grows from a sapling planted now, or none if the building is no tree.</summary>
    public static Tree? Planted(int sn, long now) => ConfTree.Get(sn) is { } kind ? new Tree(0, now + kind.GrowTime[0] * 1000L) : null;

    public Refusal Pick(Farm farm, long id, long now)
    {
        if (farm.Building(id) is not { Tree: { } tree } soil || ConfTree.Get(soil.Sn) is not { } kind || tree.Picked >= kind.GrowTime.Length)
            return Refusal.Impossible;
        if (tree.RipeAt > now)
            return Refusal.NotReady;

        Refusal refusal = depots.RoomFor(farm, kind.HarvesID, kind.HarvestNumber[tree.Picked]);
        if (refusal != Refusal.None)
            return refusal;

        int next = tree.Picked + 1;
        // With three grow times, picks find Picked at 0, 1 and 2. The last one leaves Picked at 3
        // and RipeAt at 0, which Pick refuses and Fell demands.
        farm.Change(soil, picked => picked.Tree = new Tree(next, next < kind.GrowTime.Length ? now + kind.GrowTime[next] * 1000L : 0));
        // The local tree is still the old record, so the index names the harvest just picked, not
        // the next.
        farm.Give(kind.HarvesID, kind.HarvestNumber[tree.Picked]);
        farm.Note(AchievementKind.FruitPicked, kind.HarvestNumber[tree.Picked]);
        levels.Reward(farm, Money.Experience, kind.HarvestExp[tree.Picked]);
        return Refusal.None;
    }

    /// <summary>Fells a tree that no longer bears.</summary>
    public Refusal Fell(Farm farm, long id)
    {
        if (farm.Building(id) is not { Tree: { } tree } soil || ConfTree.Get(soil.Sn) is not { } kind || tree.Picked < kind.GrowTime.Length)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (ConfTreeType.Get(kind.BotanyModel)!.CutTrees, 1));
        if (refusal == Refusal.None)
            farm.Remove(soil);
        return refusal;
    }

    /// <summary>Ripens the fruit at once, for diamonds.</summary>
    public Refusal Hurry(Farm farm, long id, long now)
    {
        if (farm.Building(id) is not { Tree: { } tree } soil || tree.RipeAt <= now)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(tree.RipeAt - now)));
        // Pick refuses only a RipeAt later than now, so the fruit can be picked from this very
        // moment.
        if (refusal == Refusal.None)
            farm.Change(soil, hurried => hurried.Tree = tree with { RipeAt = now });
        return refusal;
    }
}
