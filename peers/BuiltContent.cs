using System.IO.Compression;

namespace Peers;

/// <summary>The content that clients download, as the builder leaves it: a folder for every version, with bundles in it.</summary>
public static class BuiltContent
{
    private const string TablesBundle = "game_conf-*.bundle", TablesName = "ConfData.bytes";

    /// <summary>The configuration database of the newest content.</summary>
    public static byte[] Tables(string folder)
    {
        FileInfo bundle = new DirectoryInfo(folder).EnumerateFiles(TablesBundle, SearchOption.AllDirectories).MaxBy(file => file.LastWriteTimeUtc)
            ?? throw new FileNotFoundException($"There is no content in {folder}: build it first, or name the tables");

        using ZipArchive archive = ZipFile.OpenRead(bundle.FullName);
        using Stream tables = archive.GetEntry(TablesName)!.Open();
        using var bytes = new MemoryStream();
        tables.CopyTo(bytes);
        return bytes.ToArray();
    }
}
