using BrixEngine.Implement;
using BrixGame;
using Stage;

namespace BrixEngine;

/// <summary>Where a resource file is read from.</summary>
public static class WWWUtil
{
    /// <summary>A developer's folder of freshly built files, seen from the program's.</summary>
    public const string RES_PATH_PREFIX_WIN = "/../../bin/res/";

    /// <summary>Whether the files of bundles bear the bundles' own names instead of those in the map.</summary>
    public static bool RES_BUNDLE_ORIGINAL_NAME;

    /// <summary>Whether this is the edition for trying things out at a desk, which takes its files from a developer's folder.</summary>
    private static bool ReadsDeveloperFolder =>
        GameConfig.PLATFORM_TYPE == PlatFormType.PcExamine && (BrixRootCore.IsEditor || !EngineDelegateCore.TestMobile);

    /// <summary>The file on this device: a downloaded one takes the place of the one that came with the game.</summary>
    /// <param name="inStream">Whether it is one of the package in every edition.</param>
    public static string GetPath(string name, bool inStream)
    {
        var downloaded = Path.Combine(Folders.Data, name);
        if (EngineDelegateCore.DynamicResource && File.Exists(downloaded))
            return downloaded;

        return !inStream && ReadsDeveloperFolder
            ? Path.GetFullPath(AppContext.BaseDirectory + RES_PATH_PREFIX_WIN + name)
            : Path.Combine(Folders.Packaged, name);
    }

    /// <summary>Reads a file on this device.</summary>
    public static WebRequest CreateWWW(string name, bool inStream) => createWWW("file:///" + GetPath(name, inStream));

    /// <summary>Fetches a file from the content server. A longer one than expected is given up.</summary>
    public static WebRequest CreateWWWForDynamic(string name, int mostBytes) => createWWW($"{SysConf.GAME_RES_URL}/{name}", mostBytes);

    /// <summary>Opens a bundle straight from its file on this device.</summary>
    public static Request<Bundle> CreateAssetbundleAsync(string name, bool inStream, string bundleName) => Bundle.Open(GetPath(name, inStream), bundleName);

    private static WebRequest createWWW(string path, int mostBytes = int.MaxValue) =>
        WebRequest.Get(path, ResourceLoader.MaxLoadTime, mostBytes: mostBytes);
}
