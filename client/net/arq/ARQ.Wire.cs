/*
 * Reads and writes the header integers and guards each segment with a checksum. On the way out,
 * flush fills a datagram and write adds the checksums just before the output callback. On the way
 * in, Input calls check before it decodes anything, so one bad segment discards the whole
 * datagram. Both walk from segment to segment by the length field.
 */
using System.Buffers.Binary;

namespace BrixGame.Net;

// How segments look in a datagram: little-endian header fields, and a checksum over every single segment.
public sealed partial class ARQ
{
    /// <summary>
    /// These follow from the order in Segment.encode: 4 + 1 + 1 + 2 + 4 + 4 + 4 = 20 bytes precede
    /// the checksum, and its 4 bytes precede the length. A change there must be repeated here.
    /// </summary>
    private const int ChecksumOffset = 20;
    private const int LengthOffset = 24;

    public static int iarq_encode8u(byte[] p, int offset, byte value)
    {
        p[offset] = value;
        return 1;
    }

    public static int iarq_encode16u(byte[] p, int offset, ushort value)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(p.AsSpan(offset), value);
        return 2;
    }

    public static int iarq_encode32u(byte[] p, int offset, uint value)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(p.AsSpan(offset), value);
        return 4;
    }

    public static int iarq_decode8u(byte[] p, int offset, out byte value)
    {
        value = p[offset];
        return 1;
    }

    public static int iarq_decode16u(byte[] p, int offset, out ushort value)
    {
        value = BinaryPrimitives.ReadUInt16LittleEndian(p.AsSpan(offset));
        return 2;
    }

    public static int iarq_decode32u(byte[] p, int offset, out uint value)
    {
        value = BinaryPrimitives.ReadUInt32LittleEndian(p.AsSpan(offset));
        return 4;
    }

    /// <summary>
    /// Digests the range as it stands, without leaving out a checksum field as ChecksumOf does.
    /// </summary>
    public static uint segment_checksum(byte[] data, int offset, int length) =>
        length < 1 ? 0 : Digest(0, data.AsSpan(offset, length));

    /// <summary>Whether a datagram consists of whole segments with the right checksums. It stays as it is.</summary>
    public static bool check(byte[] data, int offset, int length)
    {
        ReadOnlySpan<byte> rest = data.AsSpan(offset, length);
        while (rest.Length > 0)
        {
            if (rest.Length < IARQ_OVERHEAD)
                return false;

            uint dataLength = BinaryPrimitives.ReadUInt32LittleEndian(rest[LengthOffset..]);
            // Compared unsigned, so a length beyond the int range is refused here before the cast
            // below.
            if (dataLength > (uint)(rest.Length - IARQ_OVERHEAD))
                return false;

            ReadOnlySpan<byte> segment = rest[..(IARQ_OVERHEAD + (int)dataLength)];
            if (BinaryPrimitives.ReadUInt32LittleEndian(segment[ChecksumOffset..]) != ChecksumOf(segment))
                return false;

            rest = rest[segment.Length..];
        }
        return true;
    }

    /// <summary>Puts the checksums into a finished datagram and sends it.</summary>
    private void write(byte[] datagram, int size)
    {
        if (size <= 0)
            return;

        Span<byte> rest = datagram.AsSpan(0, size);
        while (rest.Length > 0)
        {
            if (rest.Length < IARQ_OVERHEAD)
                return;

            uint dataLength = BinaryPrimitives.ReadUInt32LittleEndian(rest[LengthOffset..]);
            if (dataLength > (uint)(rest.Length - IARQ_OVERHEAD))
                return;

            Span<byte> segment = rest[..(IARQ_OVERHEAD + (int)dataLength)];
            BinaryPrimitives.WriteUInt32LittleEndian(segment[ChecksumOffset..], ChecksumOf(segment));
            rest = rest[segment.Length..];
        }

        // The callback gets the engine's own buffer, which the next datagram overwrites, so it
        // must send or copy the bytes before it returns; only the first size bytes count.
        output(datagram, size);
    }

    /// <summary>The checksum of a whole segment, taken as if its own field were zero.</summary>
    private static uint ChecksumOf(ReadOnlySpan<byte> segment)
    {
        uint sum = Digest(0, segment[..ChecksumOffset]);
        // Has the effect of digesting four zero bytes, so whatever the field holds does not
        // matter.
        sum = unchecked(sum * (31u * 31 * 31 * 31));
        return Digest(sum, segment[LengthOffset..]);
    }

    private static uint Digest(uint sum, ReadOnlySpan<byte> bytes)
    {
        // From 0, the bytes 1 and 2 give 1, then 31 ^ 2 = 29. Passing a sum back in continues it,
        // which lets ChecksumOf work in two parts.
        foreach (byte b in bytes)
            sum = unchecked(sum * 31) ^ b;
        return sum;
    }
}
