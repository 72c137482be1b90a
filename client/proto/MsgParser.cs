using Google.Protobuf;

namespace msg;

/// <summary>Turns a message id and a body into the message.</summary>
public static partial class MsgParser
{
    /// <summary>Reads one body, or returns null without reading when no message has this id.</summary>
    /// <exception cref="InvalidProtocolBufferException">The body is damaged.</exception>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    public static IMessageBase? Parse(int id, Stream stream)
    {
        var message = Create(id);
        message?.MergeFrom(new CodedInputStream(stream, leaveOpen: true));
        return message;
    }

    /// <inheritdoc cref="Parse(int, Stream)"/>
    public static IMessageBase? Parse(int id, CodedInputStream body)
    {
        var message = Create(id);
        message?.MergeFrom(body);
        return message;
    }

    /// <inheritdoc cref="Parse(int, Stream)"/>
    public static IMessageBase? Parse(int id, ReadOnlySpan<byte> body)
    {
        var message = Create(id);
        message?.MergeFrom(body);
        return message;
    }
}
