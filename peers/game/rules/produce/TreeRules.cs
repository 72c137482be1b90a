using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Fruit trees: they bear a few times, then they are felled.</summary>
public sealed class TreeRules(DepotRules depots, LevelRules levels)
{
    private readonly Diamonds diamonds = new();

    private readonly int harvestsMore = GameTables.Number("HELP_TREE_HARVEST");

    /// <summary>The tree that grows from a sapling planted now, or none if the building is no tree.</summary>
    public static Tree? Planted(int sn, long now) => ConfTree.Get(sn) is { } kind ? new Tree(0, now + kind.GrowTime[0] * 1000L) : null;

    /// <summary>Whether a building is a tree that no longer bears.</summary>
    public static bool IsBare(Building soil) => soil.Tree is { } tree && tree.Picked >= (ConfTree.Get(soil.Sn)?.GrowTime.Length ?? 0);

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
        farm.Change(soil, picked => picked.Tree = tree with { Picked = next, RipeAt = next < kind.GrowTime.Length ? now + kind.GrowTime[next] * 1000L : 0 });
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

    /// <summary>Asks others to look after a tree that no longer bears. That works once.</summary>
    public Refusal AskForCare(Farm farm, long id, long now)
    {
        if (farm.Building(id) is not { Tree: { Care: TreeCare.None } tree } soil || !IsBare(soil))
            return Refusal.Impossible;

        farm.Change(soil, asking => asking.Tree = tree with { Care = TreeCare.Asked, AskedAt = now });
        return Refusal.None;
    }

    /// <summary>Looks after somebody else's tree.</summary>
    public Refusal CareFor(Farm helper, Farm owner, long id)
    {
        if (helper == owner || owner.Building(id) is not { Tree: { Care: TreeCare.Asked } tree } soil)
            return Refusal.Impossible;

        owner.Change(soil, helped => helped.Tree = tree with { Care = TreeCare.Given, Helper = helper.Id });
        return Refusal.None;
    }

    /// <summary>Lets a tree bear again after somebody has looked after it.</summary>
    public Refusal AcceptCare(Farm farm, long id, long now)
    {
        if (farm.Building(id) is not { Tree: { Care: TreeCare.Given } tree } soil || ConfTree.Get(soil.Sn) is not { } kind)
            return Refusal.Impossible;

        int picked = Math.Max(0, tree.Picked - harvestsMore);
        farm.Change(soil, revived => revived.Tree = tree with { Care = TreeCare.Accepted, Picked = picked, RipeAt = now + kind.GrowTime[picked] * 1000L });
        return Refusal.None;
    }

    /// <summary>Thanks whoever has looked after a tree. That works once.</summary>
    public Refusal Thank(Farm farm, long id, out long helper)
    {
        helper = 0;
        if (farm.Building(id) is not { Tree: { Helper: > 0, IsThanked: false } tree } soil)
            return Refusal.Impossible;

        helper = tree.Helper;
        farm.Change(soil, thanked => thanked.Tree = tree with { IsThanked = true });
        return Refusal.None;
    }

    /// <summary>Ripens the fruit at once, for diamonds.</summary>
    public Refusal Hurry(Farm farm, long id, long now)
    {
        if (farm.Building(id) is not { Tree: { } tree } soil || tree.RipeAt <= now)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(tree.RipeAt - now)));
        if (refusal == Refusal.None)
            farm.Change(soil, hurried => hurried.Tree = tree with { RipeAt = now });
        return refusal;
    }
}
