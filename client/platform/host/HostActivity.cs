using Stage;

namespace BrixGame;

/// <summary>The present host, and the way back from it.</summary>
public static class HostActivity
{
    public const string Listener = "PlatformListener";

    /// <summary>Null where the game runs without a host.</summary>
    public static IHostActivity? Current { get; set; }

    /// <summary>Brings a host's text to the game. May be called from any thread; it arrives on the main one, in the order of the calls.</summary>
    public static void SendMessage(string method, string text) => Tasks.Post(() =>
    {
        var listeners = SceneObject.Find(Listener)?.GetAll<IHostListener>() ?? [];
        listeners.Find(listener => listener.Method == method)?.Receive(text);
    });
}
