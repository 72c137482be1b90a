namespace BrixEngine;

/// <summary>The channels that a mover can leave a trace in. All traces bend the grass.</summary>
public enum ETexMask
{
    R = 1,
    G,
    B,
    Grass,
}
