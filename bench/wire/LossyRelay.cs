using System.Net;
using System.Net.Sockets;

namespace Bench.Wire;

/// <summary>Stands between a client and a server and loses some of what they send each other.</summary>
internal sealed class LossyRelay : IDisposable
{
    private readonly Socket front = Open(), back = Open();
    private readonly EndPoint server;
    private readonly int lossPercent;
    private volatile EndPoint? client;

    public LossyRelay(int serverPort, int lossPercent)
    {
        server = new IPEndPoint(IPAddress.Loopback, serverPort);
        this.lossPercent = lossPercent;
        Start(front, back, () => server, sender => client = sender, seed: 1);
        Start(back, front, () => client, _ => { }, seed: 2);
    }

    public int Port => ((IPEndPoint)front.LocalEndPoint!).Port;

    public void Dispose()
    {
        front.Dispose();
        back.Dispose();
    }

    private static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = 1 << 20 };
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private void Start(Socket from, Socket to, Func<EndPoint?> target, Action<EndPoint> hear, int seed)
    {
        var dice = new Random(seed);
        var thread = new Thread(() =>
        {
            var buffer = new byte[4096];
            EndPoint sender = new IPEndPoint(IPAddress.Loopback, 0);
            try
            {
                while (true)
                {
                    int size = from.ReceiveFrom(buffer, ref sender);
                    hear(sender);
                    if (target() is { } goal && dice.Next(100) >= lossPercent)
                        to.SendTo(buffer.AsSpan(0, size), SocketFlags.None, goal);
                }
            }
            catch (Exception e) when (e is SocketException or ObjectDisposedException)
            {
                // Closed: the measurement is over.
            }
        })
        { IsBackground = true };
        thread.Start();
    }
}
