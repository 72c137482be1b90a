namespace Peers.Game.Rules;

/// <summary>One thing that a workshop makes. Times are server time in milliseconds.</summary>
public sealed record Job(int Recipe, long DoneAt);
