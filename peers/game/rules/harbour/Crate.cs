namespace Peers.Game.Rules;

/// <summary>A box of the ship, to be filled with goods.</summary>
/// <param name="Id">Its place on the ship, from 1.</param>
/// <param name="Coins">What the cargo brings when the ship sails.</param>
/// <param name="Experience">What filling it teaches.</param>
public sealed record Crate(int Id, Goods Wanted, int Coins, int Experience)
{
    /// <summary>When the owner has asked others to fill it, in server time; 0 if never.</summary>
    public long AskedAt { get; init; }

    /// <summary>Who has filled it; 0 while it is empty.</summary>
    public long FilledBy { get; init; }

    public bool IsFull => FilledBy != 0;
}
