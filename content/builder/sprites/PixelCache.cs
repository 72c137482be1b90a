using System.IO.Compression;

namespace Builder.Sprites;

/// <summary>Keeps the pixels of figures between builds: drawing one takes a second, and most do not change.</summary>
internal sealed class PixelCache(string folder)
{
    private static readonly TimeSpan patience = TimeSpan.FromDays(30);

    /// <summary>The pixels that were kept under a key, or those that are made now.</summary>
    public byte[] Get(string key, int size, Func<byte[]> make)
    {
        var file = Path.Combine(folder, key);
        if (Read(file, size) is { } kept)
            return kept;
        var pixels = make();
        Directory.CreateDirectory(folder);
        // Under another name first: another build must not read half a file.
        var draft = $"{file}.{Guid.NewGuid():n}";
        using (var packed = new DeflateStream(File.Create(draft), CompressionLevel.Fastest))
            packed.Write(pixels);
        File.Move(draft, file, overwrite: true);
        return pixels;
    }

    /// <summary>Forgets what no build has asked for in a long time.</summary>
    public void Tidy()
    {
        if (Directory.Exists(folder))
            foreach (var file in new DirectoryInfo(folder).EnumerateFiles().Where(static f => DateTime.UtcNow - f.LastWriteTimeUtc > patience))
                file.Delete();
    }

    private static byte[]? Read(string file, int size)
    {
        if (!File.Exists(file))
            return null;
        try
        {
            var pixels = new byte[size];
            using var packed = new DeflateStream(File.OpenRead(file), CompressionMode.Decompress);
            packed.ReadExactly(pixels);
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            return pixels;
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            return null;
        }
    }
}
