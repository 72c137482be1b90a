using System.Text;
using Stage;
using Utils;

namespace BrixGame;

/// <content>The pictures that are kept for later runs. A disk that fails costs only another download.</content>
public sealed partial class HeadMod
{
    private const string FB_IMAGE_FOLDER = "FBImage/";
    private const int MostKilobytes = 10 * 1024;

    public static string WritePath => Folders.Data + "/";

    /// <summary>The name follows from the address alone, and from all of its letters.</summary>
    public static string GetFileName(string humanId, string url) => SysUtil.GetMD5Str(new MemoryStream(Encoding.UTF8.GetBytes(url))) + ".png";

    public static string GetSDCardFileFullPath(string humanId, string url) => WritePath + FB_IMAGE_FOLDER + GetFileName(humanId, url);

    public static bool CheckFileIsExists(string path) => File.Exists(path);

    public static void SaveFBHeadImageToSDCard(string humanId, string url, byte[] bytes) => WriteDataToSDCard(GetSDCardFileFullPath(humanId, url), bytes);

    public static void WriteDataToSDCard(string path, byte[]? bytes)
    {
        if (string.IsNullOrEmpty(path) || bytes is not { Length: > 0 })
            return;

        OnDisk(path, () =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Delete(path);
            File.WriteAllBytes(path, bytes);
            SDKUtils.SDKDebug("WriteDataToSDCard-保存成功", path);
        });
    }

    /// <summary>The whole kilobytes of all files in a folder and below it.</summary>
    public static int GetAllFileSize(string folder) => Directory.Exists(folder)
        ? new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories).Sum(static file => (int)(file.Length / 1024))
        : 0;

    /// <summary>Throws all saved pictures away when they have become too many.</summary>
    public static void CheckFBImageFileSizeAndDelete()
    {
        var folder = WritePath + FB_IMAGE_FOLDER;
        OnDisk(folder, () =>
        {
            var size = GetAllFileSize(folder);
            SDKUtils.SDKDebug($"获取文件夹文件总大小:{size}KB", folder);
            if (size > MostKilobytes)
                Directory.Delete(folder, recursive: true);
        });
    }

    private static void DeleteSaved(string humanId, string url)
    {
        var path = GetSDCardFileFullPath(humanId, url);
        OnDisk(path, () => File.Delete(path));
    }

    private static void OnDisk(string path, Action work)
    {
        try
        {
            work();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"{path}: {e.Message}");
        }
    }
}
