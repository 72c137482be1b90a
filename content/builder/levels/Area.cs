using System.Numerics;
using NetTopologySuite.Geometries;

namespace Builder.Levels;

/// <summary>A piece of the ground: what lies within an outline, or along a line.</summary>
/// <param name="width">Of the band along the line; 0 for an outline.</param>
internal sealed class Area(IReadOnlyList<Vector2> points, float width = 0)
{
    /// <summary>Depths below this are all the same to those who ask.</summary>
    private const float Far = 3;

    public Vector2 Min { get; } = points.Aggregate(Vector2.Min) - new Vector2(width / 2);

    public Vector2 Max { get; } = points.Aggregate(Vector2.Max) + new Vector2(width / 2);

    public static Area Box(Vector2 min, Vector2 max) => new([min, new(max.X, min.Y), max, new(min.X, max.Y)]);

    /// <summary>How far inside a place lies; below 0 outside.</summary>
    public float DepthAt(Vector2 place)
    {
        if (Vector2.DistanceSquared(place, Vector2.Clamp(place, Min, Max)) > Far * Far)
            return -Far;
        var (nearest, isInside) = (float.PositiveInfinity, false);
        for (var i = width > 0 ? 1 : 0; i < points.Count; i++)
        {
            var (from, to) = (points[(i + points.Count - 1) % points.Count], points[i]);
            var share = from == to ? 0 : Math.Clamp(Vector2.Dot(place - from, to - from) / Vector2.DistanceSquared(from, to), 0, 1);
            nearest = MathF.Min(nearest, Vector2.Distance(place, Vector2.Lerp(from, to, share)));
            if (from.Y > place.Y != to.Y > place.Y && place.X < float.Lerp(from.X, to.X, (place.Y - from.Y) / (to.Y - from.Y)))
                isInside = !isInside;
        }
        return width > 0 ? width / 2 - nearest : isInside ? nearest : -nearest;
    }

    /// <summary>The outline, for cutting.</summary>
    public Polygon ToPolygon() => new(new LinearRing([.. points.Append(points[0]).Select(static point => new Coordinate(point.X, point.Y))]));
}
