using System.Buffers.Binary;
using msg;

namespace BrixGame.Net;

/// <summary>Writes a message as it travels, for <see cref="FrameStream"/> to read.</summary>
public static class Frame
{
    // What stands before the body, in bytes: its length and the message's id.
    public const int MSG_LEN_BIT_SIZE = 2;
    public const int MSG_ID_BIT_SIZE = 2;
    public const int MSG_HEAD_BIT_SIZE = MSG_LEN_BIT_SIZE + MSG_ID_BIT_SIZE;

    /// <summary>The largest frame that is sent.</summary>
    public const int MaxSize = 0x10000;

    /// <summary>Writes a message into a buffer of <see cref="MaxSize"/> bytes; returns the frame's size.</summary>
    /// <exception cref="NotSupportedException">The message lacks a required field.</exception>
    /// <exception cref="InvalidOperationException">The message is too large for a frame.</exception>
    [ForScripts]
    public static int Write(byte[] buffer, IMessageBase message)
    {
        uint size = message.BytesSize();
        if (size > buffer.Length - MSG_HEAD_BIT_SIZE)
            throw new InvalidOperationException($"{message.GetType().Name} of {size} bytes does not fit into a frame");

        BinaryPrimitives.WriteUInt16LittleEndian(buffer, (ushort)size);
        BinaryPrimitives.WriteUInt16LittleEndian(buffer.AsSpan(MSG_LEN_BIT_SIZE), (ushort)message.MessageID);
        message.WriteTo(buffer.AsSpan(MSG_HEAD_BIT_SIZE, (int)size));
        return MSG_HEAD_BIT_SIZE + (int)size;
    }
}
