namespace Peers.Game.Rules;

/// <summary>What lies in a cell of a shop.</summary>
/// <param name="Price">Coins for all of it.</param>
/// <param name="SoldAt">When a villager will have bought it, if nobody else does before.</param>
public sealed record Offer(int Cell, Goods Goods, int Price, long SoldAt);
