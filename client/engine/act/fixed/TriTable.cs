namespace IM;

/// <summary>Angles in radians and ratios, both in 1024ths.</summary>
public static class TriTable
{
    private const double One = 1024;

    /// <summary>From 0 to about pi. Four entries are one higher than rounding down makes them; results depend on that.</summary>
    public static readonly int[] cosTable = Table(3217, static i => Math.Floor(Math.Cos(i / One) * One) + (i is 1 or 1935 or 2738 or 2828 ? 1 : 0));

    public static readonly int[] asinTable = Table(1025, static i => Math.Truncate(Math.Asin(i / One) * One));
    public static readonly int[] atanTable = Table(1025, static i => Math.Round(Math.Atan(i / One) * One));

    private static int[] Table(int length, Func<int, double> entry) => [.. Enumerable.Range(0, length).Select(i => (int)entry(i))];
}
