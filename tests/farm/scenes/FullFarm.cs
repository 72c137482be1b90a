/*
 * Fills a farm up to 600 buildings for a heavy scene. Prepare opens the land, shuffles a list of
 * kinds and puts each on the first cell that takes it, going by the order of Cells: outwards from
 * (17, 30), with y counting a quarter of x. Cover then strikes the used cells from the shared
 * list, and Enliven gives the building animals, a job or a crop. The random numbers have a fixed
 * seed, so the layout does not change from run to run on the same starting farm.
 */
using System.Numerics;
using BrixGame;
using Peers.Game.Rules;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>A farm of 600 buildings around the house: crops at every stage, pens full of animals, workshops at work, trees and decorations.</summary>
internal sealed class FullFarm : IPreparedFarm
{
    private const int Count = 600;
    private const int Hedge = 3102;

    private static readonly (int Sn, int Count)[] parts =
    [
        (1201, 4), (1204, 3), .. Enumerable.Range(2001, 13).Select(static workshop => (workshop, 1)), (3007, 4), (3006, 3), (1301, 40),
        (1302, 40), (1305, 20), (1101, 200), (3001, 60), (3003, 40), (3101, 80),
    ];

    /// <summary>All cells, from the middle of the first view outwards.</summary>
    public static IEnumerable<(int X, int Y)> Cells(Peers.Game.Rules.FarmMap map) =>
        from y in Enumerable.Range(0, map.Height)
        from x in Enumerable.Range(0, map.Width)
        orderby Vector2.Distance(new Vector2(x, y / 4f), new Vector2(17, 30 / 4f))
        select (x, y);

    public void Prepare(Farm farm, Village village)
    {
        FarmSettings.OpenLand(farm, village.Map);
        var dice = new Random(Count);
        // The parts add up to 507 and hedges fill the rest. A farm that starts with 10 buildings
        // gets 590 more, 83 of them hedges.
        int[] kinds = [.. parts.SelectMany(static part => Enumerable.Repeat(part.Sn, part.Count)).Concat(Enumerable.Repeat(Hedge, Count)).Take(Count - farm.Buildings.Count)];
        dice.Shuffle(kinds);

        // Listed after the land is opened, and as a real list, since Cover removes cells from it.
        var free = Cells(village.Map).Where(cell => village.Server.Rules.Land.IsFree(farm, cell)).ToList();
        foreach (var building in farm.Buildings)
            Cover(free, building);
        foreach (var sn in kinds)
        {
            // Select is lazy, so Build is tried cell by cell and stops at the first that gives a
            // building; null means that the kind does not go there. The search has ended before
            // Cover changes the list. First throws if no cell is left that fits.
            var building = free.Select(cell => FarmSettings.Build(farm, village, sn, cell.X, cell.Y)).First(static built => built is not null)!;
            Cover(free, building);
            Enliven(building, dice, village.Server.Clock.Now);
        }
    }

    private static void Cover(List<(int X, int Y)> free, Peers.Game.Rules.Building building)
    {
        var kind = ConfBuildingBasics.Get(building.Sn)!;
        foreach (var cell in Ground.Cells(building.X, building.Y, kind.Width, kind.Heigh))
            free.Remove(cell);
    }

    private static void Enliven(Peers.Game.Rules.Building building, Random dice, long now)
    {
        // Times are in milliseconds: the pen is filled to its maximum with animals that are due in
        // one hour, as is the job below.
        if (ConfFeed.Get(building.Sn) is { } pen)
            building.Animals.AddRange(Enumerable.Repeat(now + 3_600_000, pen.MaxNum));
        if (ConfManufacture.array.FirstOrDefault(made => made.BuildSn == building.Sn) is { } recipe)
            building.Jobs.Add(new Peers.Game.Rules.Job(recipe.Sn, now + 3_600_000));
        if (ConfBuildingBasics.Get(building.Sn)!.FunctionType != (int)BuildingType.BuildingFunctionEnum.Block)
            return;

        var crop = ConfBotany.array[dice.Next(ConfBotany.array.Count)];
        // GrowTime is in seconds. With 300, the offset runs from -100 to 299 seconds, so about a
        // quarter of such crops are ripe already and the others are spread over their growth.
        building.Crop = new Peers.Game.Rules.Crop(crop.sn, now + dice.Next(-crop.GrowTime / 3, crop.GrowTime) * 1000L);
    }
}
