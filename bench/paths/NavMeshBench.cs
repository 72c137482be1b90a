using System.Numerics;
using BenchmarkDotNet.Attributes;
using BrixEngine.Implement;
using Builder.Levels;

namespace Bench.Paths;

/// <summary>From corner to corner of a hilly level with a tree on every 30 square units. The meadow is 52 wide.</summary>
[MemoryDiagnoser]
public class NavMeshBench
{
    private readonly DetourMgr paths = new();
    private byte[] navmesh = [];

    [Params(26, 52, 104, 208)]
    public int Width { get; set; }

    [GlobalSetup]
    public void Build()
    {
        var chance = new Random(1);
        var trees = Enumerable.Range(0, Width * Width / 30).Select(_ => Tree(new Vector2(2) + new Vector2(chance.NextSingle(), chance.NextSingle()) * (Width - 4)));
        navmesh = NavMeshFile.Write(new NavMeshCutter(static _ => 1).Cut([(Area.Box(Vector2.Zero, new Vector2(Width)), 1)], trees, 0.35f, 3));
        paths.LoadNavMesh(navmesh);

        static Area Tree(Vector2 at) => new([.. Enumerable.Range(0, 8).Select(side => at + new Vector2(MathF.Cos(side * MathF.PI / 4), MathF.Sin(side * MathF.PI / 4)) * 0.5f)]);
    }

    [Benchmark]
    public int Path() => paths.FindStraightPath(null, Vector3.One, new Vector3(Width - 1, 1, Width - 2), out _);

    /// <summary>What a level pays once: nothing is known yet of what is seen from where.</summary>
    [Benchmark]
    public int LoadAndFirstPath()
    {
        paths.LoadNavMesh(navmesh);
        return Path();
    }

    [Benchmark]
    public int Ray() => paths.Raycast(null, Vector3.One, new Vector3(Width - 1, 1, 1), out _);
}
