/*
 * Grows bounds around points and projects other points onto the rounded outline inside them. The
 * bounds are the source; the round centres and the inner span are derived from them and stored.
 * UpdatePoint and the ResetRectangle that takes corners refresh both, and ClosestPointOnRectangle
 * reads them. Y here is the ground's z.
 */
using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>A rectangle and the outline inside it whose short sides are half circles, like a running track.</summary>
public sealed class RoundConnerRectangle
{
    private static readonly Vector2 far = new(float.MaxValue);

    /// <summary>
    /// Min starts above max, so the first point's Min and Max set both corners to it.
    /// </summary>
    private Vector2 m_min = far;
    private Vector2 m_max = -far;
    private Vector2 m_roundCenterMin = far;
    private Vector2 m_roundCenterMax = -far;
    private Vector2 m_innerRectangelMin = far;
    private Vector2 m_innerRectangelMax = -far;

    public Vector2 Min => m_min;

    public Vector2 Max => m_max;

    public Vector2 Center => (m_min + m_max) / 2;

    public Vector2 Size => m_max - m_min;

    public Vector2 Extends => Size / 2;

    public float ConnerRaidus => MathF.Min(Extends.X, Extends.Y);

    public float RectangeAspect => Extends.X / Extends.Y;

    /// <summary>Grows so that it holds the point's place on the ground.</summary>
    public void UpdatePoint(Vector3 point) => UpdatePoint(new Vector2(point.X, point.Z));

    public void UpdatePoint(Vector2 point)
    {
        UpdateX(point.X);
        UpdateY(point.Y);
        UpdateRoundCenterAndRadius();
        UpdateInnerRectange();
    }

    /// <summary>
    /// Moves only the bounds; call UpdateRoundCenterAndRadius and UpdateInnerRectange before asking
    /// for a closest point.
    /// </summary>
    public void UpdateX(float x) => (m_min.X, m_max.X) = (MathF.Min(m_min.X, x), MathF.Max(m_max.X, x));

    public void UpdateY(float y) => (m_min.Y, m_max.Y) = (MathF.Min(m_min.Y, y), MathF.Max(m_max.Y, y));

    /// <summary>Empties the rectangle: the next point is all of it.</summary>
    public void ResetRectangle() => (m_min, m_max) = (far, -far);

    public void ResetRectangle(Vector2 min, Vector2 max)
    {
        (m_min, m_max) = (min, max);
        UpdateRoundCenterAndRadius();
        UpdateInnerRectange();
    }

    public void UpdateRoundCenterAndRadius()
    {
        var inset = new Vector2(ConnerRaidus);
        (m_roundCenterMin, m_roundCenterMax) = (m_min + inset, m_max - inset);
    }

    /// <summary>Works out the span of the straight sides.</summary>
    public void UpdateInnerRectange()
    {
        // Only the longer axis is inset: from (0,0) to (10,4) the radius is 2 and the straight
        // sides span x 2 to 8. A square shrinks to its centre, leaving a circle.
        var inset = RectangeAspect switch
        {
            > 1 => new Vector2(ConnerRaidus, 0),
            < 1 => new Vector2(0, ConnerRaidus),
            _ => Extends,
        };
        (m_innerRectangelMin, m_innerRectangelMax) = (m_min + inset, m_max - inset);
    }

    /// <summary>The point's place on the outline, from inside as from outside.</summary>
    public Vector2 ClosestPointOnRectangle(Vector2 point)
    {
        var onEdge = OnNearestEdge(Vector2.Clamp(point, m_min, m_max));
        var along = RectangeAspect > 1 ? 0 : 1;
        if (onEdge[along] > m_innerRectangelMin[along] && onEdge[along] < m_innerRectangelMax[along])
            return onEdge;

        // In those bounds (1,1) goes to the edge at (0,1), then from centre (2,2) to about
        // (0.21,1.11).
        var centre = onEdge[along] <= m_innerRectangelMin[along] ? m_roundCenterMin : m_roundCenterMax;
        // With radius 0 the two can coincide, and normalizing a zero vector would give NaN.
        return centre + ConnerRaidus * (onEdge == centre ? Vector2.UnitX : Vector2.Normalize(onEdge - centre));
    }

    private Vector2 OnNearestEdge(Vector2 inside)
    {
        var (fromMin, fromMax) = (inside - m_min, m_max - inside);
        // Least is one of the four distances unchanged, so exact comparison works; ties go to X
        // first.
        var least = MathF.Min(MathF.Min(fromMin.X, fromMax.X), MathF.Min(fromMin.Y, fromMax.Y));
        if (fromMin.X == least)
            return inside with { X = m_min.X };

        if (fromMax.X == least)
            return inside with { X = m_max.X };

        return inside with { Y = fromMin.Y == least ? m_min.Y : m_max.Y };
    }
}
