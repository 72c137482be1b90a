/*
 * Supplies vector arithmetic in the plane on a mutable value type, with Mathd doing the clamping
 * and comparing. The operators and static methods return new values, while Set, Scale, Normalize
 * and the index setter change the vector they are called on. Lengths start from sqrMagnitude, to
 * which magnitude adds the square root. Implicit conversions let a value pass as an FV3 and back.
 */
namespace Plotmere;

/// <summary>A point or direction in the plane, in double precision.</summary>
public struct FV2(double x, double y)
{
    public const double kEpsilon = 1e-05;

    public double x = x;
    public double y = y;

    public static FV2 zero => new(0, 0);

    public static FV2 one => new(1, 1);

    public static FV2 up => new(0, 1);

    public static FV2 right => new(1, 0);

    public readonly double magnitude => Math.Sqrt(sqrMagnitude);

    public readonly double sqrMagnitude => x * x + y * y;

    /// <summary>The same direction with length 1; zero for a vector that is too short to have one.</summary>
    public readonly FV2 normalized => magnitude is > (float)kEpsilon and var length ? this / length : zero;

    public double this[int index]
    {
        readonly get => index switch
        {
            0 => x,
            1 => y,
            _ => throw new IndexOutOfRangeException("Invalid Vector2d index!"),
        };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                default: throw new IndexOutOfRangeException("Invalid Vector2d index!");
            }
        }
    }

    /// <summary>
    /// Drops z without a cast, so a trip from FV3 to FV2 and back returns with z = 0.
    /// </summary>
    public static implicit operator FV2(FV3 v) => new(v.x, v.y);

    public static implicit operator FV3(FV2 v) => new(v.x, v.y, 0);

    public static FV2 operator +(FV2 a, FV2 b) => new(a.x + b.x, a.y + b.y);

    public static FV2 operator -(FV2 a, FV2 b) => new(a.x - b.x, a.y - b.y);

    public static FV2 operator -(FV2 a) => new(-a.x, -a.y);

    public static FV2 operator *(FV2 a, double d) => new(a.x * d, a.y * d);

    public static FV2 operator *(float d, FV2 a) => new(a.x * d, a.y * d);

    public static FV2 operator /(FV2 a, double d) => new(a.x / d, a.y / d);

    /// <summary>Whether the two lie within a rounding error of each other. <see cref="Equals"/> is exact.</summary>
    public static bool operator ==(FV2 a, FV2 b) => SqrMagnitude(a - b) < kEpsilon * kEpsilon;

    public static bool operator !=(FV2 a, FV2 b) => !(a == b);

    public static FV2 Lerp(FV2 from, FV2 to, double t) => from + (to - from) * Mathd.Clamp01(t);

    public static FV2 MoveTowards(FV2 current, FV2 target, double maxDistanceDelta)
    {
        var way = target - current;
        var length = way.magnitude;
        // The test for length 0 matters for a negative step, which would otherwise divide 0 by 0
        // and give NaN. From (0, 0) towards (3, 4) with a step of 2, the length is 5 and the
        // result (1.2, 1.6).
        return maxDistanceDelta >= length || length == 0 ? target : current + way / length * maxDistanceDelta;
    }

    public static FV2 Scale(FV2 a, FV2 b) => new(a.x * b.x, a.y * b.y);

    public static double Dot(FV2 a, FV2 b) => a.x * b.x + a.y * b.y;

    /// <summary>The angle between two directions, in degrees.</summary>
    public static double Angle(FV2 from, FV2 to) => Math.Acos(Mathd.Clamp(Dot(from.normalized, to.normalized), -1, 1)) * Mathd.Rad2Deg;

    public static double Distance(FV2 a, FV2 b) => (a - b).magnitude;

    /// <summary>
    /// Compares squares, so a vector within the limit needs no root. (3, 4) held to 2 gives 25 &gt;
    /// 4 and becomes (1.2, 1.6).
    /// </summary>
    public static FV2 ClampMagnitude(FV2 vector, double maxLength) =>
        vector.sqrMagnitude > maxLength * maxLength ? vector.normalized * maxLength : vector;

    public static double SqrMagnitude(FV2 a) => a.sqrMagnitude;

    /// <summary>
    /// Works on each axis by itself: (1, 5) and (3, 2) give (1, 2), which is neither of them.
    /// </summary>
    public static FV2 Min(FV2 a, FV2 b) => new(Mathd.Min(a.x, b.x), Mathd.Min(a.y, b.y));

    public static FV2 Max(FV2 a, FV2 b) => new(Mathd.Max(a.x, b.x), Mathd.Max(a.y, b.y));

    public void Set(double newX, double newY) => (x, y) = (newX, newY);

    public void Scale(FV2 scale) => this = Scale(this, scale);

    public void Normalize() => this = normalized;

    public override readonly bool Equals(object? other) => other is FV2 v && x.Equals(v.x) && y.Equals(v.y);

    /// <summary>
    /// Agrees with the exact Equals, not with ==: (0, 0) and (0.000005, 0) are == yet may hash
    /// apart.
    /// </summary>
    public override readonly int GetHashCode() => x.GetHashCode() ^ (y.GetHashCode() << 2);

    public override readonly string ToString() => FormattableString.Invariant($"({x}, {y})");
}
