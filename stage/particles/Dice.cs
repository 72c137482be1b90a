using System.Numerics;

namespace Stage;

/// <summary>Quick random numbers for effects: the same seed gives the same effect.</summary>
internal struct Dice(int seed)
{
    private uint state = (uint)seed * 2654435761u | 1;

    /// <summary>From 0 up to 1.</summary>
    public float Roll()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return (state >> 8) / (float)(1 << 24);
    }

    /// <summary>Between the two numbers of a vector.</summary>
    public float Between(Vector2 range) => range.X + (range.Y - range.X) * Roll();

    public Vector3 InBox() => new(Roll() - 0.5f, Roll() - 0.5f, Roll() - 0.5f);

    /// <summary>A point on a ball of radius 1.</summary>
    public Vector3 OnBall()
    {
        var z = Roll() * 2 - 1;
        var (sin, cos) = MathF.SinCos(Roll() * MathF.Tau);
        var across = MathF.Sqrt(1 - z * z);
        return new Vector3(cos * across, sin * across, z);
    }
}
