namespace BrixEngine;

/// <summary>How a value of the engine rig gets to its goal.</summary>
public enum ETransitionType
{
    /// <summary>Only at once, with no time given.</summary>
    ESoon,

    /// <summary>Quickly at first, then ever more slowly.</summary>
    ESmooth,

    /// <summary>Evenly.</summary>
    ELerp,
}
