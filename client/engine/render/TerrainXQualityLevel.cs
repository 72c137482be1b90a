namespace BrixEngine;

/// <summary>How fine the light and the ground are drawn.</summary>
public enum TerrainXQualityLevel
{
    None = -1,
    High,
    Mid,
    Low,
}
