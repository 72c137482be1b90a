using System.IO.Compression;
using System.Text;

namespace Peers;

/// <summary>The content that clients download, as the builder leaves it: a folder for every version, with bundles in it.</summary>
public static class BuiltContent
{
    /// <summary>The configuration database of the newest content.</summary>
    public static byte[] Tables(string folder) => Read(folder, "ConfData.bytes");

    /// <summary>The map of the farms in the newest content; an empty meadow when there is none.</summary>
    public static string Map(string folder)
    {
        try
        {
            return Encoding.UTF8.GetString(Read(folder, "Map.txt"));
        }
        catch (FileNotFoundException)
        {
            return $"""<map width="48" height="140" tilewidth="128" tileheight="64"><layer name="Normal"><data encoding="csv">{string.Join(',', new int[48 * 140])}</data></layer></map>""";
        }
    }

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
