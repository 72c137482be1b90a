namespace Tests.Playing;

/// <summary>A play cannot go on; the message names its line and says why.</summary>
internal sealed class PlayException(string message) : Exception(message);
