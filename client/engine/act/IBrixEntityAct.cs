using System.Numerics;
using BrixGame;

namespace BrixEngine;

/// <summary>An act that plays, as its caller sees it. It goes back to a pool when it has ended: do not keep it longer.</summary>
[ForScripts]
public interface IBrixEntityAct
{
    /// <summary>Adds somebody at whom the steps aim; the first is the main target.</summary>
    void AddTarget(IEntity? ent);

    /// <summary>Ends the act and takes back what it has put into the scene.</summary>
    void Stop();

    /// <summary>Where the steps aim that have no target.</summary>
    Vector3 TargetPos { get; set; }

    /// <summary>How far effects that stand free of their actor are moved towards the camera.</summary>
    float DistanceTowardsCamera { get; set; }

    /// <summary>Seconds of act time after which the act ends; with 0 or less it never does by itself.</summary>
    float LiftTime { get; set; }

    /// <summary>Whether effects take their "_low" variants whatever the quality.</summary>
    bool ForceLowQuality { get; set; }

    float AudioVolumeMultiplier { get; set; }
}
