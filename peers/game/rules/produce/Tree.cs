namespace Peers.Game.Rules;

/// <summary>A fruit tree: how often it has been picked, and when it bears again. Times are server time in milliseconds.</summary>
public sealed record Tree(int Picked, long RipeAt)
{
    public TreeCare Care { get; init; }

    public long AskedAt { get; init; }

    /// <summary>The player who has looked after it last.</summary>
    public long Helper { get; init; }

    public bool IsThanked { get; init; }
}
