using Tests.Playing;

namespace Tests.Pages;

/// <summary>A farm with a voice house as near to its first plot as there is room.</summary>
internal sealed class ParrotKeeper : IPreparedFarm
{
    private const int Plot = 1101, VoiceHouse = 1009;

    public void Prepare(Peers.Game.Rules.Farm farm, Village village)
    {
        var plot = farm.Buildings.First(static building => building.Sn == Plot);
        var places = from x in Enumerable.Range(-2, 5) from y in Enumerable.Range(-6, 13) orderby Math.Abs(x * 2) + Math.Abs(y) select (X: plot.X + x, Y: plot.Y + y);
        _ = places.First(place => FarmSettings.Build(farm, village, VoiceHouse, place.X, place.Y) is not null);
    }
}
