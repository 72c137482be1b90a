/*
 * Tests two colliders by walking a simplex of points of their difference, a minus b, towards the
 * origin; the shapes share a point when the origin lies in that difference. Test adds the farthest
 * point in the current direction, then Reduce drops the points that no longer help and picks the
 * next direction. Reduce, Face and Edge rewrite the same span, count and direction, and rely on
 * the newest point standing last.
 */
using System.Numerics;

namespace Stage;

/// <summary>Whether two convex shapes touch: looks for a simplex of their differences around the origin (Gilbert, Johnson and Keerthi).</summary>
internal static class Overlap
{
    private const int MaxSteps = 32;

    public static bool Test(Collider a, Collider b)
    {
        if (!a.Bounds.Overlaps(b.Bounds))
            return false;
        // Four are enough: Reduce either ends the search on a full simplex or leaves at most three
        // points.
        Span<Vector3> simplex = stackalloc Vector3[4];
        var direction = b.Bounds.Center - a.Bounds.Center;
        if (direction.LengthSquared() < 1e-12f)
            return true;
        simplex[0] = Difference(a, b, direction);
        var count = 1;
        direction = -simplex[0];
        for (var step = 0; step < MaxSteps; step++)
        {
            // No direction is left when the origin lies on the kept point or edge, which counts as
            // touching.
            if (direction.LengthSquared() < 1e-12f)
                return true;
            var next = Difference(a, b, direction);
            // The farthest point this way still falls short of the origin, so a plane separates
            // the two shapes.
            if (Vector3.Dot(next, direction) < 0)
                return false;
            simplex[count++] = next;
            if (Reduce(simplex, ref count, ref direction))
                return true;
        }
        // Shapes that only just touch may never settle.
        return true;
    }

    private static Vector3 Difference(Collider a, Collider b, Vector3 direction) => a.Farthest(direction) - b.Farthest(-direction);

    /// <summary>Keeps the part of the simplex that is nearest to the origin, newest point last, and turns towards it; true when the origin is inside.</summary>
    private static bool Reduce(Span<Vector3> s, ref int count, ref Vector3 direction)
    {
        var newest = s[count - 1];
        var home = -newest;
        switch (count)
        {
            case 2:
                Edge(s, ref count, ref direction, s[0], newest);
                return false;
            case 3:
                Face(s, ref count, ref direction, s[1], s[0], newest);
                return false;
            default:
                var (b, c, d) = (s[2], s[1], s[0]);
                // Only the three faces around the newest point are tried; the search already came
                // from the fourth towards the origin. Each normal is turned away from the
                // remaining corner, so a positive product with home puts the origin outside that
                // face.
                foreach (var (p, q, other) in (ReadOnlySpan<(Vector3, Vector3, Vector3)>)[(b, c, d), (c, d, b), (d, b, c)])
                {
                    var normal = Vector3.Cross(p - newest, q - newest);
                    if (Vector3.Dot(normal, other - newest) > 0)
                        normal = -normal;
                    if (Vector3.Dot(normal, home) <= 0)
                        continue;
                    Face(s, ref count, ref direction, p, q, newest);
                    return false;
                }
                return true;
        }
    }

    private static void Face(Span<Vector3> s, ref int count, ref Vector3 direction, Vector3 b, Vector3 c, Vector3 newest)
    {
        var (ab, ac, home) = (b - newest, c - newest, -newest);
        var normal = Vector3.Cross(ab, ac);
        // This product lies in the plane of the triangle and points outwards across the edge to c;
        // the next test does the same for b.
        if (Vector3.Dot(Vector3.Cross(normal, ac), home) > 0)
        {
            Edge(s, ref count, ref direction, c, newest);
            return;
        }
        if (Vector3.Dot(Vector3.Cross(ab, normal), home) > 0)
        {
            Edge(s, ref count, ref direction, b, newest);
            return;
        }
        (s[0], s[1], s[2], count) = (c, b, newest, 3);
        direction = Vector3.Dot(normal, home) >= 0 ? normal : -normal;
    }

    private static void Edge(Span<Vector3> s, ref int count, ref Vector3 direction, Vector3 b, Vector3 newest)
    {
        var (ab, home) = (b - newest, -newest);
        if (Vector3.Dot(ab, home) > 0)
        {
            (s[0], s[1], count) = (b, newest, 2);
            // Square to the edge and towards the origin: ab (2, 0, 0) and home (1, 1, 0) give (0,
            // 4, 0).
            direction = Vector3.Cross(Vector3.Cross(ab, home), ab);
            return;
        }
        (s[0], count) = (newest, 1);
        direction = home;
    }
}
