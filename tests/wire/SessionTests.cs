/*
 * Tests the life of a session between a client and a listening server: opening, idling, losing the
 * other side and leaving. The constructor attaches both managers to virtual sockets and has the
 * network update them after each step of its clock. Begin creates a client session, records its
 * events and sends the first message; Connect also runs the network until the session is
 * established. A test then changes the network, runs it for some virtual time and looks at the
 * events and counts.
 */
using System.Net;
using BrixGame.Net;

namespace Tests.Wire;

public sealed class SessionTests
{
    private readonly VirtualNetwork network = new();
    private readonly VirtualNetwork.VirtualSocket clientSocket, serverSocket;
    private readonly ArqSessionManager client, server;
    private readonly List<ArqSession> accepted = [];
    private readonly List<string> events = [];

    /// <summary>Replaces the time of the network for a client that drives itself.</summary>
    private Func<uint>? clientClock;

    public SessionTests()
    {
        (clientSocket, serverSocket) = (network.Open(1), network.Open(2));
        // The clock looks at clientClock on each reading, so a test can replace the time after the
        // manager has been built.
        client = new ArqSessionManager { Clock = () => clientClock?.Invoke() ?? network.Now };
        server = new ArqSessionManager(listen: true) { Clock = () => network.Now };
        client.Attach(clientSocket);
        server.Attach(serverSocket);
        server.EventSessionAccepted += (_, session) => accepted.Add(session);
        network.Tick = () =>
        {
            client.Update();
            server.Update();
        };
    }

    [Fact]
    public void A_first_message_opens_the_conversation_and_the_answer_establishes_it()
    {
        ArqSession session = Connect();
        // Datagrams of this engine end in the byte 75, which the tests below append to the
        // segments that they build themselves.
        Assert.Equal(75, clientSocket.Sent.Last(datagram => datagram.Length > 20)[^1]);

        ArqSession peer = Assert.Single(accepted);
        peer.Arq.Send([1, 2, 3]);
        peer.Arq.Send([4]);
        List<byte[]> received = [];
        session.Arq.EventPacketReceived += sender => received.Add([.. sender.Arq.Receive()]);
        network.Run(100);

        // Two sends stay two messages; they are not run together into one.
        Assert.Equal([[1, 2, 3], [4]], received);
        Assert.Equal(["finished, established"], events);
    }

    [Fact]
    public void A_dead_server_closes_the_session_once_after_sixteen_seconds()
    {
        ArqSession session = Connect();
        // Drops the event from connecting, so that only the disconnection can be counted.
        events.Clear();

        serverSocket.Silent = true;
        network.Run(15_900);
        Assert.False(session.IsClosed);
        // The session must still be open after 15.9 seconds and closed by 18. The 30 seconds after
        // that show that the event does not come again.
        network.Run(2_100);
        Assert.True(session.IsClosed);
        network.Run(30_000);

        Assert.Equal(["disconnected"], events);
        Assert.Equal(0, client.SessionCount);
        Assert.Throws<InvalidOperationException>(() => session.Arq.Send([1]));
    }

    [Fact]
    public void A_server_that_never_answers_is_reported_every_five_seconds_and_never_given_up()
    {
        serverSocket.Silent = true;
        // Connect would fail here, because it insists on an established session.
        ArqSession session = Begin();

        network.Run(60_000);

        Assert.False(session.IsClosed);
        // 60 seconds hold twelve intervals of five seconds; the lower bound leaves room for
        // reports that come a little late.
        Assert.InRange(events.Count, 9, 12);
        Assert.All(events, text => Assert.Equal("finished, not established", text));
    }

    [Fact]
    public void An_idle_session_asks_for_a_ping_every_eight_seconds_or_so()
    {
        ArqSession session = Connect();
        List<uint> pings = [];
        // The engine only raises the event; the ping itself is sent by the handler.
        session.Arq.EventKeepAlive += sender =>
        {
            pings.Add(network.Now);
            sender.Arq.Send([0, 0, 131, 0]);
        };

        network.Run(60_000);

        Assert.InRange(pings.Count, 6, 8);
        Assert.All(pings.Zip(pings.Skip(1), (earlier, later) => later - earlier), gap => Assert.InRange(gap, 8000u, 9500u));
        Assert.True(session.IsEstablished);
    }

