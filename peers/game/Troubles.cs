namespace Peers.Game;

/// <summary>What can go wrong on the way to the server and in it, on demand: for trying out how the game bears it.</summary>
public sealed class Troubles
{
    /// <summary>How many of a hundred datagrams are lost, each way.</summary>
    public int LossPercent { get; set; }

    /// <summary>How many of a hundred datagrams arrive twice.</summary>
    public int DoublePercent { get; set; }

    /// <summary>How many milliseconds a datagram takes longer, at most.</summary>
    public int DelayMilliseconds { get; set; }

    /// <summary>The server neither hears nor speaks.</summary>
    public bool Silent { get; set; }

    internal bool OnTheWay => Silent || LossPercent > 0 || DoublePercent > 0 || DelayMilliseconds > 0;

    /// <summary>The number of the text with which every login is refused; 0 refuses none.</summary>
    public int RefuseLogin { get; set; }

    /// <summary>A refused player can only leave the game.</summary>
    public bool RefusedMustQuit { get; set; }
}
