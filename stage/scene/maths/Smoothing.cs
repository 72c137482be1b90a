using System.Numerics;

namespace Stage;

/// <summary>Changes without a jolt: an eased share, and a spring that follows a goal without swinging.</summary>
public static class Smoothing
{
    private const float ShortestTime = 0.0001f;

    /// <summary>From 0 to 1 without a kink at either end. The share is held within these.</summary>
    public static float Step(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return share * share * (3 - 2 * share);
    }

    /// <summary>One step of <paramref name="delta"/> seconds. The goal is about reached after <paramref name="time"/>, and never passed.</summary>
    /// <param name="velocity">Kept by the caller from step to step.</param>
    public static Vector3 Damp(Vector3 current, Vector3 goal, ref Vector3 velocity, float time, float delta)
    {
        var stiffness = 2 / MathF.Max(ShortestTime, time);
        var x = stiffness * delta;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var away = current - goal;
        var pull = (velocity + stiffness * away) * delta;
        velocity = (velocity - stiffness * pull) * decay;
        var next = goal + (away + pull) * decay;
        if (Vector3.Dot(goal - current, next - goal) <= 0)
            return next;
        velocity = Vector3.Zero;
        return goal;
    }

    /// <inheritdoc cref="Damp(Vector3, Vector3, ref Vector3, float, float)"/>
    public static float Damp(float current, float goal, ref float velocity, float time, float delta)
    {
        var speed = new Vector3(velocity, 0, 0);
        var next = Damp(new Vector3(current, 0, 0), new Vector3(goal, 0, 0), ref speed, time, delta);
        velocity = speed.X;
        return next.X;
    }
}
