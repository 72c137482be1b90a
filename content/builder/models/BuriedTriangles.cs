using System.Numerics;

namespace Builder.Models;

/// <summary>Finds the triangles that nobody can see because they lie within another solid: nearly half of a tree's crown.</summary>
internal static class BuriedTriangles
{
    /// <summary>How deep within a solid a corner has to lie; surfaces that touch stay.</summary>
    private const float Depth = 1e-3f;

    /// <summary>The first corners of all buried triangles.</summary>
    /// <param name="points">The corners of all triangles, three by three.</param>
    /// <param name="solids">The runs of corners that are closed and opaque.</param>
    public static HashSet<int> Find(List<Vector3> points, IEnumerable<Range> solids)
    {
        var buried = new HashSet<int>();
        foreach (var solid in solids)
        {
            // What lies behind all faces of a solid is within it, whatever its shape.
            var faces = points[solid].Chunk(3).Select(static t => Plane.CreateFromVertices(t[0], t[1], t[2])).ToArray();
            for (var first = 0; first < points.Count; first += 3)
                if (IsWithin(points[first], faces) && IsWithin(points[first + 1], faces) && IsWithin(points[first + 2], faces))
                    buried.Add(first);
        }
        return buried;
    }

    private static bool IsWithin(Vector3 point, Plane[] faces) => faces.Length > 0 && Array.TrueForAll(faces, face => Plane.DotCoordinate(face, point) < -Depth);
}
