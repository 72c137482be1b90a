using System.Numerics;

namespace Stage;

/// <summary>Numbers and places by chance, all equally likely.</summary>
public static class Chance
{
    public static float Between(float least, float most) => float.Lerp(least, most, Random.Shared.NextSingle());

    /// <summary>A point less than one unit from the origin.</summary>
    public static Vector3 InBall()
    {
        while (true)
        {
            var point = new Vector3(Between(-1, 1), Between(-1, 1), Between(-1, 1));
            if (point.LengthSquared() < 1)
                return point;
        }
    }
}
