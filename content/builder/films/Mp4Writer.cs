/*
 * Builds an MP4 file out of nested boxes, each of which begins with its length and a four-letter
 * kind. Write works from the inside outwards, since Box needs the finished contents to know that
 * length. The pictures lie back to back in one box, and the tables built after it tell a player
 * where they begin, how long each is and how long it shows.
 */
using System.Buffers.Binary;
using System.Text;

namespace Builder.Films;

/// <summary>Puts JPEG pictures into an MP4 file, as one track in one chunk.</summary>
public static class Mp4Writer
{
    /// <summary>1 in the file's fixed-point numbers, and in the upper half of four bytes.</summary>
    private const int One = 0x10000;

    /// <summary>
    /// The identity matrix. Its last number has 30 bits of fraction instead of 16, so 1 is written
    /// differently there.
    /// </summary>
    private static readonly byte[] unturned = Numbers(One, 0, 0, 0, One, 0, 0, 0, 0x40000000);

    public static byte[] Write(IReadOnlyList<byte[]> frames, int width, int height, int rate)
    {
        var kind = Box("ftyp", Letters("isom"), Numbers(0), Letters("isommp41"));
        // Must directly follow the first box: the "stco" entry points to kind.Length + 8, which is
        // 24 + 8 = 32, the first byte of the first picture.
        var pictures = Box("mdat", [.. frames]);
        var count = frames.Count;
        // Time is counted in frames throughout.
        var table = Box(
            "stbl",
            Box("stsd", Numbers(0, 1), Description(width, height)),
            Box("stts", Numbers(0, 1, count, 1)),
            Box("stsc", Numbers(0, 1, 1, count, 1)),
            Box("stsz", Numbers([0, 0, count, .. frames.Select(static frame => frame.Length)])),
            Box("stco", Numbers(0, 1, kind.Length + 8)));
        // With the rate as units a second and the count as length, 60 frames at 30 last 2 seconds.
        var media = Box(
            "mdia",
            Box("mdhd", Numbers(0, 0, 0, rate, count, 0x55c40000)),
            Box("hdlr", Numbers(0, 0), Letters("vide"), new byte[13]),
            Box("minf", Box("vmhd", Numbers(1, 0, 0)), Box("dinf", Box("dref", Numbers(0, 1), Box("url ", Numbers(1)))), table));
        var track = Box("trak", Box("tkhd", Numbers(3, 0, 0, 1, 0, count, 0, 0, 0, 0), unturned, Numbers(width * One, height * One)), media);
        var header = Box("mvhd", Numbers(0, 0, 0, rate, count, One, 0x1000000, 0, 0), unturned, new byte[24], Numbers(2));
        return [.. kind, .. pictures, .. Box("moov", header, track)];
    }

    /// <summary>The size, 72 dots an inch, one picture a frame, no name, 24 bits a pixel.</summary>
    private static byte[] Description(int width, int height) =>
        Box("jpeg", Numbers(0, 1, 0, 0, 0, 0, width * One + height, 72 * One, 72 * One, 0), [0, 1], new byte[32], [0, 24, 255, 255]);

    private static byte[] Box(string kind, params byte[][] parts)
    {
        var box = new MemoryStream();
        // The length includes these four bytes and the four of the kind, so an empty box says 8.
        box.Write(Numbers(8 + parts.Sum(static part => part.Length)));
        box.Write(Letters(kind));
        foreach (var part in parts)
            box.Write(part);
        return box.ToArray();
    }

    private static byte[] Letters(string text) => Encoding.ASCII.GetBytes(text);

    private static byte[] Numbers(params int[] values)
    {
        var bytes = new byte[values.Length * 4];
        for (var i = 0; i < values.Length; i++)
            BinaryPrimitives.WriteInt32BigEndian(bytes.AsSpan(i * 4), values[i]);
        return bytes;
    }
}
