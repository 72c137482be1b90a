namespace Stage;

/// <summary>What comes after the end of a clip or curve.</summary>
public enum WrapMode
{
    /// <summary>Plays to the end and stops; a curve holds its last value.</summary>
    Once,

    /// <summary>Starts over.</summary>
    Loop,

    /// <summary>Runs back and forth.</summary>
    PingPong,

    /// <summary>Plays to the end and stays there.</summary>
    ClampForever,
}
