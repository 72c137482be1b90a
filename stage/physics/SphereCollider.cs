/*
 * Finds where a ray enters a ball, by solving a quadratic equation in Enter. CastLocal moves the
 * ray so that the centre is the origin, and CapsuleCollider uses Enter too, for its side and its
 * ends. The distance counts in lengths of the direction, which need not be 1.
 */
using System.Numerics;

namespace Stage;

public sealed class SphereCollider : Collider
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

    private protected override Bounds LocalBounds => Bounds.Around(Center, new Vector3(2 * Radius));

    private protected override bool CastLocal(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal)
    {
        var hits = Enter(origin - Center, direction, Radius, out distance) && distance <= max;
        normal = origin + direction * distance - Center;
        return hits;
    }

    internal override Vector3 FarthestLocal(Vector3 direction) => Center + Vector3.Normalize(direction) * Radius;

    /// <summary>Where a ray from outside enters a ball around the origin.</summary>
    internal static bool Enter(Vector3 origin, Vector3 direction, float radius, out float distance)
    {
        distance = 0;
        var a = direction.LengthSquared();
        var b = Vector3.Dot(origin, direction);
        var c = origin.LengthSquared() - radius * radius;
        var root = b * b - a * c;
        // In turn: the start is inside, the ray leads away, it passes by, or it has no direction.
        if (c < 0 || b > 0 || root < 0 || a == 0)
            return false;
        // The smaller root is the entry. From (-3, 0, 0) along (2, 0, 0) with radius 1, a is 4, b
        // -6 and c 8, so the distance is 1 and the ray enters at x = -1.
        distance = (-b - MathF.Sqrt(root)) / a;
        return true;
    }
}
