using BrixGame;
using Tests.Playing;

namespace Tests.Pages;

/// <summary>A farm that has harvested enough for the first layer of that achievement.</summary>
internal sealed class LongHarvest : IPreparedFarm
{
    public void Prepare(Peers.Game.Rules.Farm farm, Village village) => farm.Note(AchievementKind.CropsHarvested, 50);
}
