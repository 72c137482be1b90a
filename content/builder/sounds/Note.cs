namespace Builder.Sounds;

/// <summary>One note of an instrument, with times in seconds and pitches in hertz.</summary>
internal sealed record Note(Instrument Instrument, float Start, float Length, Glide Pitch)
{
    public float Volume { get; init; } = 1;

    /// <summary>From -1, left, to 1, right.</summary>
    public float Pan { get; init; }

    public float? Attack { get; init; }

    /// <summary>Seconds in which the whole note falls to a third; 0 if it does not.</summary>
    public float Fade { get; init; }

    /// <summary>Takes away what is higher.</summary>
    public Glide Low { get; init; }

    /// <summary>Takes away what is lower.</summary>
    public Glide High { get; init; }

    /// <summary>How much the volume trembles, and how often a second.</summary>
    public (float Depth, float Rate) Tremble { get; init; }

    /// <summary>Until nothing is left of it.</summary>
    public float End => Start + Length + Instrument.Release * 4;
}
