namespace Peers.Game.Rules;

/// <summary>What a harvest brought.</summary>
/// <param name="Extra">A material that lay beside the crop.</param>
public readonly record struct Harvest(int Amount, int Experience, int? Extra);
