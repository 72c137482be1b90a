using BrixGame;

namespace Plotmere;

/// <summary>Mathematics in double precision for the map.</summary>
public static class Mathd
{
    public const double PI = 3.141593;
    public const double Infinity = double.PositiveInfinity;
    public const double NegativeInfinity = double.NegativeInfinity;
    public const double Deg2Rad = 0.01745329;
    public const double Rad2Deg = 57.29578;
    public const double Epsilon = 1.401298e-45;

    public static double Sin(double d) => Math.Sin(d);

    public static double Cos(double d) => Math.Cos(d);

    public static double Tan(double d) => Math.Tan(d);

    public static double Asin(double d) => Math.Asin(d);

    public static double Acos(double d) => Math.Acos(d);

    public static double Atan(double d) => Math.Atan(d);

    public static double Atan2(double y, double x) => Math.Atan2(y, x);

    public static double Sqrt(double d) => Math.Sqrt(d);

    public static double Abs(double d) => Math.Abs(d);

    public static int Abs(int value) => Math.Abs(value);

    public static double Min(double a, double b) => a < b ? a : b;

    public static int Min(int a, int b) => a < b ? a : b;

    /// <summary>The smallest value; 0 when there is none.</summary>
    public static double Min(params double[] values) => values.Length == 0 ? 0 : values.Min();

    public static int Min(params int[] values) => values.Length == 0 ? 0 : values.Min();

    public static double Max(double a, double b) => a > b ? a : b;

    public static int Max(int a, int b) => a > b ? a : b;

    /// <summary>The largest value; 0 when there is none.</summary>
    public static double Max(params double[] values) => values.Length == 0 ? 0 : values.Max();

    public static int Max(params int[] values) => values.Length == 0 ? 0 : values.Max();

    public static double Pow(double d, double p) => Math.Pow(d, p);

    public static double Exp(double power) => Math.Exp(power);

    public static double Log(double d) => Math.Log(d);

    public static double Log(double d, double p) => Math.Log(d, p);

    public static double Log10(double d) => Math.Log10(d);

    public static double Ceil(double d) => Math.Ceiling(d);

    public static double Floor(double d) => Math.Floor(d);

    /// <summary>The nearest whole number; the even one when two are equally near.</summary>
    public static double Round(double d) => Math.Round(d);

    [ForScripts] public static int CeilToInt(double d) => (int)Ceil(d);

    public static int FloorToInt(double d) => (int)Floor(d);

    public static int RoundToInt(double d) => (int)Round(d);

    /// <summary>-1 for negative numbers, 1 for the others, 0 included.</summary>
    public static double Sign(double d) => d < 0 ? -1 : 1;

    public static double Clamp(double value, double min, double max) => value < min ? min : value > max ? max : value;

    public static int Clamp(int value, int min, int max) => value < min ? min : value > max ? max : value;

    public static double Clamp01(double value) => Clamp(value, 0, 1);

    public static double Lerp(double from, double to, double t) => from + (to - from) * Clamp01(t);

    /// <summary>As <see cref="Lerp"/>, the short way round for angles in degrees.</summary>
    public static double LerpAngle(double a, double b, double t) => a + DeltaAngle(a, b) * Clamp01(t);

    public static double MoveTowards(double current, double target, double maxDelta) =>
        Abs(target - current) <= maxDelta ? target : current + Sign(target - current) * maxDelta;

    public static double MoveTowardsAngle(double current, double target, double maxDelta) =>
        MoveTowards(current, current + DeltaAngle(current, target), maxDelta);

    public static double SmoothStep(double from, double to, double t)
    {
        t = Clamp01(t);
        t = -2 * t * t * t + 3 * t * t;
        return to * t + from * (1 - t);
    }

    public static double Gamma(double value, double absmax, double gamma) =>
        Abs(value) > absmax ? value : Sign(value) * Pow(Abs(value) / absmax, gamma) * absmax;

    /// <summary>Whether two numbers differ by no more than rounding may explain.</summary>
    public static bool Approximately(double a, double b) => Abs(b - a) < Max(1e-06 * Max(Abs(a), Abs(b)), 1.121039e-44);

    /// <summary>Follows a target as if a damped spring pulled, without running past it.</summary>
    /// <param name="currentVelocity">Kept by the caller from one step to the next.</param>
    /// <param name="smoothTime">Roughly the seconds that the way takes.</param>
    public static double SmoothDamp(double current, double target, ref double currentVelocity, double smoothTime, double maxSpeed, double deltaTime)
    {
        var spring = new DampedSpring(smoothTime, deltaTime);
        var maxChange = maxSpeed * spring.SmoothTime;
        var change = Clamp(current - target, -maxChange, maxChange);
        var pull = (currentVelocity + spring.Omega * change) * deltaTime;
        var output = current - change + (change + pull) * spring.Decay;
        currentVelocity = (currentVelocity - spring.Omega * pull) * spring.Decay;

        if (target - current > 0 != output > target)
            return output;

        currentVelocity = 0;
        return target;
    }

    public static double SmoothDampAngle(double current, double target, ref double currentVelocity, double smoothTime, double maxSpeed, double deltaTime) =>
        SmoothDamp(current, current + DeltaAngle(current, target), ref currentVelocity, smoothTime, maxSpeed, deltaTime);

    /// <summary>Runs from 0 up to the length, again and again.</summary>
    public static double Repeat(double t, double length) => t - Floor(t / length) * length;

    /// <summary>Runs from 0 up to the length and back, again and again.</summary>
    public static double PingPong(double t, double length) => length - Abs(Repeat(t, length * 2) - length);

    /// <summary>How far a value has come on its way, from 0 to 1.</summary>
    public static double InverseLerp(double from, double to, double value)
    {
        if (from == to)
            return 0;

        return from < to ? Clamp01((value - from) / (to - from)) : 1 - Clamp01((value - to) / (from - to));
    }

    /// <summary>The short way from one angle to another, in degrees.</summary>
    public static double DeltaAngle(double current, double target)
    {
        var turn = Repeat(target - current, 360);
        return turn > 180 ? turn - 360 : turn;
    }

    /// <summary>Where the lines through two pairs of points cross. Parallel ones leave the result as it was.</summary>
    public static bool LineIntersection(FV2 p1, FV2 p2, FV2 p3, FV2 p4, ref FV2 result)
    {
        if (!Cross(p1, p2, p3, p4, out var t, out _))
            return false;

        result = p1 + (p2 - p1) * t;
        return true;
    }

    /// <summary>Where two segments cross, their ends included.</summary>
    public static bool LineSegmentIntersection(FV2 p1, FV2 p2, FV2 p3, FV2 p4, ref FV2 result)
    {
        if (!Cross(p1, p2, p3, p4, out var t, out var u) || t is < 0 or > 1 || u is < 0 or > 1)
            return false;

        result = p1 + (p2 - p1) * t;
        return true;
    }

    /// <summary>How far along the first and along the second line they cross.</summary>
    private static bool Cross(FV2 p1, FV2 p2, FV2 p3, FV2 p4, out double t, out double u)
    {
        (t, u) = (0, 0);
        var b = p2 - p1;
        var d = p4 - p3;
        var denominator = b.x * d.y - b.y * d.x;
        if (denominator == 0)
            return false;

        var gap = p3 - p1;
        t = (gap.x * d.y - gap.y * d.x) / denominator;
        u = (gap.x * b.y - gap.y * b.x) / denominator;
        return true;
    }
}
