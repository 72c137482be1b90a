namespace BrixEngine;

/// <summary>Names and addresses of what the engine loads.</summary>
public static class SysConf
{
    public const float CAMERA_FOV = 55;
    public const float CAMERA_FAR = 64;
    public const float CAMERA_NEAR = 0.1f;

    public const string GAME_RES_INDEX_MAP = "ResIdxMapFact.bytes";
    public const string GAME_RES_INDEX_BUNDLE_NAME = "index_map.bundle";

    /// <summary>The map of the bundles that came with the game.</summary>
    public const string BUNDLEMAP_FILE = "bundlemap.map.txt";

    /// <summary>The map of the bundles on the content server.</summary>
    public const string BUNDLEMAP_FILE_SERVER = "bundlemap.map.server.txt";

    /// <summary>The content server's address with the version of the resources; empty until the configuration is known.</summary>
    public static string GAME_RES_URL = "";
}
