namespace BrixEngine;

/// <summary>How a search for a path, or a ray along the ground, has ended.</summary>
public static class DetourState
{
    public const int DT_SUCCESS = 0;

    /// <summary>There is no ground to stand on near the start.</summary>
    public const int DT_ERR_NO_NEAR_START = -1;

    /// <summary>There is no ground to stand on near the end.</summary>
    public const int DT_ERR_NO_NEAR_END = -2;

    public const int DT_ERR_NO_PATH = -3;

    /// <summary>The level has no path data, or it has not arrived yet.</summary>
    public const int DT_ERR_NO_MESH = -4;
}
