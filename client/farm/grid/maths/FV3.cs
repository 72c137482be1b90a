/*
 * Supplies vector arithmetic in space on a mutable value type: operators and static methods return
 * new values, whereas Set, Scale, Normalize and the index setter alter the vector itself. The
 * angle methods and ClampMagnitude build on normalized, which turns a vector no longer than
 * kEpsilon into zero. SmoothDamp is meant for repeated calls: DampedSpring supplies the factors of
 * one step, and the caller carries position and velocity to the next.
 */
namespace Plotmere;

/// <summary>A point or direction in space, in double precision.</summary>
public struct FV3(double x, double y, double z)
{
    public const float kEpsilon = 1e-5f;

    public double x = x;
    public double y = y;
    public double z = z;

    /// <summary>
    /// The cast picks the constructor for doubles; without it this one would call itself. Three
    /// integer arguments land here too, since C# prefers float to double for them, and a float
    /// holds every whole number only up to 16777216.
    /// </summary>
    public FV3(float x, float y, float z)
        : this((double)x, y, z)
    {
    }

    public FV3(double x, double y)
        : this(x, y, 0)
    {
    }

    public static FV3 zero => new(0, 0, 0);

    public static FV3 one => new(1, 1, 1);

    public static FV3 forward => new(0, 0, 1);

    public static FV3 fwd => forward;

    public static FV3 back => new(0, 0, -1);

    public static FV3 up => new(0, 1, 0);

    public static FV3 down => new(0, -1, 0);

    public static FV3 left => new(-1, 0, 0);

    public static FV3 right => new(1, 0, 0);

    public readonly double magnitude => Math.Sqrt(sqrMagnitude);

    public readonly double sqrMagnitude => x * x + y * y + z * z;

    /// <summary>The same direction with length 1; zero for a vector that is too short to have one.</summary>
    public readonly FV3 normalized => magnitude is > kEpsilon and var length ? this / length : zero;

    public double this[int index]
    {
        readonly get => index switch
        {
            0 => x,
            1 => y,
            2 => z,
            _ => throw new IndexOutOfRangeException("Invalid index!"),
        };
        set
        {
            switch (index)
            {
                case 0: x = value; break;
                case 1: y = value; break;
                case 2: z = value; break;
                default: throw new IndexOutOfRangeException("Invalid Vector3d index!");
            }
        }
    }

