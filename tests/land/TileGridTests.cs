/*
 * Checks path finding on maps made of tiles: the bare search against a reference that tries no
 * shortcuts, then the path manager among walls, hedges and obstacles, then tiles whose data is
 * damaged or too small. Tile writes a grid as bytes, SearchOn and Load put such bytes on a map,
 * and At turns cell numbers into the scene positions that the manager takes. Rows run against the
 * z axis, so row 0 lies just below z = 150. What gets logged is compared through Problems, in the
 * order in which it came.
 */
using System.Numerics;
using BrixEngine;
using BrixEngine.Grid;
using BrixEngine.Implement;
using Builder.Levels;
using Tests.Stage;

namespace Tests.Land;

[Collection("stage")]
public sealed class TileGridTests : StageFixture
{
    /// <summary>
    /// Five tiles of 40 cells make 200 cells a side, and 200 * 0.75 is the 150 from which At counts
    /// down.
    /// </summary>
    private const int Side = 40, Cells = 5 * Side;
    private const float CellSize = 0.75f;

    /// <summary>
    /// xUnit builds a new instance for each test case, so a grid loaded in one is gone in the next.
    /// </summary>
    private readonly DetourMgr paths = new();

    [Fact]
    public void Searches_on_a_whole_map_find_the_shortest_way_and_always_the_same()
    {
        var chance = new Random(3);
        var blocked = new bool[Cells, Cells];
        // The 14000 draws may hit a cell more than once, so fewer than 35 percent of the 40000
        // cells end up blocked.
        for (var i = 0; i < Cells * Cells * 0.35f; i++)
            blocked[chance.Next(Cells), chance.Next(Cells)] = true;
        var (search, twin) = (SearchOn(blocked), SearchOn(blocked));

        for (var round = 0; round < 10; round++)
        {
            var start = FreeCell();
            // One flood from the start serves all ten goals. A goal without an entry cannot be
            // reached, and there the search has to return null.
            var lengths = LengthsFrom(start, blocked);
            foreach (var goal in Enumerable.Range(0, 10).Select(_ => FreeCell()))
            {
                var path = search.calcShortestPath(start.x, start.y, goal.x, goal.y);
                Assert.Equal(lengths.ContainsKey(goal), path is not null);
                if (path is null)
                    continue;

                Assert.All(path.Zip(path.Skip(1)), step => Assert.Contains(step.Second, StepsFrom(step.First, blocked)));
                // Only the length is held against the reference, because several ways can be
                // equally short.
                Assert.Equal(lengths[goal], path.Zip(path.Skip(1), Length).Sum(), 0.01);
                // Asked again, and asked of a twin with a history of its own, the search must
                // choose the same one among equally short ways. State left over from an earlier
                // search would show here.
                Assert.Equal(path, search.calcShortestPath(start.x, start.y, goal.x, goal.y));
                Assert.Equal(path, twin.calcShortestPath(start.x, start.y, goal.x, goal.y));
            }
        }

        Assert.All(Problems, problem => Assert.Equal("path is null", problem));

        Point FreeCell() => new Point(chance.Next(Cells), chance.Next(Cells)) is var cell && !blocked[cell.x, cell.y] ? cell : FreeCell();
    }

    [Fact]
    public void Paths_through_the_maze_never_cross_a_hedge()
    {
        var maze = Lands.OfGame("maze");
        var (rings, orchard) = (maze.Make("maze-0-grid.bytes"), maze.Make("maze-1-grid.bytes"));
        paths.LoadAStar([new(0, 0, orchard), new(0, 1, rings), new(1, 0, rings), new(1, 1, orchard)]);
        var (chance, start) = (new Random(5), new Vector3(15, 1, 104));

        for (var i = 0; i < 300; i++)
        {
            var end = At(chance.Next(2 * Side), chance.Next(2 * Side));
            // Blocked ends are skipped, so each end that is reached can serve as the next start.
            if (!paths.IsPositionWalkable(null, end))
                continue;

            Assert.Equal(DetourState.DT_SUCCESS, paths.FindStraightPath(null, start, end, out var path));
            // The end goes in with Y = 0 and comes back with 1: the height is taken from the
            // ground, not from the caller.
            Assert.Equal(end with { Y = 1 }, path![^1]);
            // A hundred samples on each leg catch a straight line that cuts a corner between two
            // walkable points.
            foreach (var (from, to) in path.Zip(path.Skip(1)))
                Assert.All(Enumerable.Range(0, 100), step => Assert.True(paths.IsPositionWalkable(null, Vector3.Lerp(from, to, step / 100f))));
            start = end;
        }

        Assert.Empty(Problems);
    }

