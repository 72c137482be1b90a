namespace Stage;

/// <summary>A spring that comes to rest without swinging.</summary>
internal static class Spring
{
    /// <summary>The value after a time on the way to a target.</summary>
    /// <param name="seconds">About how long the whole way takes.</param>
    public static float Approach(float value, float target, ref float speed, float seconds, float delta)
    {
        // The exact solution of a critically damped spring, so that it is stable however long the frame was.
        var pull = 2 / Math.Max(0.0001f, seconds);
        var fading = MathF.Exp(-pull * delta);
        var distance = value - target;
        var push = (speed + pull * distance) * delta;
        speed = (speed - pull * push) * fading;
        return target + (distance + push) * fading;
    }
}
