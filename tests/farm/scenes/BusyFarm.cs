using BrixGame;
using Peers.Game.Rules;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>A farm with one of everything close to the house: pens, workshops, trees, plots and decorations, as far as there is room.</summary>
internal sealed class BusyFarm : IPreparedFarm
{
    private static readonly int[] kinds = [2001, 1202, 2002, 1301, 1009, 3001, 3003, 3006, 3101, 1101, 1101, 1101, 1101];

    public void Prepare(Farm farm, Village village)
    {
        var cells = FullFarm.Cells(village.Map).ToList();
        foreach (var sn in kinds)
            _ = cells.Any(cell => FarmSettings.Build(farm, village, sn, cell.X, cell.Y) is not null);
        foreach (var item in ConfItem.array.Where(static item => item.Subclass == (int)ItemKind.Crop))
            farm.Give(item.sn, 2);
    }
}
