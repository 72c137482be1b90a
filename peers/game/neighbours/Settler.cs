/*
 * Builds the farm on which a neighbour starts, and hands it back for the caller to save. Settle
 * takes a new farm from FarmRules, gives it the neighbour's looks, and opens land before it
 * searches for room. It then reserves the ground of the first buildings and sets down the
 * neighbour's own kinds in list order, each at the nearest place that fits. Build and Reserve
 * share the set of taken cells, so every building narrows the choice for the next.
 */
using BrixGame;
using Peers.Game.Rules;
using static BrixGame.BuildingType;
using Building = Peers.Game.Rules.Building;

namespace Peers.Game.Neighbours;

/// <summary>Lays out a neighbour's farm: plots side by side, everything else with a path around it, close to the house.</summary>
public sealed class Settler(FarmRules rules, FarmMap map)
{
    /// <summary>
    /// Level 5 opens 2 + 5 / 2 = 4 pieces of land, level 16 opens 10.
    /// </summary>
    private const int FirstPieces = 2, LevelsAPiece = 2;

    /// <summary>
    /// Never emptied, so each farm needs a Settler of its own.
    /// </summary>
    private readonly HashSet<(int, int)> taken = [];

    public Farm Settle(long id, Neighbour neighbour, long now)
    {
        Farm farm = rules.NewFarm(id, now);
        farm.ChangePlayer(player => (player.Name, player.Level, player.Nation, player.Portrait) = (neighbour.Name, neighbour.Level, neighbour.Nation, neighbour.Portrait));
        farm.ChangePage(farm.Stall, stall => stall.Slogan = neighbour.Slogan);

        (double X, double Y) home = Middle(farm.Buildings.First(building => Function(building.Sn) == BuildingFunctionEnum.MainHouse));
        OpenLand(farm, home, FirstPieces + neighbour.Level / LevelsAPiece);
        foreach (Building first in farm.Buildings)
        {
            // Has to come before the first Build, or new buildings could block the paths around
            // these.
            Reserve(first);
            // A first building whose required level the neighbour has reached counts as finished;
            // the others keep the state that NewFarm gave them.
            if (neighbour.Level >= ConfBuildingLimit.Get(first.Sn)!.PreconditionValue[0])
                first.DoneAt = 0;
        }

        (int X, int Y)[] places =
        [
            .. from x in Enumerable.Range(0, map.Width)
               from y in Enumerable.Range(0, map.Height)
               where rules.Land.IsFree(farm, (x, y))
               orderby Distance(home, (x, y))
               select (x, y),
        ];
        // Earlier kinds get the places closer to the house, so the order of the list shapes the
        // farm.
        foreach (int kind in neighbour.Buildings)
            Build(farm, kind, places, now);
        return farm;
    }

    /// <summary>Opens the nearest land, and clears it and everything around the house.</summary>
    private void OpenLand(Farm farm, (double, double) home, int pieces)
    {
        Obstacle[] opened = [.. map.Land.OrderBy(piece => Distance(home, (piece.X, piece.Y))).Take(pieces)];
        // A tree that reaches even one cell into land still closed stays; trees wholly outside
        // closed land are cleared.
        HashSet<(int, int)> closed = [.. map.Land.Except(opened).SelectMany(piece => piece.Cells)];
        farm.ChangePlayer(player =>
        {
            player.Opened.UnionWith(opened.Select(piece => piece.Index));
            player.Cleared.UnionWith(map.Trees.Where(tree => !closed.Overlaps(tree.Cells)).Select(tree => tree.Index));
        });
    }

    private void Build(Farm farm, int sn, (int X, int Y)[] places, long now)
    {
        ConfBuildingBasics kind = ConfBuildingBasics.Get(sn)!;
        // Plots lie where a plot is already.
        bool isPlot = Function(sn) == BuildingFunctionEnum.Block;
        (double, double)? field = isPlot ? Middle(farm.Buildings.First(building => building.Sn == sn)) : null;
        // The other kinds take the places as sorted around the house. If none fits, the loop runs
        // out and the building is left out.
        foreach ((int x, int y) in isPlot ? places.OrderBy(place => Distance(field!.Value, place)) : places.AsEnumerable())
        {
            // The places were listed before anything was built, and paths are known only to the
            // taken set, so every cell is checked again.
            if (!Ground.Cells(x, y, kind.Width, kind.Heigh).All(cell => rules.Land.IsFree(farm, cell) && !taken.Contains(cell)))
                continue;

            var building = new Building { Id = rules.NextId(), Sn = sn, X = x, Y = y, Tree = TreeRules.Planted(sn, now) };
            // Pens start with all their animals, hungry; a kind without a feed row gets none.
            for (int i = ConfFeed.Get(sn)?.MaxNum ?? 0; i > 0; i--)
                building.Animals.Add(PenRules.Hungry);
            farm.Add(building);
            Reserve(building);
            return;
        }
    }

    /// <summary>Keeps free what a building covers, and a path around it.</summary>
    private void Reserve(Building building)
    {
        ConfBuildingBasics kind = ConfBuildingBasics.Get(building.Sn)!;
        taken.UnionWith(Ground.Cells(building.X, building.Y, kind.Width, kind.Heigh));
        // The wider area begins one cell further left and is two longer each way: a 2 by 3
        // building reserves 4 by 5. Plots and decorations get no path, so they can touch each
        // other.
        if (Function(building.Sn) is not (BuildingFunctionEnum.Block or BuildingFunctionEnum.DecorationsBuild))
            taken.UnionWith(Ground.Cells(building.X - 1, building.Y, kind.Width + 2, kind.Heigh + 2));
    }

    private static BuildingFunctionEnum Function(int sn) => (BuildingFunctionEnum)ConfBuildingBasics.Get(sn)!.FunctionType;

    private static (double X, double Y) Middle(Building building) => Middle((building.X, building.Y));

    // Rows lie a quarter of a cell's width apart, and every other row is shifted by half a cell.
    private static (double X, double Y) Middle((int X, int Y) cell) => (cell.X + (cell.Y & 1) * 0.5, cell.Y * 0.25);

    private static double Distance((double X, double Y) from, (int X, int Y) cell)
    {
        (double x, double y) = Middle(cell);
        // Squared, so good only for comparing. Height counts double: from cell (3, 1), both (5, 1)
        // and (3, 5) come to 4.
        return Math.Pow(x - from.X, 2) + Math.Pow(2 * (y - from.Y), 2);
    }
}
