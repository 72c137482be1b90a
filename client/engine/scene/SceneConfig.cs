using System.Numerics;
using Stage;

namespace BrixEngine;

/// <summary>On the terrain of a level: what the game scene wants to know of it.</summary>
public sealed class SceneConfig : Behaviour
{
    /// <summary>Where the hero begins.</summary>
    public Vector3 BornPoint;

    protected override void OnStart() => Enabled = false;
}
