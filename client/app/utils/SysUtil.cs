using BrixGame;
using Stage;

namespace Utils;

/// <summary>The engine's small services under the name that the game uses, with some of the game's own.</summary>
public abstract class SysUtil : BrixEngine.Implement.SysUtil
{
    private static readonly string[] emptyStrArray = [];

    /// <summary>Whole seconds since 1970 in the date's own kind; a half goes to the even neighbour.</summary>
    [ForScripts]
    public static long DateTimeToUnixTimestamp(DateTime date) =>
        (long)Math.Round((date - new DateTime(1970, 1, 1, 0, 0, 0, date.Kind)).TotalSeconds, MidpointRounding.ToEven);

    /// <summary>The date of that many milliseconds since 1970, both in the given kind.</summary>
    public static DateTime UnixTimestampToDateTime(DateTimeKind kind, long timestamp) =>
        new DateTime(1970, 1, 1, 0, 0, 0, kind).AddMilliseconds(timestamp);

    /// <summary>The pieces between the separators, without empty ones.</summary>
    public static string[] SplitString(string? str, string? flag) =>
        string.IsNullOrEmpty(str) || string.IsNullOrEmpty(flag) ? emptyStrArray : str.Split(flag, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>The folder of the files that came with the game.</summary>
    public static string getStreamingAssetsPath() => Folders.Packaged;

    /// <summary>The folder of the game's own files: downloads, settings, logs.</summary>
    public static string getUpdatePath() => Folders.Data;

    /// <summary>The paths of all files in the tree, each folder's own files first.</summary>
    public static List<string> GetAll(string directory)
    {
        List<string> files = [.. Directory.GetFiles(directory)];
        foreach (var folder in Directory.GetDirectories(directory))
            files.AddRange(GetAll(folder));

        return files;
    }

    /// <summary>Sets how large the layout must at least leave the widget; -1 keeps a side as it is.</summary>
    public static void SetUIWidthHeight(GameUIComponent widget, int width, int height)
    {
        if (widget.sceneObject?.Get<LayoutElement>() is not { } layout)
            return;

        if (width != -1)
            layout.MinWidth = width;
        if (height != -1)
            layout.MinHeight = height;
    }

    /// <summary>Puts the first widget into the second one, with the same place in it as in its parent before.</summary>
    public static void SetSOParent(GameUIComponent com1, GameUIComponent com2) => SetParent(com1.sceneObject, com2.sceneObject);

    /// <summary>The same, with the first one found by its name or path.</summary>
    public static void SetSOParent_ByString(string path, GameUIComponent com2) => SetParent(SceneObject.Find(path), com2.sceneObject);

    /// <summary>The same, with both found by their names or paths.</summary>
    public static void SetSOParent_ByString2(string path1, string path2) => SetParent(SceneObject.Find(path1), SceneObject.Find(path2));

    private static void SetParent(SceneObject? child, SceneObject? parent)
    {
        if (child && parent)
            child!.Transform.SetParent(parent!.Transform, keepWorld: false);
    }
}
