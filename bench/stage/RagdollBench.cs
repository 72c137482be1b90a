/*
 * Times the first 60 frames of ten ragdolls falling on a flat mesh. A fall can't be repeated from
 * where it ended, so Push runs before each iteration: it resets the stage, makes a new loop,
 * builds ground and people and pushes them.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using BrixEngine.Editor.BrixEngine.util;
using Stage;

namespace Bench.Stage;

/// <summary>Ten people are pushed over and tumble on a ground of triangles: one frame of thirty a second, averaged over their first two seconds.</summary>
[MemoryDiagnoser]
public class RagdollBench
{
    /// <summary>
    /// Side counts the ground's points along an edge: 41 points make 40 cells, from -20 to 20.
    /// </summary>
    private const int Frames = 60, Side = 41;

    /// <summary>
    /// A parent must come before its children, as Push looks it up among the bones already made. At
    /// is relative to the parent.
    /// </summary>
    private static readonly (string Name, string Parent, Vector3 At)[] skeleton =
    [
        ("Pelvis", "", new(0, 0.7f, 0)), ("Spine1", "Pelvis", new(0, 0.16f, 0)), ("Head", "Spine1", new(0, 0.28f, 0)),
        ("L Thigh", "Pelvis", new(-0.1f, -0.05f, 0)), ("L Calf", "L Thigh", new(0, -0.26f, 0)),
        ("R Thigh", "Pelvis", new(0.1f, -0.05f, 0)), ("R Calf", "R Thigh", new(0, -0.26f, 0)),
        ("L UpperArm", "Spine1", new(-0.17f, 0.19f, 0)), ("L Forearm", "L UpperArm", new(-0.2f, 0, 0)),
        ("R UpperArm", "Spine1", new(0.17f, 0.19f, 0)), ("R Forearm", "R UpperArm", new(0.2f, 0, 0)),
    ];

    private GameLoop loop = null!;

    [IterationSetup]
    public void Push()
    {
        StageReset.Run(new VirtualClock());
        loop = new GameLoop(new NoWindow());
        // The first corner of each cell. The last row and column of points are left out, as they
        // have no neighbours beyond: the largest i is 1638, and its far corner 1680 is the last
        // vertex.
        var cells = from z in Enumerable.Range(0, Side - 1) from x in Enumerable.Range(0, Side - 1) select z * Side + x;
        new SceneObject("ground").Add<MeshCollider>().Mesh = new Mesh
        {
            Vertices = [.. Enumerable.Range(0, Side * Side).Select(i => new Vector3(i % Side - Side / 2, 0, i / Side - Side / 2))],
            Indices = [.. cells.SelectMany(i => (int[])[i, i + Side, i + 1, i + 1, i + Side, i + Side + 1])],
        };
        for (var i = 0; i < 10; i++)
        {
            var person = new SceneObject("person");
            person.Transform.Position = new Vector3(2 * i - 10, 0, 0);
            foreach (var (name, parent, at) in skeleton)
                new SceneObject("Bip01 " + name, person.FindDeep("Bip01 " + parent) ?? person).Transform.LocalPosition = at;
            // The whole skeleton must exist before this call, and the bodies are there to be
            // pushed only after it.
            person.Add<RagdollBuilder>().RagdollBuild();
            person.GetAllInChildren<Body>().ForEach(static body => body.AddImpulse(new Vector3(0, 2.5f, 4)));
        }
    }

    [Benchmark(OperationsPerInvoke = Frames)]
    public void Frame()
    {
        for (var i = 0; i < Frames; i++)
            loop.Frame();
    }
}
