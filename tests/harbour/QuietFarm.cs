using BrixGame;
using Peers.Game.Rules;
using Tests.Playing;

namespace Tests.Harbour;

/// <summary>A farm without animals, whose bubbles would come and go by themselves, and with room for all that the dragon brings.</summary>
internal sealed class QuietFarm : IPreparedFarm
{
    public void Prepare(Farm farm, Village village)
    {
        foreach (var pen in farm.Buildings.Where(static building => building.Animals.Count > 0))
            farm.Change(pen, static emptied => emptied.Animals.Clear());
        farm.Change(farm.Buildings.First(static building => building.Sn == (int)BuildingType.BuildingTypeEnum.Granary), static granary => granary.DepotLevel = 20);
    }
}
