namespace Plotmere;

/// <summary>One time step of a critically damped spring, which numbers and vectors follow alike.</summary>
internal readonly struct DampedSpring
{
    public DampedSpring(double smoothTime, double deltaTime)
    {
        SmoothTime = Mathd.Max(0.0001, smoothTime);
        Omega = 2 / SmoothTime;
        var x = Omega * deltaTime;
        Decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    }

    public double SmoothTime { get; }

    public double Omega { get; }

    /// <summary>What the step leaves of the distance, close to e^(-omega t).</summary>
    public double Decay { get; }
}
