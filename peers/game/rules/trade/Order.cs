namespace Peers.Game.Rules;

/// <summary>What a customer wants, and gives for it.</summary>
/// <param name="Id">The order's place on the board, from 1.</param>
/// <param name="OpenAt">When it can be seen: after one that was turned down the place stays empty for a while.</param>
public sealed record Order(int Id, string Customer, string Portrait, List<Goods> Wanted, int Coins, int Experience, long OpenAt);
