using BrixGame;
using Plotmere;

namespace Peers.Game.Rules;

/// <summary>The land on which every farm begins. The client reads the same file, so both know every tree by the same number.</summary>
public sealed class FarmMap
{
    private readonly HashSet<(int, int)> ground = [];
    private readonly Dictionary<(int, int), Obstacle> trees = [];
    private readonly Dictionary<(int, int), Obstacle> land = [];

    /// <param name="text">The map file.</param>
    public FarmMap(string text)
    {
        var grid = new TiledMod();
        grid.LoadMapByInfo(text);
        (Width, Height) = (grid.MapWidth, grid.MapHeight);
        for (int y = 0; y < Height; y++)
        {
            for (int x = 0; x < Width; x++)
            {
                if (grid.ClickTerrain(x, y, out _))
                    ground.Add((x, y));
            }
        }

        Place(trees, grid.InitObstacleTreeInfo(Kinds(areLand: false), []), item => grid.GetBuildingPosData(item.PosX, item.PosY, item.ConfData.Width, item.ConfData.Height));
        Place(land, grid.InitObstacleLandInfo(Kinds(areLand: true), []), item =>
            grid.GetBuildingPosDataByRow(item.PosX, item.PosY, item.ConfData.Width, item.ConfData.Height).Where((_, i) => item.ConfData.InfoData![i] != 0));
    }

    public int Width { get; }
    public int Height { get; }

    /// <summary>Everything that can be cleared away.</summary>
    public IEnumerable<Obstacle> Trees => trees.Values.Distinct();

    /// <summary>All pieces of land that open one after the other.</summary>
    public IEnumerable<Obstacle> Land => land.Values.Distinct();

    /// <summary>Whether anything can ever stand on a cell.</summary>
    public bool IsGround((int X, int Y) cell) => ground.Contains(cell);

    public Obstacle? TreeAt((int X, int Y) cell) => trees.GetValueOrDefault(cell);

    public Obstacle? LandAt((int X, int Y) cell) => land.GetValueOrDefault(cell);

    private static Dictionary<int, ObstacleConfData> Kinds(bool areLand) => ConfUnLock.array.Where(kind => kind.isArea == areLand).ToDictionary(kind => kind.sn, kind => new ObstacleConfData
    {
        Gid = kind.sn,
        Width = kind.width,
        Height = kind.height,
        InfoData = areLand ? kind.DataInfo : null,
        confUnlock = kind,
    });

    private static void Place(Dictionary<(int, int), Obstacle> places, List<ObstacleItem> items, Func<ObstacleItem, IEnumerable<Point>> cells)
    {
        foreach (ObstacleItem item in items)
        {
            var obstacle = new Obstacle(item.Index, item.PosX, item.PosY, item.ConfData.confUnlock!, [.. cells(item).Select(cell => (cell.X, cell.Y))]);
            foreach ((int, int) cell in obstacle.Cells)
                places[cell] = obstacle;
        }
    }
}
