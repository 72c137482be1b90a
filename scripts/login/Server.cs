using msg;
using Utils;

namespace BrixGame;

/// <summary>The scripts' way to the game server and back.</summary>
internal static class Server
{
    private static readonly byte[] frame = new byte[Net.Frame.MaxSize];
    private static readonly List<(object Listener, int Id, Action<object> Handler)> listening = [];

    /// <summary>Sends a request, unless it is one of the <see cref="Errands"/> and on its way already.</summary>
    public static void Send(IMessageBase request)
    {
        var (id, size) = ((int)request.MessageID, Net.Frame.Write(frame, request));
        if (Errands.Begin(id, frame.AsSpan(0, size)))
            Functions.Net.SendRaw.SafeInvoke(id, frame, size);
    }

    /// <summary>Calls with every message of that kind, for the life of the game.</summary>
    public static void On<T>(Action<T> handler) where T : IMessageBase, new() =>
        MsgHandler.RegScript((int)new T().MessageID, message => handler((T)message));

    /// <summary>Calls with every message of that kind until <see cref="Off"/>: for screens and whatever else ends before the game does.</summary>
    public static void On<T>(object listener, Action<T> handler) where T : IMessageBase, new()
    {
        Action<object> hear = message => handler((T)message);
        var id = (int)new T().MessageID;
        listening.Add((listener, id, hear));
        MsgHandler.RegScript(id, hear);
    }

    /// <summary>Takes back all handlers of a listener.</summary>
    public static void Off(object listener)
    {
        foreach (var (_, id, handler) in listening.FindAll(entry => entry.Listener == listener))
            MsgHandler.UnRegScript(id, handler);
        listening.RemoveAll(entry => entry.Listener == listener);
    }
}
