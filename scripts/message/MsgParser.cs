using Google.Protobuf;

namespace BrixGame.Message;

/// <summary>Reads the messages that scripts have asked for.</summary>
public static class MsgParser
{
    public static object? Parse(int id, CodedInputStream body) => msg.MsgParser.Parse(id, body);
}
