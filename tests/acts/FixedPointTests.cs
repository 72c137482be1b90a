/*
 * Checks the fixed-point number fNumber and the trigonometry, random numbers and plane geometry
 * that use it against independent results: BigInteger arithmetic, a decimal sine series, Math and
 * a modular power. Many checks compare raw, the underlying integer, so that a deviation of one
 * unit fails. Random inputs come from fixed seeds, so a failure repeats; no stage or frame is
 * needed.
 */
using System.Numerics;
using IM;
using Dice = IM.Random;

namespace Tests.Acts;

public sealed class FixedPointTests
{
    /// <summary>
    /// Raw value of the number 1: the raw integer counts in steps of 1/1048576.
    /// </summary>
    private const long One = 1 << 20;

    [Fact]
    public void Arithmetic_agrees_with_exact_numbers()
    {
        var random = new System.Random(7);
        for (var i = 0; i < 200_000; i++)
        {
            var (a, b) = (Any(31), Any(31));
            var (x, y) = (new fNumber(a), new fNumber(b));
            // Products round to the nearest unit, halves upward: raw 1 * 524288 is half a unit and
            // gives 1, with -524288 it gives 0.
            Assert.Equal(Floor(2 * (BigInteger)a * b + One, 2 * One), (x * y).raw);
            Assert.Equal((a + b, a - b, a.CompareTo(b)), ((x + y).raw, (x - y).raw, x.CompareTo(y)));
            Assert.Equal((Floor(a, One), -Floor(-a, One), Floor(2 * a + One, 2 * One), a / One), (x.floor, x.ceiling, x.round, x.truncate));
            Assert.Equal(x, (fNumber)(double)x);
            Assert.Equal((a == b, a != b, a >= b, a << 3, a >> 3), (x == y, x != y, x >= y, (x << 3).raw, (x >> 3).raw));
            if (b == 0)
                continue;

            var dividend = Any(41);
            // The doubled quotient is cut towards zero before one is added and the half is
            // floored, so negative quotients are not simply rounded: 0.7 units give 1, but -0.7
            // doubles to -1.4, is cut to -1 and ends as 0.
            Assert.Equal(Floor((BigInteger)dividend * 2 * One / b + 1, 2), (new fNumber(dividend) / y).raw);
            Assert.Equal((long)BigInteger.Remainder(a, b), (x % y).raw);
        }

        // The random shift mixes small and large magnitudes, so zero can occur, and b must be
        // checked before dividing.
        long Any(int bits) => random.NextInt64(-(1L << bits), 1L << bits) >> random.Next(bits);

        static long Floor(BigInteger dividend, long divisor) => (long)((dividend - (dividend % divisor + divisor) % divisor) / divisor);
    }

    [Fact]
    public void Roots_are_rounded_down_around_every_square()
    {
        for (var root = 1; root <= 46340; root++)
            Assert.Equal((root - 1, root, root), (fNumber.Sqrt(root * root - 1), fNumber.Sqrt(root * root), fNumber.Sqrt(root * root + root)));

        var random = new System.Random(7);
        for (var i = 0; i < 100_000; i++)
        {
            var number = random.NextInt64(1L << 62) >> random.Next(62);
            // A long argument is taken by its magnitude, while the int -1 below throws.
            BigInteger root = fNumber.Sqrt(-number);
            Assert.True(root * root <= number && (root + 1) * (root + 1) > number, $"{number}");
        }

        // The root of a fraction is coarse: the whole root of raw 2097152 is 1448, multiplied by
        // 1024, the root of One.
        Assert.Equal((46340, 1448 * 1024), (fNumber.Sqrt(int.MaxValue), fNumber.Sqrt(fNumber.two).raw));
        Assert.Equal("Argument of Sqrt shouldn't be negative.-1", Assert.Throws<ArgumentException>(() => fNumber.Sqrt(-1)).Message);
    }

    /// <summary>
    /// Digits after the sixth are dropped: the 99 in 0.50000099 would otherwise add one unit.
    /// </summary>
    [Theory]
    [InlineData("1.5", One * 3 / 2)]
    [InlineData(" -2.25 ", -One * 9 / 4)]
    [InlineData("-0.5", -One / 2)]
    [InlineData("1.000500", One + 524)]
    [InlineData("0.50000099", One / 2)]
    [InlineData("3", 3 * One)]
    public void Texts_are_read_to_the_millionth(string text, long raw) => Assert.Equal(raw, fNumber.Parse(text).raw);

