namespace BrixEngine;

/// <summary>What the scene rig does with the camera.</summary>
public enum ECameraBehaviourType
{
    EInvalid = -1,

    /// <summary>Holds it on its orbit.</summary>
    ENormal,

    /// <summary>Swings it behind the target and in front of walls.</summary>
    EFollow,

    /// <summary>Moves it to another orbit.</summary>
    ESmooth,

    /// <summary>Leaves it to somebody's drag.</summary>
    EDrag,

    /// <summary>Leaves it to somebody's scrolling.</summary>
    EScroll,

    /// <summary>Plays the intro.</summary>
    EAnimation,
}
