using System.Diagnostics.CodeAnalysis;
using System.Net;
using Utils;

namespace BrixGame.Net;

/// <summary>
/// The reliable half of a session: carries datagrams between the socket and the engine, hands out whole messages, and
/// watches over the conversation's signs of life.
/// </summary>
public sealed class ArqChannel
{
    [Flags]
    public enum Status
    {
        /// <summary>Nothing has come from the peer yet.</summary>
        CONNECTING = 1,
        ESTABLISHED = 2,
        /// <summary>To be removed once everything is sent and read.</summary>
        SHUTDOWN = 4,
        CLOSED = 8,
    }

    private readonly uint mConv;
    private readonly ArqSession mSession;
    private readonly IPEndPoint mRemoteEndpoint;
    private readonly ArqDgramSocket mSocket;
    private readonly ArqSessionManager mManager;
    private readonly ArqSessionId mId;

    private ARQ mArq;
    private SwitchQueue<ArraySegment<byte>> mSwitchQueue;
    private ArqSessionConfigure mConfigure;
    private volatile Status mStatus;
    private uint mLastRecvTime;
    private uint mLastSendTime;
    private uint mStartConnectTime;
    private bool mNeedUpdate;
    private uint mNeedUpdateTime;
    private uint messagesTaken;
    private bool _CanPing;

    public ArqChannel(ArqSessionManager manager, ArqDgramSocket socket, ArqSession session, IPEndPoint remoteEndpoint, uint conv)
    {
        mManager = manager;
        mSocket = socket;
        mSession = session;
        mRemoteEndpoint = remoteEndpoint;
        mConv = conv;
        mId = new ArqSessionId(remoteEndpoint, conv);
        Reset();
    }

    /// <summary>A whole message waits. The handler takes it with one of the receive operations, or it is dropped.</summary>
    public event SessionHandler? EventPacketReceived;

    /// <summary>The peer has answered, or has not for a while: <see cref="IsEstablished"/> tells which.</summary>
    public event SessionHandler? EventConnectFinished;

    public event SessionHandler? EventDisconnected;

    /// <summary>Nothing was sent for a while; a ping would tell the peer that we are there.</summary>
    public event SessionHandler? EventKeepAlive;

    public uint Conv => mConv;
    public ArqSessionId Id => mId;
    public IPEndPoint RemoteEndpoint => mRemoteEndpoint;
    public ArqSessionManager SessionManager => mManager;
    public uint LastRecvTime => mLastRecvTime;
    public uint LastSendTime => mLastSendTime;
    public object? Data { get; set; }

    public bool IsConnecting => mLastRecvTime == 0 || Has(Status.CONNECTING);
    public bool IsEstablished => Has(Status.ESTABLISHED);
    public bool IsShutdowned => Has(Status.SHUTDOWN);
    public bool IsClosed => Has(Status.CLOSED);

    /// <summary>Whether nothing is left to send, to read or to take in.</summary>
    public bool IsFinished => mArq.WaitSnd() == 0 && mArq.WaitRcv() == 0 && mSwitchQueue.Empty && mSwitchQueue.AbsoluteEmpty;

    /// <summary>How many segments the peer has not acknowledged yet.</summary>
    public int WaitingSegments => mArq.WaitSnd();

    public bool IsAvailable => mArq.PeekSize() > 0;

    public ArqSessionConfigure Configure
    {
        get => mConfigure;
        set
        {
            mConfigure = value;
            mArq.NoDelay(value.NoDelay, value.Interval, value.Resend, value.NC);
            mArq.WndSize(value.SndWindow, value.RcvWindow);
        }
    }

    [MemberNotNull(nameof(mArq), nameof(mSwitchQueue))]
    public void Reset()
    {
        mStatus = Status.CONNECTING;
        mLastRecvTime = 0;
        mLastSendTime = 0;
        mStartConnectTime = mManager.Now;
        mSwitchQueue = new SwitchQueue<ArraySegment<byte>>();
        mArq = new ARQ(mConv, Output);
        Configure = ArqSessionConfigure.Fast;
    }

    /// <summary>Queues a copy of a datagram for the main thread. Called on the socket's threads.</summary>
    public void HandlePacket(ArraySegment<byte> datagram)
    {
        if (!IsClosed)
            mSwitchQueue.Push(DatagramPool.Copy(datagram));
    }

    public void Update(uint time)
    {
        if (IsClosed)
            return;

        TakeIn(time);
        // Reading comes before sending: an engine that is still full would tell the peer to stop, and if the datagram that
        // takes this back were lost, nothing would flow for seconds.
        Deliver();
        Flush(time);
    }

    /// <summary>The checks that need no better precision than a second.</summary>
    public void LazyUpdate(uint time)
    {
        CheckAlive(time);
        CheckStatus(time);
    }

    /// <summary>Takes the next whole message in a new array; an empty range when there is none.</summary>
    public ArraySegment<byte> Receive()
    {
        int size = mArq.PeekSize();
        if (size < 1)
            return ArqSession.s_EmptyBuffer;

        var message = new byte[size];
        return new ArraySegment<byte>(message, 0, Receive(message));
    }

    /// <summary>Copies the next whole message out; returns its size, or less than 0 when there is none or no room for it.</summary>
    public int Receive(Span<byte> buffer)
    {
        int size = mArq.Recv(buffer);
        if (size >= 0)
            messagesTaken++;
        return size;
    }

