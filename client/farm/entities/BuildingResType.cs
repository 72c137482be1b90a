namespace BrixGame;

/// <summary>How a thing on the farm is shown.</summary>
public enum BuildingResType
{
    BuildNoSet = 0,

    /// <summary>By a sprite on an object out of a pool.</summary>
    BuildRes2D = 1,

    /// <summary>By a copy of a template.</summary>
    BuildRes3D = 2,
}
