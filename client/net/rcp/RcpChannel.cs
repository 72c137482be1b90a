using System.Diagnostics.CodeAnalysis;
using System.Net;

namespace BrixGame.Net;

/// <summary>The redundant half of a session: an ordered stream of bytes, without message boundaries.</summary>
public sealed class RcpChannel
{
    private readonly uint mConv;
    private readonly IPEndPoint mRemoteEndpoint;
    private readonly ArqSession mSession;
    private readonly ArqDgramSocket mSocket;
    private readonly ArqSessionManager mManager;
    private RCP mRcp;

    public RcpChannel(ArqSessionManager manager, ArqDgramSocket socket, ArqSession session, IPEndPoint remoteEndpoint, uint conv)
    {
        mManager = manager;
        mSocket = socket;
        mSession = session;
        mRemoteEndpoint = remoteEndpoint;
        mConv = conv;
        Reset();
    }

    /// <summary>Segments wait. The handler takes them with <see cref="Receive"/>.</summary>
    public event SessionHandler? EventPacketReceived;

    public uint Conv => mConv;
    public IPEndPoint RemoteEndpoint => mRemoteEndpoint;
    public ArqSessionManager SessionManager => mManager;
    public RCP Rcp => mRcp;
    public object? Data { get; set; }

    [MemberNotNull(nameof(mRcp))]
    public void Reset() => mRcp = new RCP(mConv) { OutputAction = Output, EventPacketReceived = Deliver };

    /// <summary>Queues a copy of a datagram for the main thread. Called on the socket's threads.</summary>
    public void HandlePacket(ArraySegment<byte> payload)
    {
        if (!mSession.IsClosed)
            mRcp.SafeInput(payload);
    }

    public void Update(uint time) => mRcp.Update(time);

    /// <inheritdoc cref="RCP.Receive"/>
    public List<RCP.Segment>? Receive() => mRcp.Receive();

    /// <inheritdoc cref="Send(ArraySegment{byte})"/>
    public void Send(byte[] data) => Send(new ArraySegment<byte>(data));

    /// <inheritdoc cref="Send(ArraySegment{byte})"/>
    public void Send(byte[] data, int offset, int length) => Send(new ArraySegment<byte>(data, offset, length));

    /// <summary>Queues a copy of the bytes; they leave with the next update.</summary>
    /// <exception cref="InvalidOperationException">The session is closed.</exception>
    public void Send(ArraySegment<byte> data)
    {
        if (mSession.IsClosed)
            throw new InvalidOperationException("session closed");

        mRcp.SendBig(data);
    }

    /// <inheritdoc cref="Send(ArraySegment{byte})"/>
    public void Send(List<RCP.Segment> segments)
    {
        foreach (RCP.Segment segment in segments)
            Send(segment.data);
    }

    private void Output(RCP engine, ArraySegment<byte> packet)
    {
        byte[] buffer = packet.Array!;
        int end = packet.Offset + packet.Count;
        if (end >= buffer.Length)
            throw new InvalidOperationException("invalid buffer");

        buffer[end] = ArqSession.s_PacketTypeRcp;
        mSocket.Send(mRemoteEndpoint, new ArraySegment<byte>(buffer, packet.Offset, packet.Count + 1));
    }

    private void Deliver(RCP engine)
    {
        if (EventPacketReceived is { } received)
            received(mSession);
        else
            engine.Receive();
    }
}
