using System.Buffers.Binary;

namespace BrixGame.Net;

/// <summary>
/// Cuts the bytes of one channel into frames: body length and message id, 16 bits each, then the body. It does not matter
/// how the frames are spread over the deliveries.
/// </summary>
public sealed class FrameStream
{
    private byte[] buffer = new byte[1024];
    private int start, end;

    /// <summary>Room for bytes that are about to arrive; <see cref="Commit"/> makes them part of the stream.</summary>
    public Span<byte> Reserve(int size)
    {
        if (start > 0)
        {
            Buffer.BlockCopy(buffer, start, buffer, 0, end - start);
            (start, end) = (0, end - start);
        }
        if (buffer.Length < end + size)
            Array.Resize(ref buffer, Math.Max(2 * buffer.Length, end + size));
        return buffer.AsSpan(end, size);
    }

    public void Commit(int size) => end += size;

    public void Write(ReadOnlySpan<byte> bytes)
    {
        bytes.CopyTo(Reserve(bytes.Length));
        Commit(bytes.Length);
    }

    /// <summary>Takes the next frame once all of it has arrived. The body is valid until bytes are added.</summary>
    public bool TryTake(out int id, out ArraySegment<byte> body)
    {
        (id, body) = (0, default);
        if (end - start < Frame.MSG_HEAD_BIT_SIZE)
            return false;

        int length = BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(start));
        if (end - start < Frame.MSG_HEAD_BIT_SIZE + length)
            return false;

        id = BinaryPrimitives.ReadUInt16LittleEndian(buffer.AsSpan(start + Frame.MSG_LEN_BIT_SIZE));
        body = new ArraySegment<byte>(buffer, start + Frame.MSG_HEAD_BIT_SIZE, length);
        start += Frame.MSG_HEAD_BIT_SIZE + length;
        return true;
    }
}
