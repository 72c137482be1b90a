using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>Walkable ground as triangles that know their neighbours. The second coordinate is the height.</summary>
/// <remarks>Triangle t has the edges 3t to 3t + 2. Each runs from its own corner to that of the next, with the triangle on its left.</remarks>
public sealed class NavMesh
{
    /// <summary>What lies across an edge at which the ground ends.</summary>
    public const int Nothing = -1;

    /// <summary>The triangles by the squares of a grid that their boxes touch.</summary>
    private readonly List<int>[] squares;
    private readonly int side;

    /// <param name="edges">The corner at which each edge begins.</param>
    /// <param name="across">For each edge the neighbour's edge that lies on it.</param>
    /// <param name="flags">For each triangle its <see cref="SamplePolyFlags"/>.</param>
    public NavMesh(Vector3[] corners, int[] edges, int[] across, int[] flags)
    {
        (Corners, Edges, Across, Flags) = (corners, edges, across, flags);
        (Min, Max) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        side = 1 + (int)MathF.Sqrt(flags.Length / 2f);
        squares = [.. Enumerable.Range(0, side * side).Select(static _ => new List<int>())];
        for (var triangle = 0; triangle < flags.Length; triangle++)
        {
            var (a, b, c) = CornersOf(triangle);
            var (first, last) = (SquareOf(Vector3.Min(a, Vector3.Min(b, c))), SquareOf(Vector3.Max(a, Vector3.Max(b, c))));
            for (var row = first.Row; row <= last.Row; row++)
                for (var column = first.Column; column <= last.Column; column++)
                    squares[row * side + column].Add(triangle);
        }
    }

    public Vector3[] Corners { get; }

    public int[] Edges { get; }

    public int[] Across { get; }

    public int[] Flags { get; }

    public Vector3 Min { get; }

    public Vector3 Max { get; }

    /// <summary>The edge that follows in the same triangle.</summary>
    public static int Next(int edge) => edge % 3 == 2 ? edge - 2 : edge + 1;

    /// <summary>Above 0 when the point lies left of the line, seen from above; below 0 when right.</summary>
    public static double Side(Vector3 from, Vector3 to, Vector3 point) =>
        ((double)to.X - from.X) * ((double)point.Z - from.Z) - ((double)to.Z - from.Z) * ((double)point.X - from.X);

    /// <summary>The distance as seen from above.</summary>
    public static float Distance(Vector3 a, Vector3 b) => new Vector2(a.X - b.X, a.Z - b.Z).Length();

    public Vector3 StartOf(int edge) => Corners[Edges[edge]];

    public Vector3 EndOf(int edge) => StartOf(Next(edge));

    public (Vector3 A, Vector3 B, Vector3 C) CornersOf(int triangle) => (StartOf(3 * triangle), StartOf(3 * triangle + 1), StartOf(3 * triangle + 2));

    /// <summary>The square of the grid that a point lies in, or is nearest to.</summary>
    internal (int Column, int Row) SquareOf(Vector3 point)
    {
        var place = (point - Min) / (Max - Min) * side;
        return (Math.Clamp((int)place.X, 0, side - 1), Math.Clamp((int)place.Z, 0, side - 1));
    }

    internal List<int> TrianglesIn(int column, int row) => squares[row * side + column];

    /// <summary>The point, raised or lowered into the plane of the triangle.</summary>
    internal Vector3 OnPlane(int triangle, Vector3 point)
    {
        var (a, b, c) = CornersOf(triangle);
        return point with { Y = (float)((Side(b, c, point) * a.Y + Side(c, a, point) * b.Y + Side(a, b, point) * c.Y) / Side(a, b, c)) };
    }

    /// <summary>The point of the triangle that is nearest, seen from above.</summary>
    internal Vector3 NearestIn(int triangle, Vector3 point)
    {
        var (nearest, least) = (OnPlane(triangle, point), float.PositiveInfinity);
        for (var edge = 3 * triangle; edge < 3 * triangle + 3; edge++)
        {
            var (from, to) = (StartOf(edge), EndOf(edge));
            if (Side(from, to, point) >= 0)
                continue;

            var along = (to - from) with { Y = 0 };
            var onEdge = Vector3.Lerp(from, to, Math.Clamp(Vector3.Dot(point - from, along) / along.LengthSquared(), 0, 1));
            if (Distance(onEdge, point) is var distance && distance < least)
                (nearest, least) = (onEdge, distance);
        }

        return nearest;
    }

    /// <summary>The point, moved off the edges of its triangle by as little as numbers allow: from an edge it is not clear what one sees.</summary>
    internal Vector3 Inside(NavPlace place)
    {
        var (a, b, c) = CornersOf(place.Triangle);
        var point = place.Point;
        for (var share = 1e-6f; share < 1 && (Side(a, b, point) <= 0 || Side(b, c, point) <= 0 || Side(c, a, point) <= 0); share *= 4)
            point = Vector3.Lerp(place.Point, (a + b + c) / 3, share);

        return point;
    }
}
