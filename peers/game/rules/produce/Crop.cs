namespace Peers.Game.Rules;

/// <summary>What grows on a plot. Times are server time in milliseconds.</summary>
public sealed record Crop(int Sn, long RipeAt);
