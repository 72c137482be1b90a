using System.Numerics;

namespace Builder.Models;

/// <summary>Builds the surfaces of all kinds of solids around their middle.</summary>
internal static class Shapes
{
    /// <summary>A box whose edges and corners are round.</summary>
    public static Surface Box(Vector3 size, float round)
    {
        var half = size / 2;
        round = Math.Clamp(round, 0, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * 0.999f);
        var inner = half - new Vector3(round);
        var steps = round <= 0 ? 0 : round < 0.02f ? 1 : 2;
        var surface = new Surface();
        // A ball, pulled apart at its quarters: the rows repeat where flat sides come between.
        var rows = 0;
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            for (var i = 0; i <= steps; i++, rows++)
            {
                var up = steps == 0 ? 0 : (side < 0 ? i - steps : i) * MathF.PI / 2 / steps;
                for (var quarter = 0; quarter < 4; quarter++)
                    for (var k = 0; k <= steps; k++)
                    {
                        var angle = (quarter + (steps == 0 ? 0.5f : k / (float)steps)) * MathF.PI / 2;
                        var (sin, cos) = MathF.SinCos(angle);
                        var corner = new Vector3(quarter is 0 or 3 ? inner.X : -inner.X, side * inner.Y, quarter < 2 ? inner.Z : -inner.Z);
                        var across = MathF.Cos(up) * round;
                        surface.Points.Add(corner + new Vector3(cos * across, MathF.Sin(up) * round, sin * across));
                    }
            }
        var row = 4 * (steps + 1);
        surface.Join(0, rows, row);
        Cap(surface, 0, row, isTop: false);
        Cap(surface, (rows - 1) * row, row, isTop: true);
        return surface;
    }

