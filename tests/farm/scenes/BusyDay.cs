using Peers.Game.Rules;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>A farm that has earned the village's bonus, builds a bakery, has fed a hen, and has all the land of its level.</summary>
internal sealed class BusyDay : IPreparedFarm
{
    private const int OrderBoard = 1002, ChickenPen = 1201, Bakery = 2002;
    private const long Hour = 3_600_000;

    public void Prepare(Farm farm, Village village)
    {
        var later = village.Server.Clock.Now + Hour;
        farm.Change(First(OrderBoard), static board => board.Deliveries = 10);
        farm.Change(First(ChickenPen), pen => pen.Animals[0] = village.Server.Clock.Now + Hour / 20);
        farm.Change(FarmSettings.Build(farm, village, Bakery, 18, 34)!, site => site.DoneAt = later);
        var pieces = BrixGame.ConfUnLockCoe.array.Count(piece => BrixGame.ConfArea.Get(piece.area)!.Level <= farm.Player.Level);
        farm.ChangePlayer(player => player.Opened.UnionWith(village.Map.Land.TakeLast(pieces).Select(static piece => piece.Index)));

        Building First(int kind) => farm.Buildings.First(building => building.Sn == kind);
    }
}