    public static FV3 operator +(FV3 a, FV3 b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static FV3 operator -(FV3 a, FV3 b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static FV3 operator -(FV3 a) => new(-a.x, -a.y, -a.z);

    public static FV3 operator *(FV3 a, double d) => new(a.x * d, a.y * d, a.z * d);

    public static FV3 operator *(double d, FV3 a) => a * d;

    public static FV3 operator /(FV3 a, double d) => new(a.x / d, a.y / d, a.z / d);

    /// <summary>Whether the two lie within a rounding error of each other. <see cref="Equals"/> is exact.</summary>
    public static bool operator ==(FV3 a, FV3 b) => SqrMagnitude(a - b) < (double)kEpsilon * kEpsilon;

    public static bool operator !=(FV3 a, FV3 b) => !(a == b);

    public static FV3 Lerp(FV3 from, FV3 to, double t) => from + (to - from) * Mathd.Clamp01(t);

    public static FV3 MoveTowards(FV3 current, FV3 target, double maxDistanceDelta)
    {
        var way = target - current;
        var length = way.magnitude;
        return maxDistanceDelta >= length || length == 0 ? target : current + way / length * maxDistanceDelta;
    }

    /// <summary>Follows a target as if a damped spring pulled, without running past it.</summary>
    /// <param name="currentVelocity">Kept by the caller from one step to the next.</param>
    /// <param name="smoothTime">Roughly the seconds that the way takes.</param>
    public static FV3 SmoothDamp(FV3 current, FV3 target, ref FV3 currentVelocity, double smoothTime, double maxSpeed, double deltaTime)
    {
        var spring = new DampedSpring(smoothTime, deltaTime);
        // Limits the distance that the spring feels, which bounds the speed: with maxSpeed 3 and
        // smoothTime 2, a target 10 away pulls as if it were 6 away.
        var change = ClampMagnitude(current - target, maxSpeed * spring.SmoothTime);
        var pull = (currentVelocity + change * spring.Omega) * deltaTime;
        // Here current - change is the target, or a nearer point when the distance was limited.
        // From 0 to 10 at rest, with smoothTime 1 and deltaTime 0.5, Omega is 2, change -10, pull
        // -10 and Decay about 0.368, so output is 10 - 20 * 0.368, about 2.63.
        var output = current - change + (change + pull) * spring.Decay;
        currentVelocity = (currentVelocity - pull * spring.Omega) * spring.Decay;

        // The product is positive only when output lies beyond the target as seen from current.
        if (Dot(target - current, output - target) <= 0)
            return output;

        // Drops the speed along with the overshoot, or the next call would carry on past the
        // target.
        currentVelocity = zero;
        return target;
    }

    public static FV3 Scale(FV3 a, FV3 b) => new(a.x * b.x, a.y * b.y, a.z * b.z);

    /// <summary>
    /// The result stands at right angles to both, and swapping them flips its sign: right with up
    /// gives forward. Parallel vectors give zero.
    /// </summary>
    public static FV3 Cross(FV3 a, FV3 b) => new(a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x);

    /// <summary>
    /// inNormal must have length 1. (1, -1, 0) on the normal (0, 1, 0) has a dot product of -1, so
    /// twice the normal is added and (1, 1, 0) comes out.
    /// </summary>
    public static FV3 Reflect(FV3 inDirection, FV3 inNormal) => inDirection - inNormal * (2 * Dot(inNormal, inDirection));

    public static FV3 Normalize(FV3 value) => value.normalized;

    public static double Dot(FV3 a, FV3 b) => a.x * b.x + a.y * b.y + a.z * b.z;

    /// <summary>The part of a vector that runs along a direction.</summary>
    public static FV3 Project(FV3 vector, FV3 onNormal)
    {
        // Dividing by the square means that onNormal need not have length 1: (3, 4, 0) along (2,
        // 0, 0) gives 6 / 4 = 1.5 and so (3, 0, 0). A zero direction gives zero instead of NaN.
        var square = onNormal.sqrMagnitude;
        return square < Mathd.Epsilon ? zero : onNormal * (Dot(vector, onNormal) / square);
    }

    /// <summary>What is left of a vector without its part along a direction.</summary>
    public static FV3 Exclude(FV3 excludeThis, FV3 fromThat) => fromThat - Project(fromThat, excludeThis);

    /// <summary>The angle between two directions, in degrees.</summary>
    public static double Angle(FV3 from, FV3 to) => AngleBetween(from, to) * Mathd.Rad2Deg;

    /// <summary>The angle between two directions, in radians.</summary>
    public static double AngleBetween(FV3 from, FV3 to) => Math.Acos(Mathd.Clamp(Dot(from.normalized, to.normalized), -1, 1));

    public static double Distance(FV3 a, FV3 b) => (a - b).magnitude;

    public static FV3 ClampMagnitude(FV3 vector, double maxLength) =>
        vector.sqrMagnitude > maxLength * maxLength ? vector.normalized * maxLength : vector;

    public static double Magnitude(FV3 a) => a.magnitude;

    public static double SqrMagnitude(FV3 a) => a.sqrMagnitude;

    public static FV3 Min(FV3 a, FV3 b) => new(Mathd.Min(a.x, b.x), Mathd.Min(a.y, b.y), Mathd.Min(a.z, b.z));

    public static FV3 Max(FV3 a, FV3 b) => new(Mathd.Max(a.x, b.x), Mathd.Max(a.y, b.y), Mathd.Max(a.z, b.z));

    public void Set(double newX, double newY, double newZ) => (x, y, z) = (newX, newY, newZ);

    public void Scale(FV3 scale) => this = Scale(this, scale);

    public void Normalize() => this = normalized;

    public override readonly bool Equals(object? other) => other is FV3 v && x.Equals(v.x) && y.Equals(v.y) && z.Equals(v.z);

    public override readonly int GetHashCode() => x.GetHashCode() ^ (y.GetHashCode() << 2) ^ (z.GetHashCode() >> 2);

    /// <summary>
    /// Dashes separate the numbers, so a negative y reads as (1 - -2 - 3).
    /// </summary>
    public override readonly string ToString() => FormattableString.Invariant($"({x} - {y} - {z})");
}
