using System.Numerics;

namespace Stage;

/// <summary>Three values that share their key times: a position, Euler degrees or a scale.</summary>
public sealed class VectorCurve(VectorKey[] keys)
{
    /// <summary>In the order of their times; at least one.</summary>
    public VectorKey[] Keys { get; } = keys;

    /// <summary>Makes a curve that runs smoothly through its points and rests where it turns round.</summary>
    /// <param name="isLoop">Whether the last point is the first one again, so that the seam has to be smooth too.</param>
    public static VectorCurve Through(ReadOnlySpan<(float Time, Vector3 Value)> points, bool isLoop = false)
    {
        var keys = new VectorKey[points.Length];
        var length = points.Length > 0 ? points[^1].Time - points[0].Time : 0;
        for (var i = 0; i < points.Length; i++)
        {
            var (time, value) = points[i];
            var isSeam = i == 0 || i == points.Length - 1;
            var slope = Vector3.Zero;
            if (points.Length > 2 && (!isSeam || isLoop))
            {
                var before = i > 0 ? points[i - 1] : (points[^2].Time - length, points[^2].Value + (value - points[^1].Value));
                var after = i < points.Length - 1 ? points[i + 1] : (points[1].Time + length, points[1].Value + (value - points[0].Value));
                slope = Slope(before, (time, value), after);
            }
            else if (points.Length == 2 && isLoop)
            {
                slope = (points[1].Value - points[0].Value) / length;
            }
            keys[i] = new VectorKey(time, value, slope, slope);
        }
        return new VectorCurve(keys);
    }

    public Vector3 Evaluate(float time)
    {
        var keys = Keys;
        if (time <= keys[0].Time)
            return keys[0].Value;
        for (var i = 1; i < keys.Length; i++)
        {
            ref readonly var b = ref keys[i];
            if (time >= b.Time)
                continue;
            ref readonly var a = ref keys[i - 1];
            var length = b.Time - a.Time;
            var h = new Hermite((time - a.Time) / length, length);
            return a.Value * h.From + a.OutTangent * h.FromSlope + b.InTangent * h.ToSlope + b.Value * h.To;
        }
        return keys[^1].Value;
    }

    private static Vector3 Slope((float Time, Vector3 Value) before, (float Time, Vector3 Value) at, (float Time, Vector3 Value) after)
    {
        var left = (at.Value - before.Value) / (at.Time - before.Time);
        var right = (after.Value - at.Value) / (after.Time - at.Time);
        // Where an axis turns round or stands still it gets no slope: nothing shoots past its key.
        return new Vector3(Axis(left.X, right.X), Axis(left.Y, right.Y), Axis(left.Z, right.Z));

        static float Axis(float a, float b) => a * b <= 0 ? 0 : 2 * a * b / (a + b);
    }
}
