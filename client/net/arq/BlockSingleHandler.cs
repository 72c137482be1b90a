namespace BrixGame.Net;

/// <summary>Changes a datagram on its way; it may do so in place and return the same range.</summary>
public delegate ArraySegment<byte> BlockSingleHandler(ArraySegment<byte> datagram);
