using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>Where a resource file is read from.</summary>
public static class WWWUtil
{
    /// <summary>The file on this device: a downloaded one takes the place of the one that came with the game.</summary>
    public static string GetPath(string name)
    {
        var downloaded = Path.Combine(Folders.Data, name);
        return EngineDelegateCore.DynamicResource && File.Exists(downloaded) ? downloaded : Path.Combine(Folders.Packaged, name);
    }

    /// <summary>Reads the file, from the content server or from this device.</summary>
    public static WebRequest CreateWWW(string name, bool fromWeb) =>
        fromWeb ? WebRequest.Get($"{SysConf.GAME_RES_URL}/{name}", ResourceLoader.MaxLoadTime) : WebRequest.Get("file:///" + GetPath(name));
}
