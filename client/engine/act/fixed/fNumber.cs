using System.Globalization;
using BrixGame;

namespace IM;

/// <summary>A number with 44 whole and 20 fraction bits, whose arithmetic gives the same on every machine. What does not fit wraps silently.</summary>
[ForScripts]
public readonly partial struct fNumber : IEquatable<fNumber>, IComparable<fNumber>
{
    public const int FRACTION_BITS = 20;
    public const int INTEGER_BITS = 64 - FRACTION_BITS;
    public const long FRACTION_RANGE = 1L << FRACTION_BITS;
    public const long FRACTION_MASK = FRACTION_RANGE - 1;
    public const long INTEGER_MASK = ~FRACTION_MASK;
    public const long MIN_INTEGER = long.MinValue >> FRACTION_BITS;
    public const long MAX_INTEGER = long.MaxValue >> FRACTION_BITS;

    /// <summary>Digits behind the point that a text is read to.</summary>
    public const int Prec_STRING_LENGTH = 6;

    private const long Million = 1_000_000;

    public static readonly fNumber max = new(long.MaxValue);
    public static readonly fNumber min = new(long.MinValue);
    public static readonly fNumber zero = new(0L);
    public static readonly fNumber one = new(FRACTION_RANGE);
    public static readonly fNumber minus_one = new(-FRACTION_RANGE);
    public static readonly fNumber epsilon = new(1L);
    public static readonly fNumber two = new(2 * FRACTION_RANGE);
    public static readonly fNumber half = new(FRACTION_RANGE / 2);

    /// <summary>About a thousandth: what <see cref="Approximately(fNumber, fNumber)"/> overlooks.</summary>
    public static readonly fNumber deviation = new(1049L);

    /// <summary>The value times 2^20.</summary>
    public readonly long raw;

    /// <summary>Takes the bits as they are; for a whole number use the conversion.</summary>
    public fNumber(long raw) => this.raw = raw;

    public fNumber(double d) => raw = (long)(d * FRACTION_RANGE);

    /// <param name="f">Thousandths below 1000, millionths from there on.</param>
    public fNumber(long i, long f)
    {
        var size = (Magnitude(i) << FRACTION_BITS) + FromMillionths(Magnitude(f < 1000 ? f * 1000 : f));
        raw = i < 0 != f < 0 ? -size : size;
    }

    public static int FractionBits => FRACTION_BITS;

    public static int IntegerBits => INTEGER_BITS;

    public static long FractionMask => FRACTION_MASK;

    public static long IntegerMask => INTEGER_MASK;

    public static long FractionRange => FRACTION_RANGE;

    public static long MinInteger => MIN_INTEGER;

    public static long MaxInteger => MAX_INTEGER;

    public double DoubleValue => floor + (raw & FRACTION_MASK) / (double)FRACTION_RANGE;

    public long ceiling => (raw + FRACTION_MASK) >> FRACTION_BITS;

    public long floor => raw >> FRACTION_BITS;

    /// <summary>Halves go up.</summary>
    public long round => (raw + FRACTION_RANGE / 2) >> FRACTION_BITS;

    public long truncate => raw / FRACTION_RANGE;

    public static implicit operator fNumber(double d) => new(d);

    public static implicit operator fNumber(int i) => (long)i;

    public static implicit operator fNumber(uint v) => (long)v;

    public static implicit operator fNumber(long v) => new(v << FRACTION_BITS);

    public static explicit operator float(fNumber a) => (float)a.DoubleValue;

    public static explicit operator double(fNumber a) => a.DoubleValue;

    public static explicit operator long(fNumber a) => a.truncate;

    public static fNumber operator +(fNumber a, fNumber b) => new(a.raw + b.raw);

    public static fNumber operator -(fNumber a, fNumber b) => new(a.raw - b.raw);

    public static fNumber operator +(fNumber a) => a;

    public static fNumber operator -(fNumber a) => new(-a.raw);

    public static fNumber operator ++(fNumber a) => a + one;

    public static fNumber operator --(fNumber a) => a - one;

    /// <summary>Rounds halves up; right while the product stays below 2^23.</summary>
    public static fNumber operator *(fNumber a, fNumber b) => new((a.raw * b.raw + FRACTION_RANGE / 2) >> FRACTION_BITS);

    /// <summary>Rounds halves up; right for dividends below 2^22. Only zero can be divided by zero.</summary>
    public static fNumber operator /(fNumber a, fNumber b) => a.raw == 0 ? zero : new fNumber(((a.raw << (FRACTION_BITS + 1)) / b.raw + 1) >> 1);

    public static fNumber operator %(fNumber a, fNumber b) => new(a.raw % b.raw);

    /// <summary>The power, to three decimals.</summary>
    public static fNumber operator ^(fNumber a, fNumber b) => Math.Round(Math.Pow(a.DoubleValue, b.DoubleValue), 3, MidpointRounding.ToEven);

    public static fNumber operator <<(fNumber a, int n) => new(a.raw << n);

    public static fNumber operator >>(fNumber a, int n) => new(a.raw >> n);

    public static bool operator <(fNumber a, fNumber b) => a.raw < b.raw;

    public static bool operator <=(fNumber a, fNumber b) => a.raw <= b.raw;

    public static bool operator >(fNumber a, fNumber b) => a.raw > b.raw;

    public static bool operator >=(fNumber a, fNumber b) => a.raw >= b.raw;

    public static bool operator ==(fNumber a, fNumber b) => a.raw == b.raw;

    public static bool operator !=(fNumber a, fNumber b) => a.raw != b.raw;

    public static fNumber Max(fNumber a, fNumber b) => a > b ? a : b;

    public static fNumber Min(fNumber a, fNumber b) => a < b ? a : b;

    public static fNumber Abs(fNumber a) => new(Magnitude(a.raw));

    /// <summary>1 above zero, otherwise -1: for zero too.</summary>
    public static int Sign(fNumber a) => a > zero ? 1 : -1;

    public static fNumber Ceiling(fNumber a) => a.ceiling;

    public static fNumber Floor(fNumber a) => a.floor;

    public static bool Approximately(fNumber a, fNumber b) => Approximately(a, b, deviation);

    public static bool Approximately(fNumber a, fNumber b, fNumber d) => Abs(a - b) <= d;

    /// <summary>The nearest whole quotient; halves go away from zero.</summary>
    public static long RndDiv(long x, long y) => (x + (x < 0 == y < 0 ? 1 : -1) * (y >> 1)) / y;

    /// <exception cref="FormatException">The text is no number.</exception>
    public static fNumber Parse(string text) =>
        TryParse(text, out var value) ? value : throw new FormatException("fNumber.Parse: Illegal format" + text);

    /// <summary>False for a text with several points. Digits beyond the sixth behind the point are dropped.</summary>
    /// <exception cref="FormatException">What stands before or behind the point is no whole number.</exception>
    public static bool TryParse(string text, out fNumber value)
    {
        value = zero;
        text = text.Trim();
        var isNegative = text.StartsWith('-');
        var parts = text[(isNegative ? 1 : 0)..].Split('.');
        if (parts.Length > 2)
            return false;

        value = long.Parse(parts[0], CultureInfo.InvariantCulture);
        if (parts is [_, var fraction])
            value += new fNumber(FromMillionths(long.Parse(fraction.PadRight(Prec_STRING_LENGTH, '0')[..Prec_STRING_LENGTH], NumberStyles.None, CultureInfo.InvariantCulture)));

        value = isNegative ? -value : value;
        return true;
    }

    public bool Equals(fNumber other) => raw == other.raw;

    public override bool Equals(object? obj) => obj is fNumber other && Equals(other);

    public int CompareTo(fNumber other) => raw.CompareTo(other.raw);

    public override int GetHashCode() => raw.GetHashCode();

    public override string ToString() => ToString(null);

    public string ToString(string? format) => ((float)this).ToString(format, CultureInfo.InvariantCulture);

    /// <summary>Unlike the usual one it does not mind the least number, which stays as it is.</summary>
    private static long Magnitude(long value) => value < 0 ? -value : value;

    private static long FromMillionths(long millionths) => ((millionths << FRACTION_BITS) + Million / 2) / Million;
}
