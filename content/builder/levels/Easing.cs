namespace Builder.Levels;

internal static class Easing
{
    /// <summary>From 0 to 1 without a kink at either end.</summary>
    public static float Smooth(float share) => Math.Clamp(share, 0, 1) is var t ? t * t * (3 - 2 * t) : 0;
}
