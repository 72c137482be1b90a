using Stage;

namespace BrixGame;

/// <summary>Curves for tweens. Everybody gets the same ones: they are not to be changed.</summary>
public static class AnimationCurveUtil
{
    /// <summary>There and back.</summary>
    [ForScripts]
    public static Curve PingPong => field ??= GenerateCurve(
    [
        0, 0, 1.616842f, 1.616842f,
        0.5014536f, 0.9942372f, -0.05073502f, -0.05073502f,
        1, 2.384186e-07f, -1.796484f, -1.796484f,
    ]);

    [ForScripts]
    public static Curve Line => field ??= GenerateCurve([0, 0, 0, 1, 1, 1, 1, 0]);

    public static Curve FastSlow => field ??= GenerateCurve([0, 0, 2, 2, 1, 1, 0, 0]);

    [ForScripts]
    public static Curve SlowFast => field ??= GenerateCurve([0, 0, 0, 0, 1, 1, 2, 2]);

    /// <summary>Falls back twice before it rests.</summary>
    public static Curve Spring => field ??= GenerateCurve(
    [
        0, 0, 0, 0,
        0.3356082f, 1.003395f, -0.009396353f, -0.009396353f,
        0.4980627f, 0.6775948f, -0.1013705f, -0.1013705f,
        0.6885577f, 0.9871603f, 0.01436878f, 0.01436878f,
        0.8469173f, 0.802407f, -0.1054157f, -0.1054157f,
        1, 1, 1, 1,
    ]);

    /// <summary>A curve from a time, a value and the tangents in and out for every key.</summary>
    public static Curve GenerateCurve(float[] keyFrameInfo)
    {
        if (keyFrameInfo.Length % 4 == 0)
            return new Curve(keyFrameInfo.Chunk(4).Select(static key => new Keyframe(key[0], key[1], key[2], key[3])));
        Log.Error($"{keyFrameInfo.Length} numbers make no curve: every key has a time, a value, an in-tangent and an out-tangent");
        return new Curve();
    }
}
