/*
 * Packs a plan's parts into a zip in memory. The parts are made in parallel, then sorted by name
 * and given one fixed time, so neither the clock nor the order of finishing shows in the result.
 */
using System.IO.Compression;

namespace Builder.Bundles;

/// <summary>Writes bundles: the same files always give the same bytes.</summary>
internal static class BundleWriter
{
    /// <summary>
    /// The earliest time that a zip entry can hold.
    /// </summary>
    private static readonly DateTimeOffset noTime = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);
    /// <summary>
    /// Formats that are compressed already; deflating them again costs time and gains next to
    /// nothing.
    /// </summary>
    private static readonly HashSet<string> packed = [".png", ".jpg", ".jpeg", ".webp", ".gif", ".mp3", ".ogg", ".mp4"];

    public static byte[] Write(BundlePlan plan, PartCache cache, Action partMade)
    {
        var files = plan.Parts.AsParallel().SelectMany(Make).OrderBy(static f => f.Name, StringComparer.Ordinal);
        var stream = new MemoryStream();
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (name, bytes) in files)
            {
                var entry = zip.CreateEntry(name, packed.Contains(Path.GetExtension(name)) ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
                entry.LastWriteTime = noTime;
                using var to = entry.Open();
                to.Write(bytes);
            }
        // Only after the archive is disposed, which writes its directory.
        return stream.ToArray();

        List<(string Name, byte[] Bytes)> Make(BundlePart part)
        {
            var made = cache.Get(part).ToList();
            partMade();
            return made;
        }
    }
}
