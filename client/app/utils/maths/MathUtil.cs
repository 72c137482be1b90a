using System.Globalization;
using System.Numerics;
using BrixGame;

namespace Utils;

/// <summary>The engine's mathematics under the name that the game uses, with vectors from texts and the geometry of the farm's ground.</summary>
public abstract class MathUtil : BrixEngine.Implement.MathUtil
{
    private const double Parallel = 0.000001;

    /// <summary>The first three numbers of the text; the zero vector when there are fewer.</summary>
    public static Vector3 ToVector3(string str, char separator = ',')
    {
        var parts = str.Split(separator);
        return parts.Length < 3 ? Vector3.Zero : new Vector3(Number(parts[0]), Number(parts[1]), Number(parts[2]));
    }

    /// <summary>Whether two segments meet, touching ends included. Parallel ones never do.</summary>
    public static bool LineIntersect(Vector2 aa, Vector2 bb, Vector2 cc, Vector2 dd)
    {
        if (!Overlap(aa.X, bb.X, cc.X, dd.X) || !Overlap(aa.Y, bb.Y, cc.Y, dd.Y))
            return false;

        double abX = bb.X - aa.X, abY = bb.Y - aa.Y;
        double dcX = cc.X - dd.X, dcY = cc.Y - dd.Y;
        double acX = cc.X - aa.X, acY = cc.Y - aa.Y;

        var delta = abX * dcY - dcX * abY;
        if (Math.Abs(delta) <= Parallel)
            return false;

        var alongAb = (acX * dcY - dcX * acY) / delta;
        var alongCd = (abX * acY - acX * abY) / delta;
        return alongAb is >= 0 and <= 1 && alongCd is >= 0 and <= 1;
    }

    /// <summary>The distance from a point to a segment in the x-y plane.</summary>
    [ForScripts]
    public static float PointToSegDist(Vector3 pos, Vector3 from, Vector3 to)
    {
        var foot = GetLintPointIntersection(pos, from, to);
        var nearest = new Vector2(
            Math.Clamp(foot.X, Math.Min(from.X, to.X), Math.Max(from.X, to.X)),
            Math.Clamp(foot.Y, Math.Min(from.Y, to.Y), Math.Max(from.Y, to.Y)));
        return Vector2.Distance(new Vector2(pos.X, pos.Y), nearest);
    }

    /// <summary>The largest power of two that the number holds; 0 for numbers up to 100.</summary>
    [ForScripts]
    public static int GetBinaryNumberMax(int number) => number <= 100 ? 0 : 1 << BitOperations.Log2((uint)number);

    private static Vector2 GetLintPointIntersection(Vector3 pos, Vector3 from, Vector3 to)
    {
        if (from.X == to.X)
            return new Vector2(from.X, pos.Y);

        var k = (from.Y - to.Y) / (from.X - to.X);
        var x = (k * (pos.Y - from.Y) + pos.X + k * k * from.X) / (k * k + 1);
        return new Vector2(x, from.Y + k * (x - from.X));
    }

    private static bool Overlap(float a, float b, float c, float d) =>
        Math.Min(a, b) <= Math.Max(c, d) && Math.Min(c, d) <= Math.Max(a, b);

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
