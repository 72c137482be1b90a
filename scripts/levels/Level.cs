using BrixEngine;

namespace BrixGame;

/// <summary>A walk-about level, and what it takes to enter it.</summary>
/// <param name="Name">That of its scene.</param>
/// <param name="BringsHero">Whether the scene has a hero of its own, who listens to the player himself.</param>
/// <param name="Tiles">What its ground is laid from; none for a level that has its ground in the scene.</param>
internal sealed record Level(string Name, bool HasNavmesh, bool BringsHero, TileData[] Tiles)
{
    private static readonly Level[] all =
    [
        new("meadow_pack", HasNavmesh: true, BringsHero: false, []),
        new("maze", HasNavmesh: false, BringsHero: false, []),
        new("yard", HasNavmesh: false, BringsHero: true, []),
    ];

    public static Level? Named(string name) => Array.Find(all, level => level.Name == name);
}
