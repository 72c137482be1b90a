/*
 * Passes UDP datagrams between a client and a server on the loopback address and drops a share of
 * them by chance. The client talks to the front socket and the server to the back one; each
 * direction has a background thread that receives on one socket and sends from the other. The
 * threads share the client's address, which the first fills in as it receives and the second uses
 * as its target. Disposing closes both sockets, which ends the threads.
 */
using System.Net;
using System.Net.Sockets;

namespace Bench.Wire;

/// <summary>Stands between a client and a server and loses some of what they send each other. It allocates nothing itself.</summary>
internal sealed class LossyRelay : IDisposable
{
    private readonly Socket front = Open(), back = Open();
    private readonly int lossPercent;

    public LossyRelay(int serverPort, int lossPercent)
    {
        this.lossPercent = lossPercent;
        SocketAddress server = new IPEndPoint(IPAddress.Loopback, serverPort).Serialize();
        SocketAddress client = new IPEndPoint(IPAddress.Loopback, 0).Serialize();
        // Whoever sends to the front is the client.
        Start(front, client, back, server, seed: 1);
        // The server only learns of the back socket from forwarded datagrams, so the client's
        // address is filled in before there is an answer to pass on. The fresh address merely
        // receives the sender, which is not used.
        Start(back, new SocketAddress(AddressFamily.InterNetwork), front, client, seed: 2);
    }

    public int Port => ((IPEndPoint)front.LocalEndPoint!).Port;

    public void Dispose()
    {
        front.Dispose();
        back.Dispose();
    }

    private static Socket Open()
    {
        // A buffer of 1,048,576 bytes lets bursts wait, so that fewer datagrams are lost other
        // than by the dice.
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveBufferSize = 1 << 20 };
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    private void Start(Socket from, SocketAddress sender, Socket to, SocketAddress target, int seed)
    {
        // A fixed seed repeats the same rolls in each run, and each thread has its own Random
        // because an instance must not be shared between threads.
        var dice = new Random(seed);
        var thread = new Thread(() =>
        {
            var buffer = new byte[4096];
            try
            {
                while (true)
                {
                    int size = from.ReceiveFrom(buffer, SocketFlags.None, sender);
                    // Rolls are 0 to 99: at 5 percent the rolls 0 to 4 are dropped, at 0 none are.
                    if (dice.Next(100) >= lossPercent)
                        to.SendTo(buffer.AsSpan(0, size), SocketFlags.None, target);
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
