using Peers.Game;

namespace Peers.Publishing;

/// <summary>What the publisher's services know of where they run.</summary>
public sealed class GameLink
{
    /// <summary>Their own address, with a "/" behind it.</summary>
    public string WebAddress { get; set; } = "";

    /// <summary>None until it has started.</summary>
    public GameServer? Server { get; set; }
}
