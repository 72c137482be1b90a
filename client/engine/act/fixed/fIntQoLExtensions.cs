namespace IM;

/// <summary>Turns other numbers into fixed-point ones, cutting off what is finer.</summary>
public static class fIntQoLExtensions
{
    public static fNumber FI(this int x) => (double)x;

    public static fNumber FI(this long x) => (double)x;

    public static fNumber FI(this float x) => (double)x;

    public static fNumber FI(this double x) => x;
}
