namespace IM;

/// <summary>Random numbers that depend on the seed alone: each is the one before times 48271, modulo 2^31 - 1.</summary>
public sealed class Random(int seed)
{
    public const int A = 48271;
    public const int M = int.MaxValue;
    public const int Q = M / A;
    public const int R = M % A;

    private const int Steps = 10000;

    /// <summary>The last number drawn; at first the seed without its sign.</summary>
    public int Last { get; private set; } = (int)(seed == int.MinValue ? -(long)seed % M : Math.Abs(seed));

    /// <summary>Draws a number from 0 up to 1.</summary>
    public fNumber NextValue => Range(fNumber.zero, fNumber.one);

    public int Rand()
    {
        // Split so that no product needs more than 32 bits.
        var next = A * (Last % Q) - R * (Last / Q);
        return Last = next < 1 ? next + M : next;
    }

    public int Rand(int min, int max) => Range(min, max);

    /// <summary>From min up to max; where there is no choice nothing is drawn.</summary>
    public int Range(int min, int max) => max <= min ? min : (int)(min + Rand() % ((long)max - min));

    /// <summary>From min up to max in ten thousand steps; for spans below 419.</summary>
    public fNumber Range(fNumber min, fNumber max)
    {
        var step = Rand() % Steps;
        return max > min ? min + step * (max - min) / Steps : min;
    }
}
