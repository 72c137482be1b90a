using BrixGame;

namespace Plotmere;

/// <summary>A kind of obstacle.</summary>
[ForScripts]
public struct ObstacleConfData
{
    /// <summary>The size in cells, as that of a building.</summary>
    public int Width;
    public int Height;

    /// <summary>The tile that stands for it on the map.</summary>
    public int Gid;

    /// <summary>For a piece of land, one entry a cell in row order: not 0 where it covers the cell. None for trees.</summary>
    public int[]? InfoData;

    public ConfBuildingBasics? confBuildingBasics;

    /// <summary>For a piece of land, where it lies from its object on the map.</summary>
    public ConfUnLock? confUnlock;
}
