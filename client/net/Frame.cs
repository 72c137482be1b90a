using System.Buffers.Binary;
using msg;

namespace BrixGame.Net;

/// <summary>Writes a message as it travels, for <see cref="FrameStream"/> to read.</summary>
public static class Frame
{
    /// <summary>The largest frame that is sent.</summary>
    public const int MaxSize = 0x10000;

    /// <summary>Writes a message into a buffer of <see cref="MaxSize"/> bytes; returns the frame's size.</summary>
    /// <exception cref="NotSupportedException">The message lacks a required field.</exception>
    /// <exception cref="InvalidOperationException">The message is too large for a frame.</exception>
    public static int Write(byte[] buffer, IMessageBase message)
    {
        uint size = message.BytesSize();
        if (size > buffer.Length - FrameStream.HeadSize)
            throw new InvalidOperationException($"{message.GetType().Name} of {size} bytes does not fit into a frame");

        BinaryPrimitives.WriteUInt16LittleEndian(buffer, (ushort)size);
        BinaryPrimitives.WriteUInt16LittleEndian(buffer.AsSpan(2), (ushort)message.MessageID);
        message.WriteTo(buffer.AsSpan(FrameStream.HeadSize, (int)size));
        return FrameStream.HeadSize + (int)size;
    }
}
