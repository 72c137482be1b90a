namespace BrixGame;

/// <summary>What the game is doing, from its first start-up steps to normal play and back to the login.</summary>
[ForScripts]
public enum States
{
    /// <summary>Start-up before the preload.</summary>
    INIT = 0,

    /// <summary>Tables, map, screens and texts are being loaded.</summary>
    PRELOAD = 1,
    LOGIN = 2,
    SWITCHACCOUNT = 3,
    CREATEROLE = 4,

    /// <summary>Normal play. Entering it starts the login to the game server.</summary>
    NORMAL = 5,

    /// <summary>The connection to the game server is lost.</summary>
    DISCONNECT = 6,
}
