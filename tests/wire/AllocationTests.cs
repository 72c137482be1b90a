/*
 * Checks that the ARQ engine, and the session layer above it, allocate nothing on the managed heap
 * once warmed up. Two ends are wired to each other inside the process, so sending runs straight
 * into the receiver on the measuring thread, whose allocation counter AllocatedBy compares before
 * and after.
 */
using System.Net;
using BrixGame.Net;

namespace Tests.Wire;

[Collection("measured")]
public sealed class AllocationTests
{
    private const int Warmup = 2_000, Packets = 10_000;

    private readonly byte[] message = new byte[400];

    [Fact]
    public void A_clean_link_costs_the_engine_no_allocation()
    {
        // Each callback needs the other engine; the captured variables are both set before the
        // first Update uses them.
        ARQ left = null!, right = null!;
        left = new ARQ(1, (data, size) => right.Input(data, 0, size));
        right = new ARQ(1, (data, size) => left.Input(data, 0, size));
        left.NoDelay(1, 10, 2, 1);
        right.NoDelay(1, 10, 2, 1);

        Assert.Equal(0, AllocatedBy(time =>
        {
            left.Send(message, 0, message.Length);
            left.Update(time);
            right.Update(time);
            // Writes back into the array that was sent; taking out a message per frame keeps the
            // queues from growing.
            right.Recv(message);
        }));
    }

    [Fact]
    public void A_busy_session_costs_no_allocation_either()
    {
        uint now = 0;
        var self = new IPEndPoint(IPAddress.Loopback, 1);
        var socket = new DirectSocket();
        var left = new ArqSessionManager { Clock = () => now };
        var right = new ArqSessionManager { Clock = () => now };
        ArqSession a = left.CreateSession(socket, self, 9), b = right.CreateSession(socket, self, 9);
        a.Arq.EventPacketReceived += sender => sender.Arq.Receive(message.AsSpan());
        b.Arq.EventPacketReceived += sender => sender.Arq.Receive(message.AsSpan());

        Assert.Equal(0, AllocatedBy(time =>
        {
            now = time;
            a.Arq.Send(message, 0, message.Length);
            // Both managers share this socket, so the receiver has to be chosen before each
            // Update.
            socket.Target = b;
            left.Update();
            socket.Target = a;
            right.Update();
        }));
    }

    private static long AllocatedBy(Action<uint> frame)
    {
        uint time = 1000;
        // Lets buffers grow and first-call costs pass before counting starts.
        for (int i = 0; i < Warmup; i++)
            frame(time += 10);

        long before = Allocations.Begin();
        for (int i = 0; i < Packets; i++)
            frame(time += 10);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    /// <summary>Hands datagrams over within the call.</summary>
    private sealed class DirectSocket : ArqDgramSocket
    {
        public ArqSession? Target { get; set; }

        /// <summary>
        /// The last byte becomes HandlePacket's first argument, the rest the packet; slicing an
        /// ArraySegment allocates nothing.
        /// </summary>
        public override void Send(IPEndPoint remote, ArraySegment<byte> datagram) =>
            Target!.HandlePacket(datagram[^1], datagram[..^1]);

        protected override void OnCreate()
        {
        }

        protected override void OnDestroy()
        {
        }

        protected override void OnPacketQueued()
        {
        }
    }
}
