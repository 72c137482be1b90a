using System.Numerics;

namespace BrixEngine.Implement;

/// <summary>A flight that starts at a bind point of the actor.</summary>
public abstract class BrixActThrowStep : BrixActFlightStep
{
    [DisplayName("From"), JsonField(JsonFieldTypes.BindPoint)]
    public string SenderAttachNode { get; set; } = "";

    /// <summary>Whether the flight takes as long as <see cref="Speed"/> makes it, instead of a given time.</summary>
    public bool FlyBySpeed { get; set; }

    /// <summary>Units a second.</summary>
    public float Speed { get; set; }

    /// <summary>Seconds that the effect stays where it has arrived.</summary>
    public float DestructionDelay { get; set; }

    /// <summary>The top of the arc as a share of the distance.</summary>
    public float HeightRatio { get; set; }

    public override string? FindFault() => FlyBySpeed && Speed <= 0 ? $"with {nameof(Speed)} {Speed} the flight would never arrive" : null;

    /// <summary>A flight that takes as long as the way between these two places does.</summary>
    protected BrixEntityEffectMove NewFlight(Vector3 from, Vector3 to) => new()
    {
        MaxTime = FlyBySpeed ? Vector3.Distance(from, to) / Speed : Time,
        HeightRatio = HeightRatio,
        DestructionDelay = DestructionDelay,
    };
}
