using Google.Protobuf;

namespace msg;

/// <summary>Makes messages from their bodies.</summary>
public static class Serializer
{
    /// <summary>Reads the whole stream as the body of one message.</summary>
    /// <exception cref="InvalidProtocolBufferException">The body is damaged.</exception>
    /// <exception cref="NotSupportedException">A required field is absent.</exception>
    public static T Deserialize<T>(Stream stream) where T : IMessageBase, new()
    {
        var message = new T();
        message.MergeFrom(new CodedInputStream(stream, leaveOpen: true));
        return message;
    }
}
