using System.Numerics;
using Stage;

namespace Builder.Models;

/// <summary>Darkens what lies in corners and under other things: the light that comes from all around is worked out once, here.</summary>
internal sealed class SoftShadows
{
    private const int Rays = 64;
    private static readonly Vector3[] directions = Directions();
    private readonly TriangleTree tree;
    private readonly float reach;

    /// <param name="points">The corners of all triangles of the model at rest, three by three.</param>
    public SoftShadows(List<Vector3> points)
    {
        var box = new Bounds(points[0], points[0]);
        foreach (var point in points)
            box = box.Including(point);
        reach = MathF.Max(box.Size.X, MathF.Max(box.Size.Y, box.Size.Z)) * 0.2f;
        // The ground counts as well: it is darker near it.
        var (floor, far) = (box.Min.Y - 0.01f, box.Size.X + box.Size.Z + 1);
        Vector3[] all = [.. points, new(-far, floor, -far), new(0, floor, 2 * far), new(2 * far, floor, -far)];
        tree = new TriangleTree(all, [.. Enumerable.Range(0, all.Length)]);
    }

    /// <summary>How much of the light around is kept away from a point, from 0 to 1.</summary>
    public float At(Vector3 point, Vector3 normal)
    {
        var turn = Rotations.Look(normal, MathF.Abs(normal.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY);
        var blocked = 0f;
        foreach (var direction in directions)
            if (tree.Cast(point + normal * (reach * 0.01f), Vector3.Transform(direction, turn), reach, out var distance, out _))
                blocked += 1 - distance / reach;
        return blocked / Rays;
    }

    /// <summary>Evenly over the half ball around z, more of them along it, as light counts.</summary>
    private static Vector3[] Directions()
    {
        var result = new Vector3[Rays];
        for (var i = 0; i < Rays; i++)
        {
            var height = MathF.Sqrt(1 - (i + 0.5f) / Rays);
            var (sin, cos) = MathF.SinCos(i * 2.399963f);
            var across = MathF.Sqrt(1 - height * height);
            result[i] = new Vector3(cos * across, sin * across, height);
        }
        return result;
    }
}
