using System.Numerics;

namespace Stage;

/// <summary>A flat polygon as data: rays do not find it, whoever needs an odd outline asks it.</summary>
public sealed class PolygonCollider : Component
{
    /// <summary>The corners in order, in the object's own space.</summary>
    public Vector2[] Points { get; set; } = [];

    public static bool Contains(ReadOnlySpan<Vector2> points, Vector2 point)
    {
        var inside = false;
        for (int i = 0, j = points.Length - 1; i < points.Length; j = i++)
        {
            var (a, b) = (points[i], points[j]);
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside;
    }
}