    [Fact]
    public void A_goal_in_a_wall_is_walked_up_to_and_a_start_in_one_is_an_error()
    {
        Load(static (x, _) => x is >= 10 and <= 12);

        Assert.Equal(DetourState.DT_SUCCESS, paths.FindStraightPath(null, At(2, 5), At(11, 5), out var path));
        Assert.Equal((2, 5f), (path!.Count, path[1].Y));
        // The wall begins at 10 * 0.75 = 7.5, and the path stops a hair before it, at 7.485. Its
        // height is 5 because Tile makes row 5 that high.
        Assert.Equal(10 * CellSize - 0.015f, path[1].X, 0.01f);
        Assert.Equal(["end is null"], Problems);
        Assert.Equal((true, false), (paths.IsPositionWalkable(null, At(9, 5)), paths.IsPositionWalkable(null, At(11, 5))));
        Assert.Equal(DetourState.DT_ERR_NO_NEAR_START, paths.FindStraightPath(null, At(11, 5), At(2, 5), out path));
        Assert.Empty(path!);
        Assert.Equal(DetourState.DT_ERR_NO_PATH, paths.FindStraightPath(null, At(2, 5), new Vector3(float.NaN), out path));
    }

    [Fact]
    public void A_ray_from_the_very_border_of_a_cell_does_not_leap_over_a_wall()
    {
        Load(static (x, _) => x == 18);

        // X = 15 is exactly the border of cells 19 and 20. The ray must stop at the near face of
        // column 18, at 19 * 0.75 = 14.25.
        paths.Raycast(null, At(20, 5) with { X = 20 * CellSize }, At(2, 6), out var hit);

        Assert.Equal(19 * CellSize, hit.X, 0.03f);
    }

    /// <summary>
    /// Columns from 18 on are blocked. A free start stays, (20, 20) goes to (17, 18), and (33, 20),
    /// sixteen columns from the nearest free cell, is returned unchanged. The given height is kept
    /// in each case.
    /// </summary>
    [Theory]
    [InlineData(5, 5, 5, 5)]
    [InlineData(20, 20, 17, 18)]
    [InlineData(33, 20, 33, 20)]
    public void A_start_in_a_wall_is_moved_to_a_free_cell_nearby(int x, int y, int fixedX, int fixedY)
    {
        Load(static (column, _) => column >= 18);

        Assert.Equal(At(fixedX, fixedY) with { Y = 3 }, paths.FixStartPoint(At(x, y) with { Y = 3 }));
    }

    [Fact]
    public void A_cell_is_free_again_when_the_last_obstacle_on_it_has_gone()
    {
        Load(static (x, y) => (x, y) == (9, 10));
        var grid = paths.Detour!;
        grid.AddObstacle(At(10, 10), 2, 2);
        grid.AddObstacle(At(12, 10), 2, 2);

        // The obstacles cover columns 9 to 11 and 11 to 13. Column 11 stays blocked while the
        // second one stands, and column 9 stays blocked to the end because the tile itself blocks
        // it.
        grid.RemoveObstacle(At(10, 10), 2, 2);
        Assert.Equal(".#.###.", Row());
        grid.RemoveObstacle(At(12, 10), 2, 2);
        Assert.Equal(".#.....", Row());

        string Row() => string.Concat(Enumerable.Range(8, 7).Select(x => paths.IsPositionWalkable(null, At(x, 10)) ? '.' : '#'));
    }

    /// <summary>
    /// Both sizes of the first two rows multiply to something harmless in 32 bits: int.MaxValue
    /// squared wraps to 1, and -40 * -40 is the right 1600. So the factors need checking, not just
    /// the product. A width of 39 leaves more data than 39 * 40 cells use.
    /// </summary>
    [Theory]
    [InlineData(int.MaxValue, int.MaxValue, CellSize, 0)]
    [InlineData(-Side, -Side, CellSize, 0)]
    [InlineData(Side, Side, 0, 0)]
    [InlineData(Side, Side, float.NaN, 0)]
    [InlineData(Side, Side, CellSize, 1)]
    [InlineData(Side - 1, Side, CellSize, 0)]
    [InlineData(Side, Side, CellSize, 0, float.NaN)]
    public void A_damaged_tile_is_named_and_blocked_while_the_others_serve(int width, int height, float cellSize, int missing, float firstHeight = 0)
    {
        var whole = Tile(static (_, _) => false);
        // Twelve bytes of sizes come first, then one byte and a four-byte height for the first
        // cell. The rest is copied from index 17, less the bytes that are to be missing.
        byte[] damaged =
        [
            .. BitConverter.GetBytes(width), .. BitConverter.GetBytes(height), .. BitConverter.GetBytes(cellSize),
            whole[12], .. BitConverter.GetBytes(firstHeight), .. whole[17..^missing],
        ];

        Assert.True(paths.LoadAStar([new(0, 0, damaged) { FileName = "swamp.bytes" }, new(0, 1, whole)]));

        Assert.StartsWith("swamp.bytes is damaged", Problems[0]);
        Assert.Equal("tile invalid:0,0", Problems[1]);
        Assert.Equal((false, true, true), (paths.IsPositionWalkable(null, At(5, 5)), paths.IsPositionWalkable(null, At(45, 5)), paths.IsDetourAStar()));
        // One good tile is enough for loading to succeed. With none, it fails and the grid loaded
        // before no longer serves.
        Assert.False(paths.LoadAStar([new(0, 0, damaged)]));
        Assert.False(paths.IsDetourAStar());
    }

