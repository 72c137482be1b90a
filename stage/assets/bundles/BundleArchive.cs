/*
 * Indexes the entries of a zip archive by path once, in the constructor, and afterwards unpacks
 * single files into new byte arrays. Read and Dispose lock the same archive object, so closing
 * waits for a running read, and a later read ends in an AssetException.
 */
using System.IO.Compression;

namespace Stage;

/// <summary>The zip archive of a bundle; files can be read from any thread.</summary>
internal sealed class BundleArchive : IDisposable
{
    private readonly ZipArchive zip;
    private readonly string name;
    /// <summary>
    /// Filled only in the constructor, which is why Files needs no lock. Of two entries with one
    /// path the later wins.
    /// </summary>
    private readonly Dictionary<string, ZipArchiveEntry> entries = [];

    /// <exception cref="AssetException">It is no bundle, or a damaged one.</exception>
    public BundleArchive(Stream stream, string name)
    {
        this.name = name;
        try
        {
            zip = new ZipArchive(stream, ZipArchiveMode.Read);
            foreach (var entry in zip.Entries)
                entries[entry.FullName] = entry;
        }
        catch (Exception e) when (e is InvalidDataException or IOException)
        {
            // A failed constructor leaves the caller no object to dispose, so the stream is closed
            // here.
            stream.Dispose();
            throw new AssetException(name, "is no bundle or is damaged", e);
        }
    }

    public IReadOnlyCollection<string> Files => entries.Keys;

    /// <exception cref="AssetException">The file is missing or damaged, or the bundle has been closed.</exception>
    public byte[] Read(string file)
    {
        // The entries share one stream and its position, so a file is opened and unpacked entirely
        // within the lock.
        lock (zip)
        {
            try
            {
                if (!entries.TryGetValue(file, out var entry))
                    throw new AssetException($"{name}/{file}", "is missing");
                var bytes = new byte[entry.Length];
                using var stream = entry.Open();
                // Data shorter than the stated length throws EndOfStreamException, which is an
                // IOException and so is reported as damage.
                stream.ReadExactly(bytes);
                return bytes;
            }
            catch (ObjectDisposedException e)
            {
                throw new AssetException($"{name}/{file}", "the bundle was closed", e);
            }
            catch (Exception e) when (e is InvalidDataException or IOException or OverflowException)
            {
                throw new AssetException($"{name}/{file}", $"is damaged ({e.Message})", e);
            }
        }
    }

    public void Dispose()
    {
        lock (zip)
            zip.Dispose();
    }
}
