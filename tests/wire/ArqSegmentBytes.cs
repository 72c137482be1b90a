/*
 * Builds and parses ARQ segments independently of the engine, so that a mistake in its wire format
 * cannot cancel itself out in the tests. A segment is a 28-byte little-endian header followed by
 * its data, and a datagram is a run of segments back to back. ToBytes makes one segment; Parse
 * walks a whole datagram and asserts each checksum on the way.
 */
using System.Buffers.Binary;

namespace Tests.Wire;

/// <summary>Writes and reads segments as they travel, apart from the engine's own code.</summary>
internal sealed record ArqSegmentBytes(uint Conv, byte Cmd, uint Sn, byte Frg = 0, ushort Wnd = 32, uint Ts = 0, uint Una = 0, byte[]? Data = null)
{
    /// <summary>
    /// Null becomes empty. Record equality compares this array by reference, not by content.
    /// </summary>
    public byte[] Data { get; } = Data ?? [];

    public byte[] ToBytes()
    {
        var bytes = new byte[28 + Data.Length];
        BinaryPrimitives.WriteUInt32LittleEndian(bytes, Conv);
        bytes[4] = Cmd;
        bytes[5] = Frg;
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(6), Wnd);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(8), Ts);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(12), Sn);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(16), Una);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(24), (uint)Data.Length);
        Data.CopyTo(bytes, 28);
        // Has to come last: the sum covers header and data, with its own four bytes still zero.
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(20), Checksum(bytes));
        return bytes;
    }

    public static List<ArqSegmentBytes> Parse(ReadOnlySpan<byte> datagram)
    {
        List<ArqSegmentBytes> segments = [];
        while (datagram.Length > 0)
        {
            int length = BinaryPrimitives.ReadInt32LittleEndian(datagram[24..]);
            // The length field counts data only, so a segment with 9 bytes of data takes 37.
            byte[] whole = datagram[..(28 + length)].ToArray();
            uint checksum = BinaryPrimitives.ReadUInt32LittleEndian(whole.AsSpan(20));
            // Zeroed again, as it was when the sum was taken.
            whole.AsSpan(20, 4).Clear();
            Assert.Equal(Checksum(whole), checksum);

            segments.Add(new ArqSegmentBytes(
                BinaryPrimitives.ReadUInt32LittleEndian(whole),
                whole[4],
                BinaryPrimitives.ReadUInt32LittleEndian(whole.AsSpan(12)),
                whole[5],
                BinaryPrimitives.ReadUInt16LittleEndian(whole.AsSpan(6)),
                BinaryPrimitives.ReadUInt32LittleEndian(whole.AsSpan(8)),
                BinaryPrimitives.ReadUInt32LittleEndian(whole.AsSpan(16)),
                whole[28..]));
            datagram = datagram[whole.Length..];
        }
        return segments;
    }

    private static uint Checksum(byte[] bytes)
    {
        uint sum = 0;
        foreach (byte b in bytes)
            sum = unchecked(sum * 31) ^ b;
        return sum;
    }
}
