namespace Peers.Game.Rules;

/// <summary>Where a farm's ship is.</summary>
public enum ShipStage
{
    /// <summary>The harbour has not been repaired yet.</summary>
    None = 0,
    Docked = 1,
    Away = 2,

    /// <summary>On the last stretch, within sight of the farm.</summary>
    Returning = 3,
}