    /// <summary>Takes the next whole message as the fragments in which it came.</summary>
    public ArqArray<ArraySegment<byte>> ReceiveZeroCopy()
    {
        var fragments = new ArqArray<ArraySegment<byte>>();
        if (mArq.Recv(fragments) >= 0)
            messagesTaken++;
        return fragments;
    }

    /// <summary>The size of the next whole message, or less than 1.</summary>
    public int PeekSize() => mArq.PeekSize();

    /// <inheritdoc cref="Send(byte[], int, int)"/>
    public int Send(byte[] message) => Send(message, 0, message.Length);

    /// <inheritdoc cref="Send(byte[], int, int)"/>
    public int Send(ArraySegment<byte> message) => Send(message.Array ?? [], message.Offset, message.Count);

    /// <summary>Queues a copy of a message; it leaves with the next update.</summary>
    /// <returns>0, or the code by which the engine refused it.</returns>
    /// <exception cref="InvalidOperationException">The session is closed.</exception>
    public int Send(byte[] message, int offset, int length)
    {
        DemandOpen();
        return Sent(mArq.Send(message, offset, length));
    }

    /// <summary>Queues several ranges, joined, as one message.</summary>
    /// <inheritdoc cref="Send(byte[], int, int)"/>
    public int Send(ArqArray<ArraySegment<byte>> message)
    {
        DemandOpen();
        return Sent(mArq.Send(message));
    }

    public void Close()
    {
        if (IsClosed)
            return;

        if (IsEstablished)
        {
            mStatus &= ~Status.ESTABLISHED;
            EventDisconnected?.Invoke(mSession);
        }
        if (IsConnecting)
        {
            mStatus &= ~Status.CONNECTING;
            EventConnectFinished?.Invoke(mSession);
        }
        mStatus |= Status.CLOSED;
        Destroy();
    }

    public void Destroy() => mManager.Destroy(mSession);

    /// <summary>Removes the session once everything is sent and read.</summary>
    public void DestroyWhenFinish()
    {
        if (IsEstablished)
            mStatus |= Status.SHUTDOWN;
    }

    /// <summary>Says whether the application runs. A pause does not count as the peer's silence.</summary>
    public void SetCanPing(bool canPing)
    {
        if (canPing && !_CanPing)
            mLastRecvTime = mManager.Now;
        _CanPing = canPing;
    }

    private bool Has(Status flag) => (mStatus & flag) != 0;

    private void DemandOpen()
    {
        if (IsClosed)
            throw new InvalidOperationException("session closed");
    }

    private int Sent(int answer)
    {
        if (answer < -1)
            D.error("a message to {0} is larger than the window and was not sent", mId);

        mNeedUpdate = true;
        mLastSendTime = mManager.LastFrameTime;
        return answer;
    }

    private void Output(byte[] datagram, int length)
    {
        if (length >= datagram.Length)
            throw new InvalidOperationException("invalid buffer");

        datagram[length] = ArqSession.s_PacketTypeArq;
        mSocket.Send(mRemoteEndpoint, new ArraySegment<byte>(datagram, 0, length + 1));
    }

    private void TakeIn(uint time)
    {
        mSwitchQueue.Switch();
        if (mSwitchQueue.Empty)
            return;

        mLastRecvTime = time;
        mStatus |= Status.ESTABLISHED;
        if (IsConnecting)
        {
            mStartConnectTime = 0;
            mStatus &= ~Status.CONNECTING;
            EventConnectFinished?.Invoke(mSession);
        }

        mNeedUpdate = true;
        while (!mSwitchQueue.Empty)
        {
            ArraySegment<byte> datagram = mSwitchQueue.Pop();
            mArq.Input(datagram.Array!, datagram.Offset, datagram.Count);
            DatagramPool.Return(datagram);
        }
    }

    private void Flush(uint time)
    {
        // An engine that rests has its next flush behind it: what is sent then leaves at once.
        if (IsClosed || !mNeedUpdate && (mArq.IsIdle || ARQ._itimediff(time, mNeedUpdateTime) < 0))
            return;

        mArq.Update(time);
        mNeedUpdateTime = mArq.Check(time);
        mNeedUpdate = false;
    }

    private void Deliver()
    {
        while (mArq.PeekSize() >= 0)
        {
            uint before = messagesTaken;
            if (mArq.PeekSize() > 0)
                EventPacketReceived?.Invoke(mSession);

            // Nobody wanted it, or it is empty: it must not hold up the messages behind it.
            if (messagesTaken == before)
                ReceiveZeroCopy();
        }
    }

    private void CheckAlive(uint time)
    {
        if (mLastRecvTime == 0)
            mLastRecvTime = time;
        if (time - mLastSendTime > mConfigure.KeepAliveTime)
            EventKeepAlive?.Invoke(mSession);
    }

    private void CheckStatus(uint time)
    {
        // Both stamps may be a little later than the time of this update, which then is no age at all.
        if (!IsConnecting && ARQ._itimediff(time, mLastRecvTime) > mConfigure.HeartbeatTimeout)
            Close();

        if (IsConnecting && ARQ._itimediff(time, mStartConnectTime) > mConfigure.ConnectTimeout)
        {
            EventConnectFinished?.Invoke(mSession);
            mStartConnectTime = time;
        }

        if (IsShutdowned && IsFinished)
        {
            mStatus &= ~Status.SHUTDOWN;
            Destroy();
        }
    }
}
