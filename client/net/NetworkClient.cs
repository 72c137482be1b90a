using msg;
using Utils;

namespace BrixGame.Net;

/// <summary>The one connection to the game server. Received messages go to the handlers that are registered for them.</summary>
public sealed class NetworkClient : Singleton<NetworkClient>
{
    private readonly Func<uint> clock;
    private readonly ThreadSafeQueue<IMessageBase> mReceivePackage = new();
    private readonly ThreadSafeQueue<(int Id, object Message)> mReceivePackageScript = new();
    private readonly Questions questions = new();
    private ArqSessionManager mSessionManager;
    private ArqDgramSocket mDgramSocket = OpenSocket();
    private ProtoMsgSession? mGameMsgSession;
    private bool bInited;
    private bool bConnect;

    /// <summary>True while the player's own wish closes the connection; listeners of the closing are told.</summary>
    [ForScripts]
    public bool IsUserTrigger;

    public NetworkClient() : this(ArqUtils.TickSinceStartup32)
    {
    }

    internal NetworkClient(Func<uint> clock)
    {
        this.clock = clock;
        mSessionManager = new ArqSessionManager { Clock = clock };
        mSessionManager.Attach(mDgramSocket);
    }

    /// <summary>Makes the socket of a connection; recorded sessions lay a line of their own.</summary>
    internal static Func<ArqDgramSocket> OpenSocket { get; set; } = static () => new ArqAsyncDgramSocket();

    /// <summary>Whether a connection is there or being made.</summary>
    public bool Started => bInited;

    /// <summary>Writes the low 16 bits of a number, as frames have them.</summary>
    [ForScripts]
    public static void SetBufferInt(byte[] buf, int value, int offset)
    {
        buf[offset] = (byte)value;
        buf[offset + 1] = (byte)(value >> 8);
    }

    /// <summary>Connects to an address, not a host name. A client that is connected stays as it is; one that still tries starts over.</summary>
    public void ConnectGameServer(string address, int port)
    {
        if (bInited && bConnect)
            return;

        try
        {
            Events.Net.OnSessionConnect += CustomArqSession_EventConnectFinished;
            Events.Net.SetPing += SetPing;
            if (mGameMsgSession is not null || GameConfig.IsIPv6 || mDgramSocket.Closed)
                StartOver();

            bInited = true;
            mGameMsgSession = ProtoMsgSession.Create(mSessionManager, mDgramSocket, address, port);
            mGameMsgSession.Sending += (frame, length) => questions.Note(frame.AsSpan(0, length));
            mGameMsgSession.PushPackage += PushPackage;
            mGameMsgSession.PushPackageScript += PushPackage;
        }
        catch (Exception e)
        {
            bInited = false;
            D.error("cannot connect to {0}, port {1}: {2}", address, port, e.Message);
        }
    }

    public void SendGameMsg(IMessageBase message, eSessionChannelType channel) => mGameMsgSession?.Send(message, channel);

    /// <inheritdoc cref="ProtoMsgSession.SendSerializedMsg"/>
    public void SendSerializedMsg(byte[] frame, int length) => mGameMsgSession?.SendSerializedMsg(frame, length);

    /// <summary>Sends, receives and handles messages. Once a frame.</summary>
    public void Update()
    {
        if (!bInited)
            return;

        if (bConnect && mGameMsgSession!.IsClose)
        {
            Close();
            return;
        }

        mSessionManager.Update();
        while (PopPackage() is { } message)
        {
            if (message.MessageID != MsgDef.SCPing)
                MsgHandler.Call((int)message.MessageID, message);
            questions.Hear(message, SendSerializedMsg);
        }
        while (mReceivePackageScript.Dequeue(out (int Id, object Message) package))
            MsgHandler.CallScript(package.Id, package.Message);
    }

    [ForScripts]
    public void Close()
    {
        bInited = false;
        bConnect = false;
        mDgramSocket.Close();
        Events.Net.OnClose.SafeInvoke(IsUserTrigger);
    }

    /// <summary>Closes the connection because the player wants to go.</summary>
    public void Leave()
    {
        IsUserTrigger = true;
        Close();
        IsUserTrigger = false;
    }

    public void SetPing(bool canPing) => mSessionManager.SetCanPing(canPing);

    public void PushPackage(IMessageBase message) => mReceivePackage.Enqueue(message);

    public void PushPackage(int id, object message) => mReceivePackageScript.Enqueue((id, message));

    /// <summary>Takes the oldest received message, or null.</summary>
    public IMessageBase? PopPackage() => mReceivePackage.Dequeue(out IMessageBase? message) ? message : null;

    public void CustomArqSession_EventConnectFinished(eSessionChannelType channel) => bConnect = true;

    private void StartOver()
    {
        if (mGameMsgSession is not null)
        {
            mGameMsgSession.Destory();
            mSessionManager = new ArqSessionManager { Clock = clock };
        }
        mDgramSocket.Dispose();
        mDgramSocket = OpenSocket();
        mSessionManager.Attach(mDgramSocket);
    }
}
