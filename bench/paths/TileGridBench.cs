using System.Numerics;
using BenchmarkDotNet.Attributes;
using BrixEngine.Implement;
using Builder.Levels;

namespace Bench.Paths;

/// <summary>From corner to corner of a level of tiles of 40 x 40 cells. Five tiles a side are the most that a level can have.</summary>
[MemoryDiagnoser]
public class TileGridBench
{
    private const int Side = 40;

    private readonly DetourMgr paths = new();

    [Params(1, 2, 5)]
    public int Tiles { get; set; }

    /// <summary>A fifth of the cells blocked by chance; or walls across the whole level, which make the search visit nearly every cell.</summary>
    [Params("rocks", "walls")]
    public string Obstacles { get; set; } = "";

    [GlobalSetup]
    public void Build()
    {
        var (chance, last) = (new Random(1), Tiles * Side - 1);
        paths.LoadAStar([.. Enumerable.Range(0, Tiles * Tiles).Select(i => Tile(i / Tiles, i % Tiles))]);

        AStarTile Tile(int row, int column) => new(row, column, TileGrid.Write(Side, Side, 0.75f, (x, y) => (IsBlocked(column * Side + x, row * Side + y), 1)));

        bool IsBlocked(int x, int y) => Obstacles == "rocks"
            ? x + y > 3 && x + y < 2 * last - 3 && chance.Next(5) == 0
            : y % 20 == 10 && (y / 20 % 2 == 0 ? x < last - 2 : x > 2);
    }

    [Benchmark]
    public int Path() => paths.FindStraightPath(null, new Vector3(0.4f, 1, 149.6f), new Vector3(30 * Tiles - 0.4f, 1, 150.4f - 30 * Tiles), out _);
}
