namespace Stage;

/// <summary>What a routine yields to wait for a time or for the end of the frame.</summary>
public sealed class Wait
{
    /// <summary>Goes on after all cameras of the frame have drawn.</summary>
    public static readonly Wait EndOfFrame = new(0, false);

    internal readonly float Duration;
    internal readonly bool IsReal;

    private Wait(float duration, bool isReal) => (Duration, IsReal) = (duration, isReal);

    /// <summary>Waits in game time.</summary>
    public static Wait Seconds(float seconds) => new(seconds, false);

    /// <summary>Waits in unscaled time.</summary>
    public static Wait RealSeconds(float seconds) => new(seconds, true);
}
