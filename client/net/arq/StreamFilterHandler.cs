namespace BrixGame.Net;

/// <summary>Changes a datagram that consists of several ranges.</summary>
public delegate List<ArraySegment<byte>> StreamFilterHandler(List<ArraySegment<byte>> ranges);