    [Fact]
    public void A_pause_of_a_minute_does_not_close_the_session()
    {
        ArqSession session = Connect();
        // The server keeps running through the pause and hears nothing, so its own timeout is
        // raised to five minutes. Otherwise it could end the session, and the test would not be
        // about the client.
        accepted[0].Arq.Configure = ArqSessionConfigure.Fast with { HeartbeatTimeout = 300_000 };
        client.SetCanPing(true);
        Action both = network.Tick!;

        client.SetCanPing(false);
        network.Tick = () => server.Update();
        network.Run(60_000);
        // Pinging is allowed again before the client gets its next update. That update finds the
        // clock a minute further on, well past the sixteen seconds after which a dead server is
        // given up.
        client.SetCanPing(true);
        network.Tick = both;
        network.Run(5_000);

        Assert.True(session.IsEstablished);
        byte[] echo = [];
        accepted[0].Arq.EventPacketReceived += sender => echo = [.. sender.Arq.Receive()];
        session.Arq.Send([42]);
        network.Run(1_000);
        Assert.Equal([42], echo);
    }

    [Fact]
    public void Messages_that_nobody_takes_and_empty_ones_hold_up_nothing()
    {
        ArqSession session = Connect();
        int heard = 0;
        // The handler counts but does not call Receive, and the second message must be announced
        // all the same.
        session.Arq.EventPacketReceived += sender => heard++;
        accepted[0].Arq.Send([1]);
        accepted[0].Arq.Send([2]);
        network.Run(100);
        Assert.Equal(2, heard);

        // The server has used the numbers 0 and 1, so the client expects 2. An empty segment 2 and
        // a full segment 3 arrive in one datagram; only the full one raises the event, which takes
        // the count from 2 to 3.
        uint next = 2;
        byte[] empty = new ArqSegmentBytes(session.Conv, 81, next).ToBytes();
        byte[] full = new ArqSegmentBytes(session.Conv, 81, next + 1, Data: [1]).ToBytes();
        clientSocket.Receive(serverSocket.Self, [.. empty, .. full, 75]);
        network.Run(100);
        Assert.Equal(3, heard);
    }

    [Fact]
    public void A_message_beyond_the_window_is_refused_and_the_next_one_arrives()
    {
        ArqSession session = Connect();
        // 1372 * 128 is 175,616 bytes, and this is one byte more. Nothing of the refused message
        // may stay queued, or the 7 would be stuck behind it.
        Assert.Equal(-2, session.Arq.Send(new byte[1372 * 128 + 1]));
        session.Arq.Send([7]);
        byte[] received = [];
        accepted[0].Arq.EventPacketReceived += sender => received = [.. sender.Arq.Receive()];

        network.Run(100);

        Assert.Equal([7], received);
    }

    [Fact]
    public void A_stream_that_fills_the_window_flows_on_whatever_is_lost()
    {
        const int messages = 5_000;
        ArqSession session = Connect();
        // Loss begins only after Connect, which has just 50 ms to establish the session. From here
        // on it hits both directions, so acknowledgements are lost as well.
        network.Link.Loss = 0.2;
        int arrived = 0;
        accepted[0].Arq.EventPacketReceived += sender =>
        {
            sender.Arq.Receive();
            arrived++;
        };

        for (int i = 0; i < messages; i++)
            session.Arq.Send([1]);
        network.Run(6_000);

        Assert.Equal(messages, arrived);
    }

    [Fact]
    public void A_session_leaves_once_everything_is_sent_and_read()
    {
        ArqSession session = Connect();
        session.Arq.Send(new byte[100_000]);
        session.DestroyWhenFinish();
        // Nothing has been delivered yet, so the request to leave must wait for the 100,000 bytes.
        Assert.False(client.Finished);

        network.Run(5_000);

        Assert.True(client.Finished);
        // Leaving this way takes the session out of the manager's work without marking it closed.
        Assert.False(session.IsClosed);
    }

