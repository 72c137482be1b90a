using System.Numerics;
using BrixEngine;
using Stage;
using Tests.Playing;
using Tests.Stage;

namespace Tests.Bodies;

/// <summary>The game's own people, on a stage without a window.</summary>
public abstract class FigureFixture : StageFixture
{
    private readonly Bundle people;

    protected FigureFixture()
    {
        ComponentTypes.Register(typeof(Ragdoll).Assembly);
        BuiltGame.OpenBundle("shader");
        people = BuiltGame.OpenBundle("people");
    }

    protected Template Figure(string name) => (Template)people.LoadNow(name, typeof(Template))!;

    /// <summary>A person who stands at the origin, and has been posed by her clip.</summary>
    protected SceneObject Person()
    {
        var person = Figure("person").Create();
        Frames(2);
        return person;
    }

    protected static Transform Bone(SceneObject figure, string name) => figure.FindDeep(name)!.Transform;

    /// <summary>Level ground at the height 0: a thick box, or a sheet of triangles.</summary>
    protected static void Floor(bool ofTriangles)
    {
        var floor = new SceneObject("floor");
        if (!ofTriangles)
        {
            var box = floor.Add<BoxCollider>();
            (box.Center, box.Size) = (new Vector3(0, -1, 0), new Vector3(200, 2, 200));
            return;
        }

        const int Side = 41;
        var cells = from z in Enumerable.Range(0, Side - 1) from x in Enumerable.Range(0, Side - 1) select z * Side + x;
        floor.Add<MeshCollider>().Mesh = new Mesh
        {
            Vertices = [.. Enumerable.Range(0, Side * Side).Select(i => new Vector3(i % Side - Side / 2, 0, i / Side - Side / 2) * 2.5f)],
            Indices = [.. cells.SelectMany(i => (int[])[i, i + Side, i + 1, i + 1, i + Side, i + Side + 1])],
        };
    }
}
