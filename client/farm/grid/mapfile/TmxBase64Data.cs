/*
 * Turns the text of a data element into numbers: construction decodes the Base64 and wraps the
 * bytes in the decompressor that the compression attribute names, and ReadNumbers then drains that
 * stream.
 */
using System.Buffers.Binary;
using System.IO.Compression;
using System.Xml.Linq;

namespace Plotmere;

/// <summary>Numbers that the file holds as packed bytes in Base64.</summary>
public sealed class TmxBase64Data(XElement data)
{
    /// <summary>The bytes, unpacked.</summary>
    public Stream Data { get; } = Unpack(new MemoryStream(Convert.FromBase64String(data.Value)), data.Attribute("compression")?.Value);

    internal uint[] ReadNumbers(int count)
    {
        // Closes the stream at the end, so the numbers can be read only once.
        using var stream = Data;
        var bytes = new byte[count * sizeof(uint)];
        // Throws when the bytes run out early: 2 numbers need 8 bytes, lowest byte first.
        stream.ReadExactly(bytes);

        var numbers = new uint[count];
        for (var i = 0; i < count; i++)
            numbers[i] = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(i * sizeof(uint)));
        return numbers;
    }

    private static Stream Unpack(Stream packed, string? compression) => compression switch
    {
        null => packed,
        "gzip" => new GZipStream(packed, CompressionMode.Decompress),
        "zlib" => new ZLibStream(packed, CompressionMode.Decompress),
        _ => throw new FormatException("TmxBase64Data: Unknown compression."),
    };
}
