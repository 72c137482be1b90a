/*
 * Refines and measures lines of points and cuts flat outlines into triangles. Nothing is shared
 * between calls, and no method changes the list it gets, though Rounded and Smooth may hand back
 * that same list. Inset and Triangles need a clockwise outline, so a caller such as Shapes.Plate
 * asks IsClockwise first and reverses the list if needed. Inset keeps the number and order of
 * points, so indices from Triangles fit every inset ring of one outline.
 */
using System.Numerics;

namespace Builder.Models;

/// <summary>Flat lines that solids are made from.</summary>
internal static class Outline
{
    /// <summary>Replaces corners by arcs.</summary>
    public static List<Vector2> Rounded(List<Vector2> points, float radius, bool isClosed, int steps = 2)
    {
        if (radius <= 0)
            return points;
        var result = new List<Vector2>();
        for (var i = 0; i < points.Count; i++)
        {
            var here = points[i];
            // The ends of an open line have only one side, so they stay where they are.
            if (!isClosed && (i == 0 || i == points.Count - 1))
            {
                result.Add(here);
                continue;
            }
            var (before, after) = (points[(i + points.Count - 1) % points.Count] - here, points[(i + 1) % points.Count] - here);
            // Just under half of the shorter side, so that the curves of two neighbouring corners
            // cannot overlap.
            var room = MathF.Min(before.Length(), after.Length()) * 0.49f;
            var angle = MathF.Acos(Math.Clamp(Vector2.Dot(before, after) / (before.Length() * after.Length()), -1, 1));
            // Above 3 radians, about 172 degrees, the line is nearly straight and the corner stays
            // a single point.
            if (angle > 3.0f)
            {
                result.Add(here);
                continue;
            }
            // A quadratic curve between the points where the arc would touch the sides is close enough to it.
            var reach = MathF.Min(room, radius / MathF.Tan(angle / 2));
            var (from, to) = (here + Vector2.Normalize(before) * reach, here + Vector2.Normalize(after) * reach);
            for (var step = 0; step <= steps; step++)
            {
                var t = step / (float)steps;
                result.Add(from * (1 - t) * (1 - t) + here * 2 * t * (1 - t) + to * t * t);
            }
        }
        return result;
    }

    /// <summary>A soft line through all points.</summary>
    public static List<Vector4> Smooth(List<Vector4> points, bool isClosed, int steps)
    {
        if (points.Count < 3)
            return points;
        var result = new List<Vector4>();
        var spans = isClosed ? points.Count : points.Count - 1;
        for (var i = 0; i < spans; i++)
        {
            var (a, b) = (At(i), At(i + 1));
            // An open line has no neighbour beyond its ends, so one is made by running the end
            // span straight on.
            var before = isClosed || i > 0 ? At(i - 1) : a * 2 - b;
            var after = isClosed || i + 2 < points.Count ? At(i + 2) : b * 2 - a;
            // Each span leaves out its end, which the next one begins with; four open points at 3
            // steps give 3 * 3 + 1 = 10.
            for (var step = 0; step < steps; step++)
            {
                var t = step / (float)steps;
                var (t2, t3) = (t * t, t * t * t);
                result.Add(0.5f * (2 * a + (b - before) * t + (2 * before - 5 * a + 4 * b - after) * t2 + (3 * a - before - 3 * b + after) * t3));
            }
        }
        if (!isClosed)
            result.Add(points[^1]);
        return result;

        Vector4 At(int i) => points[(i + points.Count) % points.Count];
    }

    /// <summary>The outline moved inwards by a distance; it runs clockwise.</summary>
    public static List<Vector2> Inset(List<Vector2> points, float distance)
    {
        var result = new List<Vector2>();
        for (var i = 0; i < points.Count; i++)
        {
            var a = Vector2.Normalize(points[i] - points[(i + points.Count - 1) % points.Count]);
            var b = Vector2.Normalize(points[(i + 1) % points.Count] - points[i]);
            // The sum of both sides' right-hand normals, which point inwards only on a clockwise
            // outline.
            var inward = new Vector2(a.Y + b.Y, -a.X - b.X);
            var length = inward.LengthSquared();
            // At a right angle the squared length is 2, so the point moves by distance along both
            // normals. At a spike that nearly folds back the divisor nears zero, so the point
            // stays.
            result.Add(points[i] + inward * (length > 0.1f ? 2 * distance / length : 0));
        }
        return result;
    }

    /// <summary>
    /// Sums twice the signed area, with y upwards; an outline without area counts as not clockwise.
    /// </summary>
    public static bool IsClockwise(List<Vector2> points)
    {
        var area = 0f;
        for (var i = 0; i < points.Count; i++)
        {
            var (a, b) = (points[i], points[(i + 1) % points.Count]);
            area += a.X * b.Y - b.X * a.Y;
        }
        return area < 0;
    }

    /// <summary>Cuts a clockwise outline into triangles, ear by ear.</summary>
    public static List<(int, int, int)> Triangles(List<Vector2> points)
    {
        // Holds indices into points, which must be at least three; n points give n - 2 triangles.
        var left = Enumerable.Range(0, points.Count).ToList();
        var result = new List<(int, int, int)>();
        while (left.Count > 3)
        {
            var ear = left.FindIndex(i => IsEar(left.IndexOf(i)));
            // Without an ear the first corner is cut anyway, so that the loop ends.
            if (ear < 0)
                ear = 0;
            result.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }
        result.Add((left[0], left[1], left[2]));
        return result;

        bool IsEar(int at)
        {
            var (i, j, k) = (left[(at + left.Count - 1) % left.Count], left[at], left[(at + 1) % left.Count]);
            var (a, b, c) = (points[i], points[j], points[k]);
            // Corners that are straight or bend inwards are no ears.
            if (Cross(a, b, c) >= 0)
                return false;
            // A point on the triangle's edge also blocks the ear.
            foreach (var other in left)
                if (other != i && other != j && other != k && Cross(a, b, points[other]) <= 0 && Cross(b, c, points[other]) <= 0 && Cross(c, a, points[other]) <= 0)
                    return false;
            return true;
        }

        static float Cross(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
    }
}