    public static Surface Ball(Vector3 size, int segments)
    {
        var profile = new List<Vector2>();
        var rows = Math.Max(4, segments / 2);
        for (var i = 0; i <= rows; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / rows);
            profile.Add(new Vector2(i == 0 || i == rows ? 0 : sin / 2, -cos / 2));
        }
        var surface = Lathe(profile, segments);
        surface.EdgeDegrees = 120;
        for (var i = 0; i < surface.Points.Count; i++)
            surface.Points[i] *= size;
        return surface;
    }

    /// <summary>A leaf or a petal without thickness: triangles that fan out from the first point.</summary>
    public static Surface Sheet(IEnumerable<Vector3> points)
    {
        var surface = new Surface { EdgeDegrees = 180, IsClosed = false };
        surface.Points.AddRange(points);
        for (var i = 2; i < surface.Points.Count; i++)
            surface.Add(0, i - 1, i);
        return surface;
    }

    /// <summary>A cylinder, or a cone where one end is narrower.</summary>
    public static Surface Cylinder(float width, float height, float top, float round, int segments)
    {
        List<Vector2> profile = [new(0, -height / 2), new(width / 2, -height / 2), new(top / 2, height / 2), new(0, height / 2)];
        if (width == 0)
            profile.RemoveAt(1);
        if (top == 0)
            profile.RemoveAt(profile.Count - 2);
        return Lathe(Outline.Rounded(profile, round, isClosed: false), segments);
    }

    /// <summary>Turns a line of radius and height, from bottom to top, about the y axis.</summary>
    public static Surface Lathe(List<Vector2> profile, int segments)
    {
        segments = Math.Max(segments, 7);
        var surface = new Surface();
        foreach (var point in profile)
            for (var i = 0; i < segments; i++)
            {
                var (sin, cos) = MathF.SinCos(i * 2 * MathF.PI / segments);
                var radius = MathF.Max(0, point.X);
                surface.Points.Add(new Vector3(cos * radius, point.Y, sin * radius));
            }
        surface.Join(0, profile.Count, segments);
        if (profile[0].X > 0)
            Cap(surface, 0, segments, isTop: false);
        if (profile[^1].X > 0)
            Cap(surface, (profile.Count - 1) * segments, segments, isTop: true);
        return surface;
    }

    /// <summary>An outline in x and y, as thick as <paramref name="depth"/> along z.</summary>
    public static Surface Plate(List<Vector2> outline, float depth, float round)
    {
        if (!Outline.IsClockwise(outline))
            outline.Reverse();
        round = MathF.Min(round, depth / 2 * 0.999f);
        var surface = new Surface();
        List<(float Z, float Inset)> rings = round <= 0
            ? [(-depth / 2, 0), (depth / 2, 0)]
            : [(-depth / 2, round), (-depth / 2 + round * 0.3f, round * 0.3f), (-depth / 2 + round, 0), (depth / 2 - round, 0), (depth / 2 - round * 0.3f, round * 0.3f), (depth / 2, round)];
        foreach (var (z, inset) in rings)
            foreach (var point in Outline.Inset(outline, inset))
                surface.Points.Add(new Vector3(point, z));
        surface.Join(0, rings.Count, outline.Count);
        var back = (rings.Count - 1) * outline.Count;
        foreach (var (a, b, c) in Outline.Triangles(Outline.Inset(outline, rings[0].Inset)))
        {
            surface.Add(a, b, c);
            surface.Add(back + a, back + c, back + b);
        }
        return surface;
    }

    /// <summary>An outline in x and z, as high as <paramref name="height"/>.</summary>
    public static Surface Slab(List<Vector2> outline, float height, float round)
    {
        var surface = Plate(outline, height, round);
        for (var i = 0; i < surface.Points.Count; i++)
            surface.Points[i] = new Vector3(surface.Points[i].X, -surface.Points[i].Z, surface.Points[i].Y);
        return surface;
    }

    /// <summary>A round band along a line, with half balls at its ends.</summary>
    /// <param name="line">Points with the width there as the fourth number.</param>
    public static Surface Tube(List<Vector4> line, int segments)
    {
        var surface = new Surface { EdgeDegrees = 120 };
        var side = Vector3.Zero;
        var rows = 0;
        for (var i = 0; i < line.Count; i++)
        {
            var along = Vector3.Normalize(line[Math.Min(i + 1, line.Count - 1)].AsVector3() - line[Math.Max(i - 1, 0)].AsVector3());
            // The ring turns as little as possible from point to point, so that the band is not twisted.
            side -= along * Vector3.Dot(side, along);
            if (side.LengthSquared() < 1e-6f)
                side = Vector3.Cross(along, MathF.Abs(along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY);
            side = Vector3.Normalize(side);
            var other = Vector3.Cross(along, side);
            var radius = line[i].W / 2;
            if (i == 0)
                AddEnd(-1);
            AddRing(0, 1);
            if (i == line.Count - 1)
                AddEnd(1);

            void AddEnd(int direction)
            {
                foreach (var degrees in direction < 0 ? (ReadOnlySpan<float>)[90, 60, 30] : [30, 60, 90])
                {
                    var (sin, cos) = MathF.SinCos(float.DegreesToRadians(degrees));
                    AddRing(sin * direction, degrees == 90 ? 0 : cos);
                }
            }

            void AddRing(float forward, float share)
            {
                for (var k = 0; k < segments; k++)
                {
                    var (sin, cos) = MathF.SinCos(k * 2 * MathF.PI / segments);
                    surface.Points.Add(line[i].AsVector3() + along * (forward * radius) + (side * cos - other * sin) * (radius * share));
                }
                rows++;
            }
        }
        surface.Join(0, rows, segments);
        return surface;
    }

    /// <summary>Closes the end of a solid over a row of points.</summary>
    private static void Cap(Surface surface, int start, int count, bool isTop)
    {
        for (var i = 1; i < count - 1; i++)
        {
            if (isTop)
                surface.Add(start, start + i + 1, start + i);
            else
                surface.Add(start, start + i, start + i + 1);
        }
    }
}
