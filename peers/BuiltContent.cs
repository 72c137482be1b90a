using System.IO.Compression;
using System.Text;

namespace Peers;

/// <summary>The content that clients download, as the builder leaves it: a folder for every version, with bundles in it.</summary>
public static class BuiltContent
{
    /// <summary>The configuration database of the newest content.</summary>
    public static byte[] Tables(string folder) => Read(folder, "ConfData.bytes");

    /// <summary>The map of the farms in the newest content.</summary>
    public static string Map(string folder) => Encoding.UTF8.GetString(Read(folder, "Map.txt"));

    private static byte[] Read(string folder, string asset)
    {
        foreach (FileInfo bundle in new DirectoryInfo(folder).EnumerateFiles("*.bundle", SearchOption.AllDirectories).OrderByDescending(file => file.LastWriteTimeUtc))
        {
            using ZipArchive archive = ZipFile.OpenRead(bundle.FullName);
            if (archive.GetEntry(asset) is not { } entry)
                continue;

            using Stream stream = entry.Open();
            using var bytes = new MemoryStream();
            stream.CopyTo(bytes);
            return bytes.ToArray();
        }
        throw new FileNotFoundException($"{asset} is not in the content of {folder}: build it first, or name the file");
    }
}
