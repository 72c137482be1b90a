/*
 * Times one OnUpdate of OcclusionCulling among 10 or 300 trees. Build puts the trees under one
 * root, which the culling gets as its LODRoots, and calls OnStart by hand once the fields are set.
 * Frame calls OnUpdate directly, so no game loop adds its own work.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using BrixGame;
using Stage;

namespace Bench.Stage;

/// <summary>One frame of the occlusion culling, with its 100 rays, in a wood of round crowns that fills the view.</summary>
[MemoryDiagnoser]
public class OcclusionBench
{
    private OcclusionCulling culling = null!;

    [Params(10, 300)]
    public int Trees { get; set; }

    [GlobalSetup]
    public void Build()
    {
        StageReset.Run();
        var roots = new SceneObject("LODROOTS");
        // Five trees to a row, 4 apart: tree 299 stands at x 8, z 236.
        for (var i = 0; i < Trees; i++)
        {
            var tree = new SceneObject("tree", roots).Add<MeshRenderer>();
            tree.Mesh = Primitives.Sphere;
            tree.SceneObject.Add<MeshCollider>();
            (tree.Transform.Position, tree.Transform.LocalScale) = (new Vector3(i % 5 * 4 - 8, 2, i / 5 * 4), new Vector3(3.5f));
        }
        var camera = new SceneObject("camera").Add<Camera>();
        (camera.Transform.Position, camera.Transform.Euler) = (new Vector3(0, 10, -10), new Vector3(37, 0, 0));
        // The mask of -1 has every bit set, so it leaves out no layer.
        culling = camera.SceneObject.Add<OcclusionCulling>();
        (culling.LODRoots, culling.layerMsk) = (roots.Transform, -1);
        ((Behaviour)culling).OnStart();
    }

    [Benchmark]
    public void Frame() => ((Behaviour)culling).OnUpdate();
}
