using Peers.Game.Rules;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>All trees of the farm have but one harvest left, and that is ripe.</summary>
internal sealed class OldOrchard : IPreparedFarm
{
    public void Prepare(Farm farm, Village village)
    {
        foreach (var soil in farm.Buildings.Where(static building => building.Tree is not null))
            farm.Change(soil, static old => old.Tree = old.Tree! with { Picked = BrixGame.ConfTree.Get(old.Sn)!.GrowTime.Length - 1, RipeAt = 0 });
    }
}
