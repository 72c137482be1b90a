using System.Numerics;

namespace Stage;

/// <summary>The part of the world that a camera can see.</summary>
public readonly struct Frustum
{
    private readonly Plane left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = viewProjection;
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        (left, right) = (new Plane(w + x), new Plane(w - x));
        (bottom, top) = (new Plane(w + y), new Plane(w - y));
        (near, far) = (new Plane(w + z), new Plane(w - z));
    }

    /// <summary>Whether some of the box may be seen; sure only when the answer is no.</summary>
    public bool Overlaps(Bounds box)
    {
        var (center, extents) = (box.Center, box.Extents);
        return IsInFront(left, center, extents) && IsInFront(right, center, extents)
            && IsInFront(bottom, center, extents) && IsInFront(top, center, extents)
            && IsInFront(near, center, extents) && IsInFront(far, center, extents);
    }

    private static bool IsInFront(Plane plane, Vector3 center, Vector3 extents) =>
        Plane.DotCoordinate(plane, center) + Vector3.Dot(Vector3.Abs(plane.Normal), extents) >= 0;
}
