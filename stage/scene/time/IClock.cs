namespace Stage;

/// <summary>A clock that never goes back.</summary>
public interface IClock
{
    double Seconds { get; }

    /// <summary>Lets the time pass until the clock shows the second.</summary>
    void WaitUntil(double seconds);
}
