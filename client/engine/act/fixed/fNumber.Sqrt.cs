using System.Numerics;

namespace IM;

// Square roots, by whole numbers alone.
public readonly partial struct fNumber
{
    /// <summary>Sixteen times the roots of 0 to 255, rounded down.</summary>
    public static readonly int[] sqrtTable = [.. Enumerable.Range(0, 256).Select(static i => (int)(16 * Math.Sqrt(i)))];

    /// <summary>The root of the number's size, to a 1024th; right below 2^22.</summary>
    public static fNumber Sqrt(fNumber a) => new(Sqrt(a.raw) * 1024);

    /// <summary>The root of the number's size, rounded down.</summary>
    public static int Sqrt(long x)
    {
        var rest = (ulong)Magnitude(x);
        if (rest <= int.MaxValue)
            return Sqrt((int)rest);

        var root = 0UL;
        for (var bit = 31; bit >= 0; bit--)
        {
            var step = (2 * root + (1UL << bit)) << bit;
            if (rest >= step)
                (rest, root) = (rest - step, root + (1UL << bit));
        }

        return (int)root;
    }

    /// <summary>The root, rounded down.</summary>
    public static int Sqrt(int n)
    {
        if (n < 0)
            throw new ArgumentException("Argument of Sqrt shouldn't be negative." + n);

        if (n < 256)
            return sqrtTable[n] >> 4;

        // The table knows the root of the number's highest seven or eight bits.
        var dropped = (BitOperations.Log2((uint)n) - 6) & ~1;
        var root = sqrtTable[n >> dropped] << (dropped / 2) >> 4;
        if (n < 1 << 16)
            return (root + 1) * (root + 1) <= n ? root + 1 : root;

        root = (root + 1 + n / root) >> 1;
        if (n >= 1 << 24)
            root = (root + 1 + n / root) >> 1;

        return (long)root * root > n ? root - 1 : root;
    }
}
