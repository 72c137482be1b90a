namespace BrixGame.Net;

/// <summary>
/// Reuses the buffers in which datagrams wait between the socket's threads and the main thread: on one of them they are
/// filled, on the other they come back.
/// </summary>
internal static class DatagramPool
{
    private const int BufferSize = ArqDgramSocket.kMaxPacketSize;
    private const int MostKept = 4096;

    private static readonly Lock gate = new();
    private static readonly Stack<byte[]> free = new();

    /// <summary>Copies bytes into a buffer of the pool. The array may be longer than the range that holds them.</summary>
    public static ArraySegment<byte> Copy(ReadOnlySpan<byte> datagram)
    {
        byte[]? buffer = null;
        if (datagram.Length <= BufferSize)
        {
            lock (gate)
                free.TryPop(out buffer);
        }
        buffer ??= new byte[Math.Max(BufferSize, datagram.Length)];
        datagram.CopyTo(buffer);
        return new ArraySegment<byte>(buffer, 0, datagram.Length);
    }

    /// <summary>Takes back what <see cref="Copy"/> gave out.</summary>
    public static void Return(ArraySegment<byte> datagram)
    {
        if (datagram.Array is not { Length: BufferSize } buffer)
            return;

        lock (gate)
        {
            if (free.Count < MostKept)
                free.Push(buffer);
        }
    }
}
