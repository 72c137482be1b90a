using msg;
using Utils;

namespace BrixGame.Net;

/// <summary>
/// Carries messages over one session: each as a frame on one of its channels. What arrives is handed on twice, as a
/// message of the client and, where scripts listen, as one of theirs.
/// </summary>
public sealed class ProtoMsgSession
{
    private readonly ArqSessionManager mSessionManager;
    private readonly ArqDgramSocket mSocket;
    private readonly ArqSession mGameSession;
    private readonly byte[] mSendBuffer = new byte[Frame.MaxSize];
    private FrameStream mArqRecvStream = new();
    private FrameStream mRcpRecvStream = new();

    /// <summary>Begins a conversation with a server. The first ping opens it; the server's first answer establishes it.</summary>
    /// <exception cref="FormatException">The address is no IPv4 or IPv6 address.</exception>
    public ProtoMsgSession(ArqSessionManager manager, ArqDgramSocket socket, string address, int port)
    {
        mSessionManager = manager;
        mSocket = socket;
        mGameSession = manager.CreateSession(socket, ArqUtils.GetEndPoint(address, port));
        Send(new CSPing(), eSessionChannelType.ChannelArq);

        ArqChannel arq = mGameSession.Arq;
        arq.Configure = ArqSessionConfigure.Fast;
        arq.EventPacketReceived += ArqSession_EventPacketReceived;
        arq.EventKeepAlive += ArqSession_EventKeepAlive;
        arq.EventConnectFinished += ArqSession_EventConnectFinished;
        arq.EventDisconnected += ArqSession_EventDisconnected;
        mGameSession.Rcp.EventPacketReceived += RcpSession_EventPacketReceived;
    }

    /// <summary>A frame of that many bytes is being sent; on a closed session it goes nowhere.</summary>
    public event Action<byte[], int>? Sending;

    /// <summary>A message has arrived.</summary>
    public event Action<IMessageBase>? PushPackage;

    /// <summary>A message has arrived for which scripts have handlers: its id, and what their parser made of it.</summary>
    public event Action<int, object>? PushPackageScript;

    public bool IsClose => mGameSession.IsClosed;

    public static ProtoMsgSession Create(ArqSessionManager manager, ArqDgramSocket socket, string address, int port) =>
        new(manager, socket, address, port);

    /// <summary>Sends a message; on a closed session it is dropped.</summary>
    /// <returns>The size of its frame.</returns>
    /// <inheritdoc cref="Frame.Write"/>
    public int Send(IMessageBase message, eSessionChannelType channel)
    {
        int size = Frame.Write(mSendBuffer, message);
        Send(channel, mSendBuffer, size);
        return size;
    }

    /// <summary>Sends a frame that somebody else has built. Length 0 means the whole array.</summary>
    public void SendSerializedMsg(byte[] frame, int length)
    {
        if (length == 0)
            length = frame.Length;
        if (length > Frame.MaxSize)
            throw new ArgumentException($"a frame of {length} bytes is too large", nameof(frame));

        Send(eSessionChannelType.ChannelArq, frame, length);
    }

    public void Destory()
    {
        mGameSession.Destroy();
        mArqRecvStream = new FrameStream();
        mRcpRecvStream = new FrameStream();
    }

    /// <summary>Adds bytes that came on a channel, and hands on every message that is whole now.</summary>
    public void ReceivePayload(eSessionChannelType channel, byte[] bytes, int count)
    {
        FrameStream stream = channel == eSessionChannelType.ChannelRcp ? mRcpRecvStream : mArqRecvStream;
        stream.Write(bytes.AsSpan(0, count));
        TakeFrames(stream);
    }

    private void Send(eSessionChannelType channel, byte[] frame, int length)
    {
        Sending?.Invoke(frame, length);
        if (mGameSession.IsClosed)
            return;

        if (channel == eSessionChannelType.ChannelRcp)
            mGameSession.Rcp.Send(frame, 0, length);
        else
            mGameSession.Arq.Send(frame, 0, length);
    }

    private void ArqSession_EventPacketReceived(ArqSession sender)
    {
        int size = sender.Arq.PeekSize();
        sender.Arq.Receive(mArqRecvStream.Reserve(size));
        mArqRecvStream.Commit(size);
        TakeFrames(mArqRecvStream);
    }

    private void RcpSession_EventPacketReceived(ArqSession sender)
    {
        foreach (RCP.Segment segment in sender.Rcp.Receive() ?? [])
            ReceivePayload(eSessionChannelType.ChannelRcp, segment.data, segment.data.Length);
    }

    /// <summary>Tells the server that we are there, and how long our frames take.</summary>
    private void ArqSession_EventKeepAlive(ArqSession sender) =>
        Send(new CSPing { Time = (int)(Stage.Time.UnscaledDelta * 1000) }, eSessionChannelType.ChannelArq);

    private void ArqSession_EventConnectFinished(ArqSession sender)
    {
        if (sender.IsEstablished)
            Events.Net.OnSessionConnect.SafeInvoke(eSessionChannelType.ChannelArq);
    }

    private void ArqSession_EventDisconnected(ArqSession sender)
    {
    }

    private void TakeFrames(FrameStream stream)
    {
        while (stream.TryTake(out int id, out ArraySegment<byte> body))
        {
            // A body that cannot be read costs its own message only: the next frame is known to begin behind it.
            try
            {
                if (MsgParser.Parse(id, body.AsSpan()) is { } message)
                    PushPackage?.Invoke(message);
            }
            catch (Exception e)
            {
                D.error("message {0} of {1} bytes cannot be read: {2}", id, body.Count, e.Message);
            }

            try
            {
                if (MsgHandler.ParseScriptMesage(id, body.Array!, body.Offset, body.Count) is { } message)
                    PushPackageScript?.Invoke(id, message);
            }
            catch (Exception e)
            {
                D.error("the scripts cannot read message {0} of {1} bytes: {2}", id, body.Count, e.Message);
            }
        }
    }
}
