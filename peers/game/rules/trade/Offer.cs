namespace Peers.Game.Rules;

/// <summary>What lies in a cell of a shop.</summary>
/// <param name="Price">Coins for all of it.</param>
/// <param name="SoldAt">When a villager will have bought it, if nobody else does before.</param>
public sealed record Offer(int Cell, Goods Goods, int Price, long SoldAt)
{
    /// <summary>Other players read of it in the newspaper.</summary>
    public bool IsAdvertised { get; init; }

    /// <summary>The player who has bought it; villagers have no name.</summary>
    public string? Buyer { get; init; }

    /// <summary>Whether the owner knows that it is sold.</summary>
    public bool IsTold { get; init; }
}
