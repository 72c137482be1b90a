using System.Numerics;

namespace Stage;

/// <summary>Plain shapes, one unit across and around their middle. The meshes are shared by all: change none of their values.</summary>
public static class Primitives
{
    private const int Meridians = 24, Parallels = 12;

    /// <summary>Every side shows the whole of a texture.</summary>
    public static Mesh Cube { get; } = MakeCube();

    /// <summary>A texture lies around it as a map around a globe.</summary>
    public static Mesh Sphere { get; } = MakeSphere();

    /// <summary>A square in the x-y plane, seen from before it.</summary>
    public static Mesh Quad { get; } = Weave("Quad", 1, 1, 1, static (_, uv) => (new Vector3(uv - new Vector2(0.5f), 0), -Vector3.UnitZ));

    /// <summary>Makes an object that shows a sphere and is hit as one.</summary>
    public static SceneObject CreateSphere(SceneObject? parent = null)
    {
        var thing = new SceneObject(Sphere.Name, parent);
        thing.Add<MeshRenderer>().Mesh = Sphere;
        thing.Add<SphereCollider>();
        return thing;
    }

    private static Mesh MakeCube()
    {
        Vector3[] sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ];
        return Weave("Cube", sides.Length, 1, 1, (side, uv) =>
        {
            var normal = sides[side];
            var up = normal.Y == 0 ? Vector3.UnitY : Vector3.UnitZ;
            return (normal / 2 + Vector3.Cross(normal, up) * (uv.X - 0.5f) + up * (uv.Y - 0.5f), normal);
        });
    }

    private static Mesh MakeSphere() => Weave("Sphere", 1, Meridians, Parallels, static (_, uv) =>
    {
        var (sin, cos) = MathF.SinCos(uv.X * MathF.Tau);
        var (radius, depth) = MathF.SinCos(uv.Y * MathF.PI);
        var normal = new Vector3(cos * radius, -depth, sin * radius);
        return (normal / 2, normal);
    });

    /// <summary>Makes a mesh of sheets of squares, each sheet bent to where its places in the texture belong.</summary>
    private static Mesh Weave(string name, int sheets, int columns, int rows, Func<int, Vector2, (Vector3 Point, Vector3 Normal)> bend)
    {
        var (points, normals, uvs, indices) = (new List<Vector3>(), new List<Vector3>(), new List<Vector2>(), new List<int>());
        for (var sheet = 0; sheet < sheets; sheet++)
            for (var row = 0; row <= rows; row++)
                for (var column = 0; column <= columns; column++)
                {
                    var (here, above) = (points.Count, points.Count + columns + 1);
                    if (row < rows && column < columns)
                        indices.AddRange(here, above, above + 1, here, above + 1, here + 1);
                    var uv = new Vector2((float)column / columns, (float)row / rows);
                    var (point, normal) = bend(sheet, uv);
                    points.Add(point);
                    normals.Add(normal);
                    uvs.Add(uv);
                }
        return new Mesh(name) { Vertices = [.. points], Normals = [.. normals], Uv = [.. uvs], Indices = [.. indices] };
    }
}
