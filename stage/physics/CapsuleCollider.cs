/*
 * Treats a capsule as a line segment thickened by a radius, in the object's own space. Arm gives
 * half of that segment, and the box, the cast and the farthest point build on it. A cast tries the
 * side and both round ends and keeps the nearest entry. The setters call MarkChanged, so that
 * Collider works out its world box again.
 */
using System.Numerics;

namespace Stage;

/// <summary>A cylinder with round ends along one axis of its object.</summary>
public sealed class CapsuleCollider : Collider
{
    public Vector3 Center
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    }

    public float Radius
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = 0.5f;

    /// <summary>From end to end, the round ones included.</summary>
    public float Height
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = 2;

    /// <summary>The axis along which it stands: 0 x, 1 y, 2 z.</summary>
    public int Direction
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = 1;

    /// <summary>From the centre to the middle of a round end.</summary>
    private Vector3 Arm
    {
        get
        {
            var arm = Vector3.Zero;
            // A height of 2 and a radius of 0.5 give an arm of 0.5. A height below twice the
            // radius gives 0, and the shape is a ball.
            arm[Direction] = MathF.Max(0, MathF.Abs(Height) / 2 - Radius);
            return arm;
        }
    }

    private protected override Bounds LocalBounds => Bounds.Around(Center, 2 * (Arm + new Vector3(Radius)));

    private protected override bool CastLocal(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal)
    {
        origin -= Center;
        var arm = Arm;
        var half = arm[Direction];
        distance = float.PositiveInfinity;
        normal = default;
        // A ray that starts inside does not hit.
        if ((origin - Nearest(origin, half)).LengthSquared() < Radius * Radius)
            return false;

        // The side: seen along the axis it is a circle.
        var (flatOrigin, flatDirection) = (origin, direction);
        flatOrigin[Direction] = flatDirection[Direction] = 0;
        // A ray along the axis has no flat direction left, so Enter refuses it and only the ends
        // can be hit. Dropping a component does not change the unit of the distance.
        if (SphereCollider.Enter(flatOrigin, flatDirection, Radius, out var side) && MathF.Abs(origin[Direction] + direction[Direction] * side) <= half)
            distance = side;
        foreach (var end in (ReadOnlySpan<Vector3>)[arm, -arm])
            if (SphereCollider.Enter(origin - end, direction, Radius, out var round) && round < distance)
                distance = round;
        if (distance > max)
            return false;
        var point = origin + direction * distance;
        // About as long as the radius, not 1: Collider.Cast normalizes it.
        normal = point - Nearest(point, half);
        return true;
    }

    internal override Vector3 FarthestLocal(Vector3 direction) =>
        Center + (direction[Direction] < 0 ? -Arm : Arm) + Vector3.Normalize(direction) * Radius;

    private Vector3 Nearest(Vector3 point, float half)
    {
        var on = Vector3.Zero;
        on[Direction] = Math.Clamp(point[Direction], -half, half);
        return on;
    }
}
