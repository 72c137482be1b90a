using Stage;

namespace Utils;

/// <summary>Copies, mirrors and clears folders.</summary>
public abstract class FileUtil : BrixEngine.Implement.EngineFileUtil
{
    /// <summary>What a cleared folder keeps.</summary>
    private static readonly string[] kept = ["config/", "pax/", ".mp4", "config.", "skip.png"];

    /// <summary>Copies a whole tree and makes both folders when they are missing.</summary>
    public static void copyDirectory(string sourceDirectory, string destDirectory)
    {
        Directory.CreateDirectory(sourceDirectory);
        Directory.CreateDirectory(destDirectory);
        copyFile(sourceDirectory, destDirectory);

        foreach (var folder in Directory.GetDirectories(sourceDirectory))
            copyDirectory(folder, Path.Combine(destDirectory, Path.GetFileName(folder)));
    }

    /// <summary>Copies the files right inside a folder over those of the other.</summary>
    public static void copyFile(string sourceDirectory, string destDirectory)
    {
        foreach (var file in Directory.GetFiles(sourceDirectory))
            File.Copy(file, Path.Combine(destDirectory, Path.GetFileName(file)), overwrite: true);
    }

    /// <summary>Deletes the files right inside a folder, except settings, films and the skip picture.</summary>
    public static void ClearFolder(string dst)
    {
        foreach (var file in Directory.GetFiles(dst))
        {
            if (!kept.Any(file.Contains))
                File.Delete(file);
        }
    }

    /// <summary>Copies a tree without its ".meta" files.</summary>
    public static void CopyFolderToDestFolder(string srcDir, string destDir)
    {
        Log.Info("srcDir:" + srcDir);
        Log.Info("destDir:" + destDir);
        if (!Directory.Exists(srcDir))
            return;

        Directory.CreateDirectory(destDir);
        foreach (var file in Directory.GetFiles(srcDir, "*", SearchOption.AllDirectories))
        {
            if (Path.GetFileName(file).Contains(".meta"))
                continue;

            var copy = Path.Combine(destDir, Path.GetRelativePath(srcDir, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }
    }
}
