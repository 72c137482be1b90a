namespace Peers.Game.Rules;

/// <summary>A fruit tree: how often it has been picked, and when it bears again. Times are server time in milliseconds.</summary>
public sealed record Tree(int Picked, long RipeAt);