    [Fact]
    public void A_tile_that_is_too_small_is_blocked_beyond_its_end()
    {
        // The small tile fills only columns 40 to 43 of the map, so 42 is walkable and 46 is not.
        // Its cells have height 1, which tells them from the 0 reported where there is no cell.
        paths.LoadAStar([new(0, 0, Tile(static (_, _) => false)), new(0, 1, TileGrid.Write(4, 4, CellSize, static (_, _) => (false, 1)))]);

        Assert.Equal(["tile size invalid:0,1"], Problems);
        Assert.Equal((true, false), (paths.IsPositionWalkable(null, At(42, 2)), paths.IsPositionWalkable(null, At(46, 2))));
        Assert.Equal((0, 0), (paths.GetHeight(null, At(46, 2)), paths.GetHeight(null, At(-3, 2))));
    }

    [Fact]
    public void What_the_tile_itself_blocks_cannot_be_freed()
    {
        var tile = AStarData.Parse(Tile(static (x, y) => (x, y) == (2, 1)))!;

        // One cell is blocked by the tile, the other was never blocked: removing an obstacle that
        // nobody added must change neither. As the cells mirror each other, swapped coordinates
        // would show.
        tile.RemoveObstacle(2, 1);
        tile.RemoveObstacle(1, 2);

        Assert.Equal((AStarCell.Obstacle, AStarCell.Free), (tile.getObstacle(2, 1), tile.getObstacle(1, 2)));
    }

    /// <summary>The middle of a cell, in the scene.</summary>
    private static Vector3 At(int x, int y) => new((x + 0.5f) * CellSize, 0, 150 - (y + 0.5f) * CellSize);

    /// <summary>Each row is as high as its number.</summary>
    private static byte[] Tile(Func<int, int, bool> isBlocked) => TileGrid.Write(Side, Side, CellSize, (x, y) => (isBlocked(x, y), y));

    private static AStar SearchOn(bool[,] blocked)
    {
        var tiles = new AStarDataMgr();
        // The row of the tile comes first, then its column. Tile 7 is row 1, column 2, and takes x
        // from 80 and y from 40.
        for (var i = 0; i < 25; i++)
            tiles.initData(i / 5, i % 5, Tile((x, y) => blocked[i % 5 * Side + x, i / 5 * Side + y]));
        return new AStar(new AStarMultiTileMap(tiles, 5, 5), new DiagonalHeuristic());
    }

    private static double Length(Point a, Point b) => double.Hypot(a.x - b.x, a.y - b.y);

    /// <summary>
    /// A diagonal step is allowed unless both cells beside it are blocked. For a straight step one
    /// of those two is the cell itself, which is free, so the test lets it pass.
    /// </summary>
    private static IEnumerable<Point> StepsFrom(Point cell, bool[,] blocked)
    {
        for (var x = Math.Max(0, cell.x - 1); x <= Math.Min(Cells - 1, cell.x + 1); x++)
            for (var y = Math.Max(0, cell.y - 1); y <= Math.Min(Cells - 1, cell.y + 1); y++)
                if (!blocked[x, y] && !(blocked[x, cell.y] && blocked[cell.x, y]))
                    yield return new Point(x, y);
    }

    /// <summary>The length of the shortest way to every cell that has one, found without any estimate.</summary>
    private static Dictionary<Point, double> LengthsFrom(Point start, bool[,] blocked)
    {
        var lengths = new Dictionary<Point, double>();
        var open = new PriorityQueue<Point, double>([(start, 0)]);
        // A cell may wait in the queue several times with different lengths. The shortest comes
        // out first and is kept; TryAdd turns the later ones away.
        while (open.TryDequeue(out var cell, out var length))
            if (lengths.TryAdd(cell, length))
                foreach (var next in StepsFrom(cell, blocked).Where(next => !lengths.ContainsKey(next)))
                    open.Enqueue(next, length + Length(cell, next));
        return lengths;
    }

    private void Load(Func<int, int, bool> isBlocked) => paths.LoadAStar([new(0, 0, Tile(isBlocked))]);
}
