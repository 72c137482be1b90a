/*
 * Sends real datagrams between sockets on one machine and checks order, counters, closing and
 * filters, and also the SwitchQueue on its own. Handlers run on other threads, so results are
 * shared through locks or volatile and interlocked access, and the tests wait for them with a time
 * limit.
 */
using System.Net;
using BrixGame.Net;

namespace Tests.Wire;

/// <summary>The sockets themselves, on the loopback address.</summary>
public sealed class UdpTests
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    public static TheoryData<string, Func<ArqDgramSocket>> Sockets => new()
    {
        { "asynchronous", () => new ArqAsyncDgramSocket() },
        { "one thread", () => new ArqThreadDgramSocket() },
        { "two threads", () => new ArqThreadDgramSocketEx() },
    };

    [Theory]
    [MemberData(nameof(Sockets))]
    public void Datagrams_leave_in_order_and_arrive_with_their_sender(string kind, Func<ArqDgramSocket> open)
    {
        Assert.NotEmpty(kind);
        using ArqDgramSocket left = open(), right = open();
        List<(IPEndPoint Sender, byte First)> received = [];
        right.EventPacketReceived += (_, sender, datagram) =>
        {
            lock (received)
                received.Add((sender, datagram[0]));
        };
        // Only the port is taken from the local end point; the address is set to loopback,
        // whatever the socket is bound to.
        var target = new IPEndPoint(IPAddress.Loopback, right.LocalEndPoint!.Port);
        var datagram = new byte[1401];

        for (byte i = 0; i < 100; i++)
        {
            // One array serves all 100 datagrams, so the order 0 to 99 comes out right only if
            // Send does not depend on it afterwards.
            datagram[0] = i;
            left.Send(target, datagram);
        }

        Assert.True(SpinWait.SpinUntil(() => right.PacketRcvdNum == 100, patience));
        // The result is ignored on purpose: the assertion below then reports the number that was
        // reached.
        SpinWait.SpinUntil(() => left.PacketSentNum == 100, patience);
        Assert.Equal(100, left.PacketSentNum);
        lock (received)
        {
            Assert.Equal(Enumerable.Range(0, 100), received.Select(datagram => (int)datagram.First));
            Assert.All(received, datagram => Assert.Equal(left.LocalEndPoint!.Port, datagram.Sender.Port));
        }
    }

    [Fact]
    public void A_socket_hears_on_after_a_handler_that_failed_and_after_a_datagram_that_is_too_long()
    {
        using var socket = new ArqAsyncDgramSocket();
        int received = 0;
        socket.EventPacketReceived += (_, _, _) =>
        {
            if (Interlocked.Increment(ref received) == 1)
                throw new InvalidOperationException("on purpose");
        };
        var self = new IPEndPoint(IPAddress.Loopback, socket.LocalEndPoint!.Port);

        socket.Send(self, new byte[1]);
        socket.Send(self, new byte[5000]);
        socket.Send(self, new byte[1]);

        // The handler must run three times, so the datagram of 5000 bytes is announced too, and
        // the exception from the first call does not end the receiving.
        Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref received) == 3, patience));
    }

    [Fact]
    public void A_closed_socket_ignores_what_it_is_given()
    {
        var socket = new ArqAsyncDgramSocket();
        var self = new IPEndPoint(IPAddress.Loopback, socket.LocalEndPoint!.Port);
        // The constructor has already created the socket, so a second Create is refused and leaves
        // it open.
        Assert.Equal("allready create", Assert.Throws<InvalidOperationException>(() => socket.Create(0)).Message);
        Assert.False(socket.Closed);

        socket.Dispose();
        socket.Dispose();
        socket.Close();
        socket.Send(self, new byte[1]);

        Assert.True(socket.Closed);
        Assert.Equal(0, socket.PacketSentNum);
    }

    [Fact]
    public void Filters_on_both_ends_leave_the_datagram_as_it_was()
    {
        using var socket = new ArqAsyncDgramSocket();
        // The same filter stands on both ends, so it has to undo itself when applied twice.
        socket.AddSendFilter(ArqDgramSocket.doXorFilter);
        socket.AddRecvFilter(ArqDgramSocket.doXorFilter);
        byte[]? received = null;
        socket.EventPacketReceived += (_, _, datagram) => Volatile.Write(ref received, [.. datagram]);
        byte[] sent = [1, 2, 3];

        // The two pieces travel as one datagram and arrive as 1, 2, 3.
        socket.Send(new IPEndPoint(IPAddress.Loopback, socket.LocalEndPoint!.Port), new ArraySegment<byte>([1]), new ArraySegment<byte>([2, 3]));

        Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref received) is not null, patience));
        Assert.Equal(sent, received);
    }

    [Fact]
    public void A_batch_is_what_was_pushed_before_the_switch()
    {
        SwitchQueue<int> queue = new();
        queue.Push(1);
        // Empty speaks of the current batch, AbsoluteEmpty also of what waits for the next Switch.
        // The 1 is pushed but not yet switched in, so only the first is true.
        Assert.True(queue.Empty);
        Assert.False(queue.AbsoluteEmpty);
        queue.Switch();
        queue.Push(2);

        Assert.Equal(1, queue.Pop());
        Assert.True(queue.Empty);
        Assert.False(queue.AbsoluteEmpty);
        queue.Switch();
        Assert.Equal(2, queue.Pop());
        Assert.True(queue.AbsoluteEmpty);
    }
}
