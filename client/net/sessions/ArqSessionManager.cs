using System.Net;

namespace BrixGame.Net;

/// <summary>
/// The sessions of one socket: finds the session of every datagram that arrives, and ticks them all. A listening manager
/// also opens sessions for peers that begin a conversation.
/// </summary>
public sealed class ArqSessionManager(bool listen = false)
{
    private const uint kLazyUpdateTime = 1000;

    private readonly bool mListen = listen;

    /// <summary>Where datagrams are routed. The socket's threads read it: every access locks it.</summary>
    private readonly Dictionary<ArqSessionId, ArqSession> mConcurrentSessions = [];

    /// <summary>What is ticked. Only the updating thread touches it, and only between two walks.</summary>
    private readonly HashSet<ArqSession> mSessions = [];

    private readonly SwitchQueue<Action> mEventQueue = new(2048);
    private long mPostedAction;
    private uint mLastFrameTime;
    private uint mLastLazyUpdateTime;
    private volatile bool mClosed;

    /// <summary>A peer has begun a conversation; its first datagram has not been processed yet.</summary>
    public event Action<ArqSessionManager, ArqSession>? EventSessionAccepted;
    public event Action<ArqSessionManager, ArqSession>? EventSessionAdded;
    public event Action<ArqSessionManager, ArqSession>? EventSessionRemoved;

    /// <summary>Decides on the socket's threads whether a peer may begin a conversation. For a listening manager.</summary>
    public Func<ArqSessionManager, IPEndPoint, bool>? EndpointFilter { get; set; }

    public int SessionCount => mSessions.Count;

    /// <summary>The time of the last update.</summary>
    public uint LastFrameTime => mLastFrameTime;

    public bool Finished => mSessions.Count == 0 && Interlocked.Read(ref mPostedAction) == 0;

    internal Func<uint> Clock { get; init; } = ArqUtils.TickSinceStartup32;
    internal Func<uint> ConvSource { get; init; } = ArqUtils.RandomConv;

    internal uint Now => Clock();

    public void Attach(ArqDgramSocket socket) => socket.EventPacketReceived += HandleSessionPacket;

    public void Detach(ArqDgramSocket socket) => socket.EventPacketReceived -= HandleSessionPacket;

    /// <summary>Begins a conversation with a peer, under an id that no other of our conversations with it has.</summary>
    public ArqSession CreateSession(ArqDgramSocket socket, IPEndPoint endpoint)
    {
        ArqSession session;
        do
            session = new ArqSession(this, socket, endpoint, ConvSource());
        while (!AddSession(session));
        return session;
    }

    /// <summary>Begins a conversation under a given id. If the id is taken, the new session is neither routed to nor ticked.</summary>
    public ArqSession CreateSession(ArqDgramSocket socket, IPEndPoint endpoint, uint conv)
    {
        var session = new ArqSession(this, socket, endpoint, conv);
        AddSession(session);
        return session;
    }

    /// <summary>Removes a session with the next update.</summary>
    public void Destroy(ArqSession session) => Post(() => RemoveSession(session));

    /// <summary>Opens a session for a peer that has sent a first datagram.</summary>
    public ArqSession Accept(ArqDgramSocket socket, IPEndPoint endpoint, uint conv, ArraySegment<byte> payload)
    {
        var session = new ArqSession(this, socket, endpoint, conv);
        session.HandlePacketARQ(payload);
        AddSession(session);
        EventSessionAccepted?.Invoke(this, session);
        return session;
    }

    /// <summary>Runs an action at the start of the next update. May be called from any thread.</summary>
    public void Post(Action action)
    {
        Interlocked.Increment(ref mPostedAction);
        mEventQueue.Push(action);
    }

    public void Update() => Update(Now);

    public void Update(uint time)
    {
        mLastFrameTime = time;
        bool lazy = time - mLastLazyUpdateTime > kLazyUpdateTime;
        if (lazy)
            mLastLazyUpdateTime = time;

        ProcessEventQueue();
        foreach (ArqSession session in mSessions)
        {
            if (lazy)
                session.LazyUpdate(time);
            session.Update(time);
        }
    }

