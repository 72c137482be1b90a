namespace Peers.Game.Rules;

/// <summary>So many of one item.</summary>
public readonly record struct Goods(int Item, int Amount);