    [Fact]
    public void The_odd_cases_are_as_others_rely_on_them()
    {
        Assert.Equal("fNumber.Parse: Illegal format1.2.3", Assert.Throws<FormatException>(() => fNumber.Parse("1.2.3")).Message);
        Assert.Throws<FormatException>(() => fNumber.TryParse("hen", out _));
        Assert.Equal([3.5, -3.5, 0.5, new fNumber(1049L)], new[] { new fNumber(3, 500), new(-3, 500), new(0, 500000), new(0, 1) });
        // Three results that may surprise: zero has the sign -1, 0 / 0 is 0, and the least number
        // is its own absolute value.
        Assert.Equal((-1, fNumber.zero, fNumber.min), (fNumber.Sign(fNumber.zero), fNumber.zero / fNumber.zero, fNumber.Abs(fNumber.min)));
        Assert.Equal((-349525, 3, -3), ((fNumber.minus_one / 3).raw, fNumber.RndDiv(5, 2), fNumber.RndDiv(-5, 2)));
        Assert.Equal((true, false), (fNumber.Approximately(1, 1.001), fNumber.Approximately(0, new fNumber(1050L))));
        Assert.Equal(((fNumber)1.414, "2.50"), (fNumber.two ^ fNumber.half, 2.5f.FI().ToString("F2")));
    }

    [Fact]
    public void The_tables_are_right_to_the_digit()
    {
        // Sines from their series, with 28 digits.
        for (var degrees = 0; degrees < 360; degrees++)
        {
            var (sin, cos) = (Sine(degrees), Sine(degrees + 90));
            var tan = degrees % 180 == 90 ? 0 : Cut(sin / cos);
            Assert.Equal((degrees, Cut(sin), Cut(cos), tan), (degrees, TriMath.s_SinTable[degrees].raw, TriMath.s_CosTable[degrees].raw, TriMath.s_TanTable[degrees].raw));
        }

        Assert.Equal((18300, 524288, 60072878), (TriMath.s_SinTable[1].raw, TriMath.s_SinTable[30].raw, TriMath.s_TanTable[89].raw));
        Assert.Equal([1024, 1024, 1023, -321, -914, -951, -1024], new[] { 0, 1, 2, 1935, 2738, 2828, 3216 }.Select(static i => TriTable.cosTable[i]));
        Assert.Equal((1608, 536, 804, 475), (TriTable.asinTable[^1], TriTable.asinTable[512], TriTable.atanTable[^1], TriTable.atanTable[512]));

        // Rounding to 12 places first keeps a value a hair below 524288 from being cut one unit
        // short.
        static long Cut(decimal value) => (long)Math.Round(value * One, 12);

        static decimal Sine(int degrees)
        {
            // Uses sin(d) = sin(180 - d), which keeps the angle within half a turn so that the
            // series ends soon.
            var angle = (degrees % 360 - 180) * -3.1415926535897932384626433833m / 180;
            var (sum, term) = (0m, angle);
            for (var n = 2; term != 0; n += 2)
                (sum, term) = (sum + term, -term * angle * angle / (n * (n + 1)));
            return sum;
        }
    }

    [Theory]
    [InlineData(30.5)]
    [InlineData(359.5)]
    [InlineData(-400.25)]
    public void Angles_between_whole_degrees_lie_between_their_entries(double degrees)
    {
        var radians = double.DegreesToRadians(degrees);
        Assert.Equal(Math.Sin(radians), (double)TriMath.Sin(radians), 0.0001);
        Assert.Equal(Math.Cos(radians), (double)TriMath.Cos(radians), 0.0001);
        var sweep = new Sweep { A0 = radians, A = radians + 1 };
        sweep.Normalize();
        // Normalize moves A0 into one turn and shifts A by as much: -400.25 becomes 319.75
        // degrees, and the distance of 1 remains.
        Assert.Equal(double.DegreesToRadians((degrees + 720) % 360) + 1, (double)sweep.A, 0.0001);
    }

    [Fact]
    public void The_random_sequence_depends_on_its_seed_alone()
    {
        var dice = new Dice(-1);
        for (var n = 1; n <= 10_000; n++)
            Assert.Equal(BigInteger.ModPow(48271, n, int.MaxValue), dice.Rand());

        // An empty range draws nothing: Last is still the 10,000th value.
        Assert.Equal((5, 399268537), (dice.Range(5, 5), dice.Last));
        // 48271 % 10 is 1, which gives 11; the upper bound stays out. The fraction below agrees
        // with 48271 % 10000 = 8271.
        Assert.Equal((int.MaxValue, 11), (new Dice(0).Rand(), new Dice(1).Range(10, 20)));
        Assert.Equal(0.8271, (double)new Dice(1).Range(fNumber.zero, fNumber.one), 0.000001);
    }

    [Fact]
    public void The_identity_of_the_plane_neither_moves_nor_turns()
    {
        var pose = new IM.Transform { p = new IM.Vector2(3, 4), q = new Rot { s = TriMath.Sin(1), c = TriMath.Cos(1) } };

        pose.SetIdentity();

        Assert.Equal((0, 0, 0, One), (pose.p.X.raw, pose.p.Y.raw, pose.q.s.raw, pose.q.c.raw));
    }
}
