/*
 * Compares 100 casts through 600 boxes in the stage's physics with the same casts in a Jitter2
 * world. Build puts each box into both at the same place, 30 to a row and 3 apart. The benchmarks
 * return their hits, which keeps the casts from being dropped as unused.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Jitter2;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Stage;

namespace Bench.Stage;

/// <summary>A frame's worth of lines of sight, 100 of them, through a farm of 600 buildings; beside the same with the physics library's own tree.</summary>
[MemoryDiagnoser]
public class RayBench
{
    private const int Lines = 100;
    private readonly World world = new();
    private readonly (Vector3 From, Vector3 To)[] lines = new (Vector3, Vector3)[Lines];
    private Transform walker = null!;

    [GlobalSetup]
    public void Build()
    {
        StageReset.Run();
        walker = new SceneObject("walker").Add<SphereCollider>().Transform;
        for (var i = 0; i < 600; i++)
        {
            var place = new Vector3(i % 30 * 3, 0, i / 30 * 3);
            var box = new SceneObject("building").Add<BoxCollider>();
            box.Transform.Position = place;
            box.Size = new Vector3(1.5f, 2, 1.5f);
            var body = world.CreateRigidBody();
            body.AddShape(new BoxShape(1.5f, 2, 1.5f));
            body.Position = new JVector(place.X, place.Y, place.Z);
        }
        // The bodies are not static, so the step is short: a long one would let them fall away
        // from the places of the stage's boxes.
        world.Step(0.01f, false);
        for (var i = 0; i < Lines; i++)
            lines[i] = (new Vector3(i % 10 * 9, 8, -5), new Vector3(i / 10 * 9, -1, 50));
    }

    [Benchmark(Baseline = true)]
    public int Stage()
    {
        var hits = 0;
        foreach (var (from, to) in lines)
            hits += Physics.CastLine(from, to, out _) ? 1 : 0;
        return hits;
    }

    /// <summary>As walkers do it: a step, then a ray for the ground.</summary>
    [Benchmark]
    public int StageAfterMoves()
    {
        var hits = 0;
        foreach (var (from, to) in lines)
        {
            // Each cast thus follows a change to the stage's colliders, unlike in Stage, where
            // nothing moves between casts.
            walker.Position = from;
            hits += Physics.CastLine(from, to, out _) ? 1 : 0;
        }
        return hits;
    }

    [Benchmark]
    public int PhysicsLibrary()
    {
        var hits = 0;
        foreach (var (from, to) in lines)
        {
            // The direction keeps the line's full length, so share is a fraction of the line: 1 is
            // its end, and hits beyond that are not counted.
            var way = to - from;
            hits += world.DynamicTree.RayCast(new JVector(from.X, from.Y, from.Z), new JVector(way.X, way.Y, way.Z), null, null, out _, out _, out var share) && share <= 1 ? 1 : 0;
        }
        return hits;
    }
}
