namespace Stage;

/// <summary>A clock that stands still until it is told otherwise; waiting moves it on.</summary>
public sealed class VirtualClock : IClock
{
    public double Seconds { get; private set; }

    public void Advance(double seconds) => Seconds += seconds;

    public void WaitUntil(double seconds) => Seconds = Math.Max(Seconds, seconds);
}
