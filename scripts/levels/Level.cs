using BrixEngine;

namespace BrixGame;

/// <summary>A walk-about level, and what it takes to enter it.</summary>
/// <param name="Name">That of its scene.</param>
/// <param name="BringsHero">Whether the scene has a hero of its own, who listens to the player himself.</param>
/// <param name="Tiles">What its ground is laid from; none for a level that has its ground in the scene.</param>
internal sealed record Level(string Name, bool HasNavmesh, bool BringsHero, TileData[] Tiles)
{
    /// <summary>The kinds of the maze's tiles.</summary>
    private const int Rings = 0, Orchard = 1;

    private static readonly Level[] all =
    [
        new("meadow_pack", HasNavmesh: true, BringsHero: false, []),
        new("maze", HasNavmesh: false, BringsHero: false, [Tile(Orchard, 0, 0), Tile(Rings, 0, 1), Tile(Rings, 1, 0), Tile(Orchard, 1, 1)]),
        new("yard", HasNavmesh: true, BringsHero: true, []),
    ];

    public static string Names => string.Join(", ", all.Select(static level => level.Name));

    public static Level? Named(string name) => Array.Find(all, level => level.Name == name);

    private static TileData Tile(int kind, int row, int column) => new()
    {
        tileMapId = kind,
        assetName = $"maze-{kind}-tile",
        litMapName = "maze-light.png",
        aStarDataName = $"maze-{kind}-grid.txt",
        row = row,
        col = column,
    };
}
