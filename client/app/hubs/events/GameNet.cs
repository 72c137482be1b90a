using Utils;

namespace BrixGame.Events;

/// <summary>The road to the game server.</summary>
[ForScripts]
public static class GameNet
{
    /// <summary>Asks for a connection to the game server. Arguments: host, port.</summary>
    public static SafeAction<string, int> OnConnect;
}
