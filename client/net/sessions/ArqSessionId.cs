using System.Net;

namespace BrixGame.Net;

/// <summary>What tells one session from another: the conversation's id together with the peer's address.</summary>
public readonly struct ArqSessionId(IPEndPoint endpoint, uint conv) : IEquatable<ArqSessionId>
{
    public readonly uint Conv = conv;
    public readonly IPEndPoint RemoteEndpoint = endpoint;

    public bool Equals(ArqSessionId other) => Conv == other.Conv && RemoteEndpoint.Equals(other.RemoteEndpoint);

    public override bool Equals(object? obj) => obj is ArqSessionId other && Equals(other);

    public override int GetHashCode() => (int)Conv;

    public override string ToString() => $"{RemoteEndpoint}#{Conv}";

    public static bool operator ==(ArqSessionId left, ArqSessionId right) => left.Equals(right);

    public static bool operator !=(ArqSessionId left, ArqSessionId right) => !left.Equals(right);
}
