using System.IO.Compression;
using System.Text;
using Stage;

namespace Tests.Content;

/// <summary>A bundle made by hand.</summary>
internal sealed class BundleFile
{
    private readonly Dictionary<string, byte[]> files = [];

    public BundleFile With(string name, string text) => With(name, Encoding.UTF8.GetBytes(text));

    public BundleFile With(string name, byte[] bytes)
    {
        files[name] = bytes;
        return this;
    }

    /// <summary>Adds a picture of one colour.</summary>
    public BundleFile WithPicture(string name, int width, int height, byte red = 255)
    {
        var pixels = new byte[width * height * 4];
        for (var i = 0; i < pixels.Length; i += 4)
            (pixels[i], pixels[i + 3]) = (red, 255);
        return With(name, Pictures.EncodePng(pixels, width, height));
    }

    public byte[] ToBytes()
    {
        var stream = new MemoryStream();
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (name, bytes) in files)
            {
                using var entry = zip.CreateEntry(name).Open();
                entry.Write(bytes);
            }
        return stream.ToArray();
    }
}
