namespace BrixEngine;

/// <summary>The real time of the current frame, which the game's speed does not change.</summary>
public interface IRealtime
{
    /// <summary>Seconds since the previous frame.</summary>
    float DeltaTime { get; }

    /// <summary>Seconds since the application started.</summary>
    float RealTime { get; }

    /// <summary>Milliseconds since the application started.</summary>
    long RealTimeMill { get; }
}
