using System.Buffers.Binary;
using System.Net;

namespace BrixGame.Net;

/// <summary>One conversation with one peer: a reliable and a redundant channel that share an id.</summary>
public sealed class ArqSession
{
    // Every datagram ends with one of these bytes; they say for which channel it is.
    public const byte s_PacketTypeArq = 75;
    public const byte s_PacketTypeRcp = 82;

    public static readonly ArraySegment<byte> s_EmptyBuffer = ArraySegment<byte>.Empty;

    private readonly ArqChannel mArq;
    private readonly RcpChannel mRcp;

    public ArqSession(ArqSessionManager manager, ArqDgramSocket socket, IPEndPoint endpoint, uint conv)
    {
        mArq = new ArqChannel(manager, socket, this, endpoint, conv);
        mRcp = new RcpChannel(manager, socket, this, endpoint, conv);
    }

    public ArqChannel Arq => mArq;
    public RcpChannel Rcp => mRcp;
    public object? Data { get; set; }

    public uint Conv => mArq.Conv;
    public ArqSessionId Id => mArq.Id;
    public IPEndPoint RemoteEndpoint => mArq.RemoteEndpoint;
    public ArqSessionManager SessionManager => mArq.SessionManager;
    public uint LastRecvTime => mArq.LastRecvTime;
    public uint LastSendTime => mArq.LastSendTime;
    public bool IsConnecting => mArq.IsConnecting;
    public bool IsEstablished => mArq.IsEstablished;
    public bool IsShutdowned => mArq.IsShutdowned;
    public bool IsClosed => mArq.IsClosed;
    public bool IsFinished => mArq.IsFinished;
    public bool IsAvailable => mArq.IsAvailable;

    public static bool IsArq(byte type) => type == s_PacketTypeArq;

    public static bool IsRcp(byte type) => type == s_PacketTypeRcp;

    /// <summary>The conversation for which a datagram is; it stands first in one kind and near the end of the other.</summary>
    public static uint DecodeConv(byte type, ArraySegment<byte> payload) => type switch
    {
        s_PacketTypeArq => BinaryPrimitives.ReadUInt32LittleEndian(payload),
        s_PacketTypeRcp => BinaryPrimitives.ReadUInt32LittleEndian(payload.AsSpan(payload.Count - RCP.TAIL_SIZE)),
        _ => 0,
    };

    public void Close() => mArq.Close();

    public void Destroy() => mArq.Destroy();

    /// <inheritdoc cref="ArqChannel.DestroyWhenFinish"/>
    public void DestroyWhenFinish() => mArq.DestroyWhenFinish();

    /// <summary>Takes in a datagram without its last byte. Called on the socket's threads.</summary>
    public void HandlePacket(byte type, ArraySegment<byte> payload)
    {
        if (IsArq(type))
            HandlePacketARQ(payload);
        else if (IsRcp(type))
            HandlePacketRCP(payload);
    }

    public void HandlePacketARQ(ArraySegment<byte> payload)
    {
        if (!IsClosed)
            mArq.HandlePacket(payload);
    }

    public void HandlePacketRCP(ArraySegment<byte> payload)
    {
        if (!IsClosed)
            mRcp.HandlePacket(payload);
    }

    public void Update(uint time)
    {
        if (IsClosed)
            return;

        mArq.Update(time);
        mRcp.Update(time);
    }

    public void LazyUpdate(uint time) => mArq.LazyUpdate(time);

    /// <inheritdoc cref="ArqChannel.SetCanPing"/>
    public void SetCanPing(bool canPing) => mArq.SetCanPing(canPing);
}