    [Fact]
    public void An_id_that_is_taken_is_drawn_again()
    {
        // The first session draws 5, the second draws 5 again, rejects it and takes 6. Both are
        // created before the first Update, so an id counts as taken from the moment of its
        // creation.
        var ids = new Queue<uint>([5, 5, 6]);
        var manager = new ArqSessionManager { Clock = () => network.Now, ConvSource = ids.Dequeue };
        ArqSession first = manager.CreateSession(clientSocket, serverSocket.Self);
        ArqSession second = manager.CreateSession(clientSocket, serverSocket.Self);
        manager.Update();

        Assert.Equal((5u, 6u), (first.Conv, second.Conv));
        Assert.Equal(2, manager.SessionCount);
    }

    [Theory]
    [InlineData(0u, true, 1)]
    [InlineData(1u, true, 0)]
    [InlineData(0u, false, 0)]
    public void Only_the_valid_beginning_of_a_conversation_opens_one(uint sn, bool intact, int sessions)
    {
        byte[] datagram = [.. new ArqSegmentBytes(99, 81, sn, Data: [1]).ToBytes(), 75];
        if (!intact)
            datagram[28] ^= 1;

        serverSocket.Receive(clientSocket.Self, datagram);
        // The same datagram a second time must not open a second session.
        serverSocket.Receive(clientSocket.Self, datagram);
        network.Run(20);

        Assert.Equal(sessions, accepted.Count);
        Assert.Equal(sessions, server.SessionCount);
    }

    [Fact]
    public void Datagrams_that_belong_nowhere_vanish()
    {
        ArqSession session = Connect();
        byte[] good = [.. new ArqSegmentBytes(session.Conv, 81, 0, Data: [1]).ToBytes(), 75];
        int received = 0;
        session.Arq.EventPacketReceived += _ => received++;

        byte[][] strays = [[], [75], [82], [1, 2, 3, 75], [.. new byte[9], 82], [.. good[..^1], 76]];
        foreach (byte[] stray in strays)
            clientSocket.Receive(serverSocket.Self, stray);
        // The datagram is well formed but comes from port 3, which is not the server. The same
        // bytes from the server are accepted below, so the sender alone made the difference.
        clientSocket.Receive(new IPEndPoint(IPAddress.Loopback, 3), good);
        network.Run(20);
        Assert.Equal(0, received);

        clientSocket.Receive(serverSocket.Self, good);
        network.Run(20);
        Assert.Equal(1, received);
    }

    [Fact]
    public void A_manager_that_drives_itself_ends_with_its_last_session_or_when_it_is_stopped()
    {
        ArqSession session = Connect();
        serverSocket.Silent = true;
        var now = network.Now;
        // Each reading moves the time by 100 ms. RunUntilFinish blocks and nobody runs the network
        // meanwhile, so the silent server can time out only through this clock.
        clientClock = () => now += 100;

        client.RunUntilFinish();
        Assert.Equal((true, 0), (session.IsClosed, client.SessionCount));

        var rounds = 0;
        clientClock = () =>
        {
            if (++rounds == 3)
                client.Stop();
            return now;
        };
        // No session is left, yet Run goes on until Stop is called at the third reading. The count
        // of 3 shows one reading per round and none after the stop.
        client.Run();
        Assert.Equal(3, rounds);
    }

    private ArqSession Begin()
    {
        ArqSession session = client.CreateSession(clientSocket, serverSocket.Self);
        // The handlers are added before the first message goes out, so no event can be missed.
        session.Arq.EventConnectFinished += sender => events.Add(sender.IsEstablished ? "finished, established" : "finished, not established");
        session.Arq.EventDisconnected += _ => events.Add("disconnected");
        session.Arq.Send([0, 0, 131, 0]);
        return session;
    }

    private ArqSession Connect()
    {
        ArqSession session = Begin();
        network.Run(50);
        Assert.True(session.IsEstablished);
        return session;
    }
}
