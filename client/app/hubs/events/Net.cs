using BrixGame.Net;
using Utils;

namespace BrixGame.Events;

/// <summary>The network session.</summary>
[ForScripts]
public static class Net
{
    public static SafeAction<eSessionChannelType> OnSessionConnect;
    [NativeOnly] public static SafeAction OnConnect;

    /// <summary>True when the client itself closed the connection.</summary>
    public static SafeAction<bool> OnClose;

    [NativeOnly] public static Action<float>? OnPingTimeUpdate;

    /// <summary>Switches the keep-alive of the game session: off while the application is paused.</summary>
    [NativeOnly] public static SafeAction<bool> SetPing;
}
