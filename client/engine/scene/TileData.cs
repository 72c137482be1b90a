namespace BrixEngine;

/// <summary>One tile of a level that is put together when it is entered.</summary>
[BrixGame.ForScripts]
public sealed class TileData
{
    /// <summary>The game's own number for the tile; the engine does not read it.</summary>
    public int tileMapId;

    /// <summary>The tile's template.</summary>
    public string assetName = "";

    public string litMapName = "";

    /// <summary>The tile's grid for path finding, written with ".txt" and stored as ".bytes".</summary>
    public string aStarDataName = "";

    /// <summary>From 0 at the far edge of the map to 4.</summary>
    public int row;

    /// <summary>From 0 at the left edge of the map to 4.</summary>
    public int col;
}
