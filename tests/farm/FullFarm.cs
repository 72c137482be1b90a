/*
 * Opens a farm crowded with up to 600 buildings, placed at random free cells with a fixed seed.
 * The listed parts come to 508, and kind 3102 fills what is left. The object named Ready is made
 * last, once all placing is done.
 */
using BrixGame;
using Plotmere;
using Stage;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>A farm on which hardly anything more fits: 600 buildings, plots, trees and decorations.</summary>
internal sealed class FullFarm : ITestScene
{
    private const int Count = 600;

    /// <summary>Big ones first, so that all find their place.</summary>
    private static readonly (int Sn, int Count)[] parts = [(1001, 1), (1201, 4), (1204, 3), (2001, 12), (1003, 1), (3007, 4), (3006, 3), (1301, 60), (1302, 40), (1101, 200), (3001, 60), (3003, 40), (3101, 80)];

    public void Open(GameLoop loop) => Farmland.Open(static camera =>
    {
        FarmFinger.Watch(camera);
        var grid = TiledMod.GetInstance();
        var random = new Random(600);
        var cells = Enumerable.Range(0, grid.MapWidth * grid.MapHeight).Select(cell => (X: cell % grid.MapWidth, Y: cell / grid.MapWidth)).ToArray();
        foreach (var (sn, count) in parts.Append((3102, Count)))
        {
            var conf = ConfBuildingBasics.Get(sn)!;
            random.Shuffle(cells);
            // ToList picks the cells before anything of this kind is placed. Two picks may
            // therefore overlap, which is why each is tested again below. A footprint is written
            // as width * 10 + height, so 2 by 3 is 23.
            foreach (var (x, y) in cells.Where(cell => grid.PosCanBuild(cell.X, cell.Y, conf.Width * 10 + conf.Heigh)).Take(Math.Min(count, Count - Building.buildDic.Count)).ToList())
            {
                if (grid.PosCanBuild(x, y, conf.Width * 10 + conf.Heigh))
                    FarmBuilder.Place(sn, x, y);
            }
        }

        new SceneObject($"{Building.buildDic.Count} buildings").SetActive(true);
        new SceneObject("Ready").SetActive(true);
    });
}
