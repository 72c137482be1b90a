using Stage;
using Utils;

namespace BrixGame;

/// <summary>The players' files in the publisher's cloud. This device is its own cloud.</summary>
internal static class CloudFiles
{
    /// <summary>Keeps a file under a key, behind what is there or in its place; false when that fails.</summary>
    public static bool Store(string key, string file, bool append) => Works(() =>
    {
        if (append)
            File.AppendAllBytes(PathOf(key), File.ReadAllBytes(file));
        else
            File.Copy(file, PathOf(key), overwrite: true);
    });

    public static bool Fetch(string key, string file) => Works(() => File.Copy(PathOf(key), file, overwrite: true));

    public static string PathOf(string key) =>
        Path.Combine(Directory.CreateDirectory(Path.Combine(Folders.Data, "cloud")).FullName, SysUtil.GetMD5Str(key));

    private static bool Works(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
