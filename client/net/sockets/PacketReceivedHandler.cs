using System.Net;

namespace BrixGame.Net;

/// <summary>Hears of a received datagram, on the thread that received it. The bytes are valid only during the call.</summary>
public delegate void PacketReceivedHandler(ArqDgramSocket socket, IPEndPoint remote, ArraySegment<byte> datagram);
