/*
 * Gives a box in its own local space for ray casts and for searches of its farthest point.
 * CastLocal narrows one span of the ray, from enter to leave, axis by axis, and remembers the axis
 * that raised enter last, as that is the face being hit.
 */
using System.Numerics;

namespace Stage;

/// <summary>A box. Negative sizes count as positive ones; one side may be 0, and a box without area is never hit.</summary>
public sealed class BoxCollider : Collider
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

    public Vector3 Size
    {
        get;
        set
        {
            field = value;
            MarkChanged();
        }
    } = Vector3.One;

    private protected override Bounds LocalBounds => Bounds.Around(Center, Size);

    private protected override bool CastLocal(Vector3 origin, Vector3 direction, float max, out float distance, out Vector3 normal)
    {
        distance = 0;
        normal = default;
        var half = Vector3.Abs(Size) / 2;
        // One side of 0 leaves a flat plate that can be hit; two leave a line.
        if ((half.X == 0 ? 1 : 0) + (half.Y == 0 ? 1 : 0) + (half.Z == 0 ? 1 : 0) > 1)
            return false;

        origin -= Center;
        float enter = float.NegativeInfinity, leave = max;
        var side = 0;
        for (var axis = 0; axis < 3; axis++)
        {
            var before = enter;
            if (!Slab(-half[axis], half[axis], origin[axis], direction[axis], ref enter, ref leave))
                return false;
            if (enter > before)
                side = axis;
        }
        // A ray that starts inside has its entry behind it and does not hit.
        if (enter < 0)
            return false;
        distance = enter;
        // The normal faces against the ray: one flying towards +x gets -1 on x.
        normal[side] = -MathF.Sign(direction[side]);
        return true;
    }

    internal override Vector3 FarthestLocal(Vector3 direction)
    {
        var half = Vector3.Abs(Size) / 2;
        // The answer is a corner: with half sizes of 1, direction (1, -2, 0) gives Center + (1,
        // -1, 1).
        return Center + new Vector3(MathF.CopySign(half.X, direction.X), MathF.CopySign(half.Y, direction.Y), MathF.CopySign(half.Z, direction.Z));
    }
}
