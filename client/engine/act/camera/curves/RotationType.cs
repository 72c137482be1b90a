namespace BrixEngine;

/// <summary>Where a camera on a curve gets its rotation: from the rotation curves, unless it is <see cref="tangent"/>.</summary>
public enum RotationType
{
    self,
    tangent,
    target,
    lookcurve,
}
