namespace Peers.Game.Rules;

/// <summary>The village's thanks for many deliveries.</summary>
/// <param name="Item">A material, one piece of it.</param>
public readonly record struct Bonus(int Coins, int Experience, int Item);
