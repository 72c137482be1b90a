/*
 * Turns a progress into an eased value by arithmetic alone, keeping nothing between calls.
 * EasingFromType stretches the share that Ease returns over the way from start to end. Many arms
 * of Ease go through Out or InOut, which call Ease again with the matching way in, so a change to
 * that formula also changes the forms built on it. A type without an arm runs linearly.
 */
namespace BrixGame;

/// <summary>The easings: how a movement spreads over its time.</summary>
public static class EaseManager
{
    /// <summary>
    /// With this Phase the sine in Elastic is -1 at v = 1, so the curve arrives at exactly 1.
    /// </summary>
    private const float Overshoot = 1.70158f, Period = 0.3f, Phase = Period / 4;

    /// <summary>The value between start and end at a progress from 0 to 1.</summary>
    public static float EasingFromType(float start, float end, float value, EaseType type) => start + (end - start) * Ease(value, type);

    /// <summary>
    /// Expects v from 0 to 1; only the spring clamps it, and the square root of easeInCirc gives
    /// NaN above 1. Back, elastic and spring results leave that range on the way.
    /// </summary>
    private static float Ease(float v, EaseType type) => type switch
    {
        EaseType.easeInQuad => v * v,
        EaseType.easeOutQuad => Out(v, EaseType.easeInQuad),
        EaseType.easeInOutQuad => InOut(v, EaseType.easeInQuad),
        EaseType.easeInCubic => v * v * v,
        EaseType.easeOutCubic => Out(v, EaseType.easeInCubic),
        EaseType.easeInOutCubic => InOut(v, EaseType.easeInCubic),
        EaseType.easeInQuart => v * v * v * v,
        EaseType.easeOutQuart => Out(v, EaseType.easeInQuart),
        EaseType.easeInOutQuart => InOut(v, EaseType.easeInQuart),
        EaseType.easeInQuint => v * v * v * v * v,
        EaseType.easeOutQuint => Out(v, EaseType.easeInQuint),
        EaseType.easeInOutQuint => InOut(v, EaseType.easeInQuint),
        EaseType.easeInSine => 1 - MathF.Cos(v * MathF.PI / 2),
        EaseType.easeOutSine => MathF.Sin(v * MathF.PI / 2),
        EaseType.easeInOutSine => (1 - MathF.Cos(MathF.PI * v)) / 2,
        // The powers of two never quite reach the ends.
        EaseType.easeInExpo => v <= 0 ? 0 : MathF.Pow(2, 10 * (v - 1)),
        EaseType.easeOutExpo => Out(v, EaseType.easeInExpo),
        EaseType.easeInOutExpo => InOut(v, EaseType.easeInExpo),
        EaseType.easeInCirc => 1 - MathF.Sqrt(1 - v * v),
        EaseType.easeOutCirc => Out(v, EaseType.easeInCirc),
        EaseType.easeInOutCirc => InOut(v, EaseType.easeInCirc),
        EaseType.spring => Spring(Math.Clamp(v, 0, 1)),
        EaseType.easeInBounce => 1 - Bounce(1 - v),
        EaseType.easeOutBounce => Bounce(v),
        EaseType.easeInOutBounce => InOut(v, EaseType.easeInBounce),
        EaseType.easeInBack => Back(v, Overshoot),
        EaseType.easeOutBack => 1 - Back(1 - v, Overshoot),
        EaseType.easeInOutBack => v < 0.5f ? Back(2 * v, Overshoot * 1.525f) / 2 : 1 - Back(2 - 2 * v, Overshoot * 1.525f) / 2,
        EaseType.easeInElastic => Elastic(v),
        EaseType.easeOutElastic => Out(v, EaseType.easeInElastic),
        EaseType.easeInOutElastic => InOut(v, EaseType.easeInElastic),
        _ => v,
    };

    /// <summary>The way in, run backwards.</summary>
    private static float Out(float v, EaseType wayIn) => 1 - Ease(1 - v, wayIn);

    /// <summary>
    /// Both halves meet at 0.5 only because each way in gives 1 at 1. With easeInQuad, 0.25 gives
    /// 0.125 and 0.75 gives 0.875.
    /// </summary>
    private static float InOut(float v, EaseType wayIn) => v < 0.5f ? Ease(2 * v, wayIn) / 2 : 1 - Ease(2 - 2 * v, wayIn) / 2;

    /// <summary>
    /// Negative while v is below overshoot / (overshoot + 1): with 1.70158 it dips to about -0.1
    /// near v = 0.42. It ends at 1 for any overshoot.
    /// </summary>
    private static float Back(float v, float overshoot) => v * v * ((overshoot + 1) * v - overshoot);

    private static float Bounce(float v)
    {
        const float third = 1 / 2.75f;
        // Each arc is a parabola around its middle, and its height makes it touch 1 where the next
        // begins. As 7.5625 is 2.75 squared, the second arc gives 0.5 * 0.5 + 0.75 = 1 at both its
        // edges.
        var (middle, height) = v switch
        {
            < third => (0f, 0f),
            < 2 * third => (1.5f * third, 0.75f),
            < 2.5f * third => (2.25f * third, 0.9375f),
            _ => (2.625f * third, 0.984375f),
        };
        return 7.5625f * (v - middle) * (v - middle) + height;
    }

    /// <summary>
    /// At 0 the formula would leave about -0.0005, so the ends are pinned.
    /// </summary>
    private static float Elastic(float v) => v switch
    {
        <= 0 => 0,
        >= 1 => 1,
        _ => -MathF.Pow(2, 10 * (v - 1)) * MathF.Sin((v - 1 - Phase) * MathF.Tau / Period),
    };

    /// <summary>
    /// Needs v clamped: above 1 the power of a negative number is NaN. At 1 the swing vanishes and
    /// exactly 1 remains.
    /// </summary>
    private static float Spring(float v) =>
        (MathF.Sin(v * MathF.PI * (0.2f + 2.5f * v * v * v)) * MathF.Pow(1 - v, 2.2f) + v) * (1 + 1.2f * (1 - v));
}
