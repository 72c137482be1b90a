/*
 * Prepares a farm whose achievements stand at different stages, by writing the counts and reward
 * times directly into its deeds. The goods given first are there so that an order can be
 * delivered, which completes the one achievement that is a single step short.
 */
using BrixGame;
using Tests.Playing;

namespace Tests.Pages;

/// <summary>A farm on which one achievement is finished, two wait to be collected, and one more order earns the next.</summary>
internal sealed class NearlyAchieved : IPreparedFarm
{
    public void Prepare(Peers.Game.Rules.Farm farm, Village village)
    {
        // Items that belong to no depot are left out.
        foreach (var item in ConfItem.array.Where(item => village.Server.Rules.Depots.DepotOf(item.sn) is not null))
            farm.Give(item.sn, 30);
        farm.ChangePage(farm.Deeds, deeds =>
        {
            deeds.Counts[AchievementKind.OrdersDelivered] = Target(AchievementKind.OrdersDelivered, 1) - 1;
            deeds.Counts[AchievementKind.WheatHarvested] = Target(AchievementKind.WheatHarvested, 2);
            deeds.Counts[AchievementKind.AnimalsFed] = Target(AchievementKind.AnimalsFed, 1);
            deeds.Counts[AchievementKind.CropsHarvested] = Target(AchievementKind.CropsHarvested, 1) / 2;
            deeds.Counts[AchievementKind.EggsCollected] = Target(AchievementKind.EggsCollected, 3);
            // Three reward times, one for each layer reached, make this achievement finished
            // rather than waiting.
            deeds.Rewarded[AchievementKind.EggsCollected] = [.. Enumerable.Repeat(village.Server.Clock.Now, 3)];
        });
    }

    /// <summary>
    /// Layers count from 1 and the array from 0, so layer 3 reads Target[2].
    /// </summary>
    private static int Target(AchievementKind deed, int layer) => ConfAchievementTerms.Get((int)deed)!.Target[layer - 1];
}
