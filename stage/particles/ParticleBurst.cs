namespace Stage;

/// <summary>Particles that start all at once.</summary>
[TemplateRecord]
public sealed class ParticleBurst
{
    /// <summary>Seconds since the start of the system's cycle.</summary>
    public float Time { get; set; }

    [TemplateMain]
    public int Count { get; set; }

    /// <summary>How often in all.</summary>
    public int Times { get; set; } = 1;

    /// <summary>Seconds between them.</summary>
    public float Interval { get; set; } = 0.1f;
}
