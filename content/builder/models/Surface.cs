using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>The skin of a solid: points and triangles, clockwise as seen from outside.</summary>
internal sealed class Surface
{
    public List<Vector3> Points { get; } = [];

    public List<(int A, int B, int C)> Triangles { get; } = [];

    /// <summary>Faces that meet at a greater angle show an edge.</summary>
    public float EdgeDegrees { get; set; } = 52;

    /// <summary>Whether it has an inside.</summary>
    public bool IsClosed { get; init; } = true;

    public Bounds Bounds => new(Points.Aggregate(Vector3.Min), Points.Aggregate(Vector3.Max));

    /// <summary>Where a triangle looks; twice as long as its area is large.</summary>
    public Vector3 Facing(int a, int b, int c) => Vector3.Cross(Points[b] - Points[a], Points[c] - Points[a]);

    public void Add(int a, int b, int c)
    {
        // Rows that end in one point make triangles without an area.
        if (Points[a] != Points[b] && Points[b] != Points[c] && Points[c] != Points[a])
            Triangles.Add((a, b, c));
    }

    /// <summary>Joins rows of points, each running round the solid, from bottom to top.</summary>
    /// <param name="start">The first point of the first row.</param>
    public void Join(int start, int rows, int row)
    {
        for (var y = 0; y < rows - 1; y++)
            for (var i = 0; i < row; i++)
            {
                var (a, b) = (start + y * row + i, start + y * row + (i + 1) % row);
                Add(a, a + row, b + row);
                Add(a, b + row, b);
            }
    }

    /// <summary>Turns the surface into its mirror image.</summary>
    public Surface Mirrored()
    {
        var copy = new Surface { EdgeDegrees = EdgeDegrees };
        foreach (var p in Points)
            copy.Points.Add(p with { X = -p.X });
        foreach (var (a, b, c) in Triangles)
            copy.Triangles.Add((a, c, b));
        return copy;
    }

    /// <summary>The normal at every corner of every triangle: an average over the faces around it that do not stand at an edge, larger faces counting more.</summary>
    public Vector3[] CornerNormals()
    {
        var sharpest = MathF.Cos(float.DegreesToRadians(EdgeDegrees));
        var faces = new Vector3[Triangles.Count];
        var around = new Dictionary<Vector3, List<int>>();
        for (var i = 0; i < faces.Length; i++)
        {
            var (a, b, c) = Triangles[i];
            faces[i] = Facing(a, b, c);
            foreach (var point in (ReadOnlySpan<int>)[a, b, c])
            {
                if (!around.TryGetValue(Key(Points[point]), out var list))
                    around[Key(Points[point])] = list = [];
                list.Add(i);
            }
        }

        var normals = new Vector3[faces.Length * 3];
        for (var i = 0; i < faces.Length; i++)
        {
            var (a, b, c) = Triangles[i];
            var own = Vector3.Normalize(faces[i]);
            foreach (var (corner, point) in (ReadOnlySpan<(int, int)>)[(0, a), (1, b), (2, c)])
            {
                var sum = Vector3.Zero;
                foreach (var face in around[Key(Points[point])])
                    if (Vector3.Dot(own, Vector3.Normalize(faces[face])) > sharpest)
                        sum += faces[face];
                normals[i * 3 + corner] = Vector3.Normalize(sum);
            }
        }
        return normals;
    }

    private static Vector3 Key(Vector3 point) => new(MathF.Round(point.X, 5) + 0f, MathF.Round(point.Y, 5) + 0f, MathF.Round(point.Z, 5) + 0f);
}