    /// <inheritdoc cref="ArqChannel.SetCanPing"/>
    public void SetCanPing(bool canPing)
    {
        foreach (ArqSession session in mSessions)
            session.SetCanPing(canPing);
    }

    /// <summary>Updates until <see cref="Stop"/>, on the calling thread.</summary>
    public void Run()
    {
        mClosed = false;
        while (!mClosed)
        {
            Update();
            Thread.Sleep(1);
        }
    }

    public void Stop() => mClosed = true;

    /// <summary>Updates until no session is left.</summary>
    public void RunUntilFinish()
    {
        mClosed = false;
        while (!mClosed && !Finished)
        {
            Update();
            Thread.Sleep(0);
        }
    }

    /// <summary>Brings a datagram to its session; one that belongs nowhere is dropped. Runs on the socket's threads.</summary>
    private void HandleSessionPacket(ArqDgramSocket socket, IPEndPoint endpoint, ArraySegment<byte> datagram)
    {
        if (datagram.Count == 0)
            return;

        byte type = ArqUtils.LastOfSegment(datagram);
        ArraySegment<byte> payload = datagram[..^1];
        int least = ArqSession.IsArq(type) ? sizeof(uint) : ArqSession.IsRcp(type) ? RCP.TAIL_SIZE : int.MaxValue;
        if (payload.Count < least)
            return;

        uint conv = ArqSession.DecodeConv(type, payload);
        if (GetSession(endpoint, conv) is { } session)
            session.HandlePacket(type, payload);
        else if (mListen && ArqSession.IsArq(type) && MayBegin(endpoint, payload))
            PostUnknown(socket, endpoint, conv, ArqUtils.CloneSegment(payload));
    }

    /// <summary>Whether a datagram from a stranger is the first one of a conversation.</summary>
    private bool MayBegin(IPEndPoint endpoint, ArraySegment<byte> payload)
    {
        if (payload.Count < ARQ.IARQ_OVERHEAD || EndpointFilter?.Invoke(this, endpoint) == false)
            return false;
        if (!ARQ.check(payload.Array!, payload.Offset, payload.Count))
            return false;

        var first = new ARQ.Segment(0);
        first.decode(payload.Array!, payload.Offset);
        return first.sn == 0;
    }

    // Apart, since its closure would otherwise be made for every datagram.
    private void PostUnknown(ArqDgramSocket socket, IPEndPoint endpoint, uint conv, ArraySegment<byte> payload) =>
        Post(() => HandleUnknownSessionPacket(socket, endpoint, conv, payload));

    private void HandleUnknownSessionPacket(ArqDgramSocket socket, IPEndPoint endpoint, uint conv, ArraySegment<byte> payload)
    {
        // The first datagram may have come twice before this update.
        if (GetSession(endpoint, conv) is { } session)
            session.HandlePacketARQ(payload);
        else if (mListen)
            Accept(socket, endpoint, conv, payload);
    }

    private ArqSession? GetSession(IPEndPoint endpoint, uint conv)
    {
        lock (mConcurrentSessions)
            return mConcurrentSessions.GetValueOrDefault(new ArqSessionId(endpoint, conv));
    }

    private bool AddSession(ArqSession session)
    {
        lock (mConcurrentSessions)
        {
            if (!mConcurrentSessions.TryAdd(session.Id, session))
                return false;

            Post(() =>
            {
                mSessions.Add(session);
                EventSessionAdded?.Invoke(this, session);
            });
            return true;
        }
    }

    private bool RemoveSession(ArqSession session)
    {
        lock (mConcurrentSessions)
        {
            if (!mConcurrentSessions.Remove(session.Id))
                return false;

            Post(() =>
            {
                mSessions.Remove(session);
                EventSessionRemoved?.Invoke(this, session);
            });
            return true;
        }
    }

    private void ProcessEventQueue()
    {
        mEventQueue.Switch();
        while (!mEventQueue.Empty)
        {
            try
            {
                mEventQueue.Pop()();
            }
            finally
            {
                Interlocked.Decrement(ref mPostedAction);
            }
        }
    }
}
