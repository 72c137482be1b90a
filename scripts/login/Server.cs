using msg;
using Utils;

namespace BrixGame;

/// <summary>The scripts' way to the game server and back.</summary>
internal static class Server
{
    private static readonly byte[] frame = new byte[Net.Frame.MaxSize];

    public static void Send(IMessageBase request) =>
        Functions.Net.SendRaw.SafeInvoke((int)request.MessageID, frame, Net.Frame.Write(frame, request));

    /// <summary>Calls with every message of that kind, for the life of the game.</summary>
    public static void On<T>(Action<T> handler) where T : IMessageBase, new() =>
        MsgHandler.RegScript((int)new T().MessageID, message => handler((T)message));
}
