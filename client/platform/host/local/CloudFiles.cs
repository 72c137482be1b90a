using Stage;
using Utils;

namespace BrixGame;

/// <summary>The players' files in the publisher's cloud. This device is its own cloud.</summary>
internal static class CloudFiles
{
    /// <summary>Nothing is appended to a file of this size: an error in every frame would fill the disk.</summary>
    private const int MostBytes = 1 << 20;

    /// <summary>Keeps a file under a key, behind what is there or in its place; false when that fails.</summary>
    public static bool Store(string key, string file, bool append) => Works(() =>
    {
        if (append && new FileInfo(PathOf(key)) is { Exists: true, Length: >= MostBytes })
            throw new IOException($"{key} is full");

        if (append)
            File.AppendAllBytes(PathOf(key), File.ReadAllBytes(file));
        else
            File.Copy(file, PathOf(key), overwrite: true);
    });

    /// <summary>Puts what is kept under a key in a file's place; false when that fails.</summary>
    /// <remarks>To have nothing under the key is no failure: after one the game uploads nothing, so that the cloud's copy is spared.</remarks>
    public static bool Fetch(string key, string file) => Works(() =>
    {
        if (File.Exists(PathOf(key)))
            File.Copy(PathOf(key), file, overwrite: true);
    });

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
