using System.Numerics;

namespace Stage;

/// <summary>What directions on the ground need beyond the library's vectors.</summary>
public static class Vectors
{
    /// <summary>The direction with length 1; zero for a vector too short to have one.</summary>
    public static Vector3 Unit(this Vector3 vector) => vector.Length() is var length and > 1e-5f ? vector / length : Vector3.Zero;

    /// <summary>The vector without its height.</summary>
    public static Vector3 Flat(this Vector3 vector) => vector with { Y = 0 };
}
