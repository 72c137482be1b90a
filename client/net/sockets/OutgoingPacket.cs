using System.Net;

namespace BrixGame.Net;

/// <summary>A datagram that waits to be sent. Its bytes belong to the socket.</summary>
public readonly record struct OutgoingPacket(IPEndPoint remote, ArraySegment<byte> segment);
