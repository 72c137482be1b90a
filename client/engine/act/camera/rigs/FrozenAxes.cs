namespace BrixEngine;

/// <summary>The axes along which the engine rig leaves the camera where it is.</summary>
public enum FrozenAxes
{
    NONE,
    X,
    Y,
    Z,
    XY,
    XZ,
    YZ,
    XYZ,
}
