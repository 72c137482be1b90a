using System.Numerics;

namespace BrixEngine;

/// <summary>Whom the animals of a level are afraid of: the one that the camera's rig looks at.</summary>
public static class Viewer
{
    /// <summary>How far he is from a place; none without a rig or without him.</summary>
    public static float? Distance(CameraControl? rig, Vector3 place) =>
        rig is { IsDestroyed: false, LookAt: { IsDestroyed: false } viewer } ? Vector3.Distance(place, viewer.Position) : null;
}
