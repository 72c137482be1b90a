namespace BrixEngine.Implement;

/// <summary>What the engine rig does with the camera.</summary>
public enum ECameraControlType
{
    /// <summary>Carries it around the target.</summary>
    Auto,

    /// <summary>Leaves it where it stands and turns it to the target.</summary>
    OnlyFocusTarget,

    /// <summary>Carries it around the target on a rail.</summary>
    TransitionOnOrbitAndForcusTarget,
}
