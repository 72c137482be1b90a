using System.Diagnostics;
using System.Net;
using BrixGame.Net;
using msg;

namespace Tests.Serving;

/// <summary>A player without a window: speaks with the server through the client's transport, and remembers what it heard.</summary>
internal sealed class Farmer : IDisposable
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    private readonly byte[] frame = new byte[Frame.MaxSize];
    private readonly FrameStream stream = new();
    private readonly ArqDgramSocket socket;
    private readonly ArqSessionManager manager = new();
    private readonly List<IMessageBase> heard = [];
    private readonly Queue<byte[]> hints = [];

    public Farmer(int port, ArqDgramSocket? socket = null)
    {
        this.socket = socket ?? new ArqAsyncDgramSocket();
        manager.Attach(this.socket);
        Session = manager.CreateSession(this.socket, new IPEndPoint(IPAddress.Loopback, port));
        Session.Arq.EventPacketReceived += Receive;
        Session.Arq.EventKeepAlive += _ => Tell(new CSPing());
        Session.Rcp.EventPacketReceived += sender =>
        {
            foreach (RCP.Segment segment in sender.Rcp.Receive()!)
                hints.Enqueue(segment.data);
        };
        Tell(new CSPing());
    }

    public ArqSession Session { get; }

    /// <summary>The player's own record and farm, as the last look at it showed them.</summary>
    public SCInitData Farm { get; private set; } = new();

    public long HumanId { get; private set; }

    public ArqDgramSocket Socket => socket;

    /// <summary>What lets time pass while an answer is awaited.</summary>
    public Action Idle { get; init; } = static () => Thread.Sleep(1);

    public void Tell(IMessageBase message) => Session.Arq.Send(frame, 0, Frame.Write(frame, message));

    public void Update() => manager.Update();

    /// <summary>Asks something; the answer may come later.</summary>
    public void Start(IMessageBase request)
    {
        heard.Clear();
        Tell(request);
    }

    /// <summary>Whether a message of this kind has come since the last question.</summary>
    public bool Has<T>() where T : IMessageBase => heard.OfType<T>().Any();

    /// <inheritdoc cref="Has{T}"/>
    public bool Has(Type kind) => heard.Exists(kind.IsInstanceOfType);

    public T Last<T>() where T : IMessageBase => heard.OfType<T>().Last();

    /// <summary>Asks something and waits for the answer.</summary>
    public T Ask<T>(IMessageBase request) where T : IMessageBase
    {
        Start(request);
        return Await<T>();
    }

    public T Await<T>() where T : IMessageBase
    {
        Await(Has<T>, typeof(T).Name);
        return Last<T>();
    }

    /// <summary>The next frame that comes on the redundant channel.</summary>
    public byte[] AwaitHint()
    {
        Await(() => hints.Count > 0, "hint");
        return hints.Dequeue();
    }

    public void LogIn(string account, string token)
    {
        HumanId = Ask<SCHumanLoginFinished>(new CSLogin { Account = account, Token = token }).HumanId;
        Look();
    }

    public void Look() => Farm = Ask<SCInitData>(new CSInitData());

    public void Dispose() => socket.Dispose();

    public void Await(Func<bool> hasCome, string what)
    {
        var watch = Stopwatch.StartNew();
        while (!hasCome())
        {
            if (watch.Elapsed > patience)
                throw new TimeoutException($"no {what} has come; heard: {string.Join(", ", heard.Select(message => message.GetType().Name))}");

            Update();
            Idle();
        }
    }

    private void Receive(ArqSession sender)
    {
        int size = sender.Arq.PeekSize();
        sender.Arq.Receive(stream.Reserve(size));
        stream.Commit(size);
        while (stream.TryTake(out int id, out ArraySegment<byte> body))
            heard.Add(MsgParser.Parse(id, body.AsSpan())!);
    }
}
