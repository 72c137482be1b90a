namespace Peers.Game.Rules;

/// <summary>A short message between two players, as one of them keeps it.</summary>
public sealed record Whisper(long Other, string Text, long SentAt, bool IsMine);
