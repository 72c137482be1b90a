namespace IM;

/// <summary>Sine, cosine and tangent of angles in radians, along straight lines between their values at whole degrees.</summary>
public static class TriMath
{
    private const int FullTurn = 360;

    public static readonly fNumber Pi = Math.PI;
    public static readonly fNumber TwoPi = Math.Tau;

    public static readonly fNumber[] s_SinTable = Table(static degrees => double.SinPi(degrees / 180.0));
    public static readonly fNumber[] s_CosTable = Table(static degrees => double.CosPi(degrees / 180.0));

    /// <summary>0 where there is no tangent.</summary>
    public static readonly fNumber[] s_TanTable = Table(static degrees => degrees % 180 == 90 ? 0 : double.TanPi(degrees / 180.0));

    public static fNumber Sin(fNumber radians) => Read(s_SinTable, radians);

    public static fNumber Cos(fNumber radians) => Read(s_CosTable, radians);

    public static fNumber Tan(fNumber radians) => Read(s_TanTable, radians);

    private static fNumber Read(fNumber[] table, fNumber radians)
    {
        var degrees = radians % TwoPi * 180 / Pi;
        if (degrees < 0)
            degrees += FullTurn;

        var below = degrees.floor;
        var (from, to) = (table[below % FullTurn], table[(below + 1) % FullTurn]);
        return from + (to - from) * (degrees - below);
    }

    /// <summary>Rounding first takes off the computer's last digits, which would cut an exact half down to the number below it.</summary>
    private static fNumber[] Table(Func<int, double> function) =>
        [.. Enumerable.Range(0, FullTurn).Select(degrees => new fNumber((long)Math.Round(function(degrees) * fNumber.FRACTION_RANGE, 5)))];
}
