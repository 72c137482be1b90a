using System.Net;

namespace BrixGame.Net;

/// <summary>
/// Translates between endpoints and the platform's own form of them, and remembers the answers, so that no datagram costs
/// an allocation. It belongs to one thread at a time.
/// </summary>
internal sealed class EndPointBook
{
    /// <summary>Strangers can make up senders without end; the book starts anew when it is full.</summary>
    private const int MostKept = 4096;

    private readonly Dictionary<SocketAddress, IPEndPoint> endPoints = [];
    private readonly Dictionary<IPEndPoint, SocketAddress> addresses = [];

    public IPEndPoint EndPointOf(SocketAddress address)
    {
        if (endPoints.TryGetValue(address, out IPEndPoint? endPoint))
            return endPoint;

        if (endPoints.Count >= MostKept)
            endPoints.Clear();

        // The given address is a buffer that the next datagram overwrites.
        endPoint = (IPEndPoint)new IPEndPoint(IPAddress.Any, 0).Create(address);
        endPoints[endPoint.Serialize()] = endPoint;
        return endPoint;
    }

    public SocketAddress AddressOf(IPEndPoint endPoint)
    {
        if (addresses.TryGetValue(endPoint, out SocketAddress? address))
            return address;

        if (addresses.Count >= MostKept)
            addresses.Clear();

        address = endPoint.Serialize();
        addresses[endPoint] = address;
        return address;
    }
}
