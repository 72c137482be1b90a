/*
 * Holds a box as its two corners and derives the rest from them. Nothing here sorts the corners of
 * a box built directly; Around takes the size without its sign, so Min stays below Max.
 */
using System.Numerics;

namespace Stage;

/// <summary>A box along the axes. Flat ones are boxes too.</summary>
[TemplateRecord]
public readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    public Vector3 Center => (Min + Max) / 2;

    public Vector3 Size => Max - Min;

    public Vector3 Extents => Size / 2;

    public static Bounds Around(Vector3 center, Vector3 size) => new(center - Vector3.Abs(size) / 2, center + Vector3.Abs(size) / 2);

    /// <summary>
    /// Start from a box around a first point: the default box would keep the origin inside.
    /// </summary>
    public Bounds Including(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    public Bounds Including(Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    public bool Contains(Vector3 point) => point == Vector3.Clamp(point, Min, Max);

    /// <summary>
    /// Boxes that only touch overlap too.
    /// </summary>
    public bool Overlaps(Bounds other) =>
        Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y && Min.Z <= other.Max.Z && Max.Z >= other.Min.Z;

    /// <summary>The box around this one after a transformation.</summary>
    public Bounds Transformed(in Matrix4x4 matrix)
    {
        var (center, half) = (Vector3.Transform(Center, matrix), Extents);
        // Absolute rows give the reach along each axis: half sizes (1, 2, 3) turned 90 degrees
        // about z become (2, 1, 3).
        var extents = (Vector4.Abs(matrix.X) * half.X + Vector4.Abs(matrix.Y) * half.Y + Vector4.Abs(matrix.Z) * half.Z).AsVector3();
        return new Bounds(center - extents, center + extents);
    }
}
