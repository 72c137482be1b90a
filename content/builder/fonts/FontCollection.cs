/*
 * Lays out a collection in three passes over the faces: where each face's header is, the headers
 * with their lists of tables, then the tables' bytes. Offsets are worked out ahead of the bytes
 * they point to, so each pass must keep the sizes and order that the others assume.
 */
using System.Buffers.Binary;

namespace Builder.Fonts;

/// <summary>Writes several faces into one font file (an OpenType collection).</summary>
internal static class FontCollection
{
    public static byte[] Write(IReadOnlyList<List<(string Tag, byte[] Bytes)>> faces)
    {
        var stream = new MemoryStream();
        stream.Write("ttcf"u8);
        Put(stream, 0x00010000, 4);
        Put(stream, faces.Count, 4);
        // Runs on through both loops, first over headers, then over table bytes. Two faces of 10
        // tables have headers at 20 and 192, and their bytes start at 364.
        var start = 12 + 4 * faces.Count;
        foreach (var face in faces)
        {
            Put(stream, start, 4);
            start += 12 + 16 * face.Count;
        }
        foreach (var face in faces)
        {
            stream.Write("OTTO"u8);
            Put(stream, face.Count, 2);
            // What is left of the header helps a search that no reader of today makes.
            Put(stream, 0, 6);
            // The last pass sorts in the same way; otherwise the offsets would point to other
            // tables.
            foreach (var (tag, bytes) in face.OrderBy(static t => t.Tag, StringComparer.Ordinal))
            {
                stream.Write(System.Text.Encoding.ASCII.GetBytes(tag));
                Put(stream, Sum(bytes), 4);
                Put(stream, start, 4);
                Put(stream, bytes.Length, 4);
                // Rounds up to a multiple of four, 5 to 8, matching the 3 zeros that the last pass
                // adds.
                start += (bytes.Length + 3) & ~3;
            }
        }
        foreach (var face in faces)
            foreach (var (_, bytes) in face.OrderBy(static t => t.Tag, StringComparer.Ordinal))
            {
                stream.Write(bytes);
                Put(stream, 0, -bytes.Length & 3);
            }
        return stream.ToArray();
    }

    private static uint Sum(byte[] bytes)
    {
        var sum = 0u;
        for (var i = 0; i + 4 <= bytes.Length; i += 4)
            sum += BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(i));
        return sum;
    }

    private static void Put(Stream stream, long value, int size)
    {
        for (var i = size - 1; i >= 0; i--)
            stream.WriteByte(i < 8 ? (byte)(value >> 8 * i) : (byte)0);
    }
}
