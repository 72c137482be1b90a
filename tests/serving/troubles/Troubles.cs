namespace Tests.Serving;

/// <summary>What can go wrong on the way between a player and the game server.</summary>
internal sealed class Troubles
{
    /// <summary>How many of a hundred datagrams are lost, each way.</summary>
    public int LossPercent { get; set; }

    /// <summary>How many of a hundred datagrams arrive twice.</summary>
    public int DoublePercent { get; set; }

    /// <summary>How many milliseconds a datagram takes longer, at most.</summary>
    public int DelayMilliseconds { get; set; }

    /// <summary>The server neither hears nor speaks.</summary>
    public bool Silent { get; set; }

    public bool OnTheWay => Silent || LossPercent > 0 || DoublePercent > 0 || DelayMilliseconds > 0;
}
