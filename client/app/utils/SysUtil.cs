using Stage;

namespace Utils;

/// <summary>The engine's small services under the name that the game uses, with some of the game's own.</summary>
public abstract class SysUtil : BrixEngine.Implement.SysUtil
{
    private static readonly string[] emptyStrArray = [];

    /// <summary>Whole seconds since 1970 in the date's own kind; a half goes to the even neighbour.</summary>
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
}
