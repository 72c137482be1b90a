using System.Net;
using System.Net.Sockets;

namespace BrixGame.Net;

/// <summary>
/// The one UDP socket through which all sessions send and receive. Outgoing datagrams are queued; how and on which thread
/// they leave, and others arrive, is up to the derived classes.
/// </summary>
public abstract class ArqDgramSocket : IDisposable
{
    /// <summary>No datagram of a session is longer than 1401 bytes.</summary>
    public const int kMaxPacketSize = 2000;

    private const int PlatformBufferSize = 0x40000;
    private const byte XorKey = 0x5A;
    private const byte PackMark = 0x20;

    private static long mTotalPacketSentNum;
    private static long mTotalPacketRcvdNum;

    private long mPacketSentNum;
    private long mPacketRcvdNum;
    private volatile Socket? mSocket;
    private volatile bool mSocketClosed;
    private bool disposedValue;

    private protected readonly SwitchQueue<OutgoingPacket> mSendQueue = new();
    private protected readonly byte[] mReceiveBuffer = new byte[kMaxPacketSize];
    private readonly ArqArray<BlockSingleHandler> mSendSingleFilters = new();
    private readonly ArqArray<BlockSingleHandler> mRecvSingleFilters = new();

    /// <summary>A socket that is not opened: the derived class has another way to bring datagrams to their peers.</summary>
    protected ArqDgramSocket()
    {
    }

    /// <summary>Opens a socket on every address of the machine. Port 0 picks a free one.</summary>
    protected ArqDgramSocket(int port) => Create(port);

    /// <summary>Opens a socket on one address only.</summary>
    protected ArqDgramSocket(IPEndPoint local) => Create(local);

    /// <summary>Raised for every received datagram, on the thread that received it.</summary>
    public event PacketReceivedHandler? EventPacketReceived;

    public static long TotalPacketSentNum => Interlocked.Read(ref mTotalPacketSentNum);
    public static long TotalPacketRcvdNum => Interlocked.Read(ref mTotalPacketRcvdNum);

    public long PacketSentNum => Interlocked.Read(ref mPacketSentNum);
    public long PacketRcvdNum => Interlocked.Read(ref mPacketRcvdNum);
    public bool Binded => mSocket is not null;
    public bool Closed => mSocket is null || mSocketClosed;

    /// <summary>Where the socket can be reached, or null when it is closed.</summary>
    public IPEndPoint? LocalEndPoint => mSocket?.LocalEndPoint as IPEndPoint;

    private protected Socket? PlatformSocket => mSocketClosed ? null : mSocket;

    public void Create(int port) => Create(new IPEndPoint(GameConfig.IsIPv6 ? IPAddress.IPv6Any : IPAddress.Any, port));

    public void Create(IPEndPoint local)
    {
        if (mSocket is not null)
            throw new InvalidOperationException("allready create");

        mSocketClosed = false;
        try
        {
            var socket = new Socket(local.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            mSocket = socket;
            socket.Bind(local);
            socket.SendBufferSize = PlatformBufferSize;
            socket.ReceiveBufferSize = PlatformBufferSize;
            OnCreate();
        }
        catch
        {
            Close();
            throw;
        }
    }

    /// <summary>Queues a datagram. The bytes are copied; on a closed socket nothing happens.</summary>
    public virtual void Send(IPEndPoint remote, ArraySegment<byte> datagram)
    {
        if (Closed)
            return;

        ArraySegment<byte> own = DatagramPool.Copy(datagram);
        mSendQueue.Push(new OutgoingPacket(remote, DoSendFilters(own)));
        OnPacketQueued();
    }

    public void Send(string ip, int port, ArraySegment<byte> datagram) => Send(ArqUtils.GetEndPoint(ip, port), datagram);

    /// <summary>Queues one datagram that consists of two ranges.</summary>
    public void Send(IPEndPoint remote, ArraySegment<byte> prefix, ArraySegment<byte> datagram) =>
        Send(remote, ArqUtils.CloneSegment(prefix, datagram));

    public void Close()
    {
        if (mSocket is not { } socket || mSocketClosed)
            return;

        mSocketClosed = true;
        OnDestroy();
        socket.Close();
        mSocket = null;
    }

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    public void AddSendFilter(BlockSingleHandler filter) => mSendSingleFilters.Add(filter);

    public void AddRecvFilter(BlockSingleHandler filter) => mRecvSingleFilters.Add(filter);

    /// <summary>A filter for both ends: makes a datagram unreadable at first sight, and readable again.</summary>
    public static ArraySegment<byte> doXorFilter(ArraySegment<byte> datagram)
    {
        foreach (ref byte b in datagram.AsSpan())
            b ^= XorKey;
        return datagram;
    }

    /// <summary>Takes off what <see cref="DoPackFilter"/> puts in front.</summary>
    public static ArraySegment<byte> UnPackFilter(ArraySegment<byte> datagram) => datagram[1..];

    public static List<ArraySegment<byte>> DoPackFilter(List<ArraySegment<byte>> ranges)
    {
        ranges.Insert(0, new byte[] { PackMark });
        return ranges;
    }

    protected virtual void Dispose(bool disposing)
    {
        if (disposedValue)
            return;

        disposedValue = true;
        Close();
    }

    /// <summary>The platform's socket is open.</summary>
    protected abstract void OnCreate();

    /// <summary>The platform's socket is about to be closed.</summary>
    protected abstract void OnDestroy();

    /// <summary>A datagram waits to be sent.</summary>
    protected abstract void OnPacketQueued();

    protected virtual void OnReceiveCompleted(IPEndPoint remote, ArraySegment<byte> datagram) =>
        EventPacketReceived?.Invoke(this, remote, DoRecvFilters(datagram));

    protected ArraySegment<byte> DoSendFilters(ArraySegment<byte> datagram) => Run(mSendSingleFilters, datagram);

    protected ArraySegment<byte> DoRecvFilters(ArraySegment<byte> datagram) => Run(mRecvSingleFilters, datagram);

    private protected void CountSent()
    {
        Interlocked.Increment(ref mPacketSentNum);
        Interlocked.Increment(ref mTotalPacketSentNum);
    }

    private protected void CountReceived()
    {
        Interlocked.Increment(ref mPacketRcvdNum);
        Interlocked.Increment(ref mTotalPacketRcvdNum);
    }

    // Indexed: filters run on several threads, and a list has one enumerator only.
    private static ArraySegment<byte> Run(ArqArray<BlockSingleHandler> filters, ArraySegment<byte> datagram)
    {
        for (int i = 0; i < filters.Length; i++)
            datagram = filters[i](datagram);
        return datagram;
    }
}
