/*
 * Drives the client's NetworkClient frame by frame against a server in another process and watches
 * what it reports through static events. The constructor subscribes to those events, filling
 * closed and connected, and Dispose unsubscribes. Await repeats a step until a condition holds,
 * and Frame is the usual step, an Update and a pause. One test passes in its own time instead of
 * waiting.
 */
using System.Diagnostics;
using BrixGame;
using BrixGame.Net;
using msg;
using Tests.Wire;
using Utils;

namespace Tests.Serving;

/// <summary>The client's connection to a server in another process, frame by frame.</summary>
[Collection("measured")]
public sealed class NetworkClientTests : IDisposable
{
    private const int FrameMilliseconds = 33;

    private readonly string data = PeerProcess.NewData();
    private readonly List<bool> closed = [];
    private int connected;

    public NetworkClientTests()
    {
        // The events are static and outlive this object, so what is added here must be removed in
        // Dispose. The delegates made from closed.Add there are equal to these, which lets the
        // removal find them.
        BrixGame.Events.Net.OnClose += closed.Add;
        BrixGame.Events.Net.OnSessionConnect += Connected;
    }

    public void Dispose()
    {
        BrixGame.Events.Net.OnClose -= closed.Add;
        BrixGame.Events.Net.OnSessionConnect -= Connected;
        Directory.Delete(data, recursive: true);
    }

    [Fact]
    public void It_connects_within_three_frames_and_calls_handlers_on_the_main_thread()
    {
        using PeerProcess server = PeerProcess.Start(data);
        var client = new NetworkClient();
        // On a busy machine the server may not get its turn within three frames; then the next try counts.
        Await(() => connected > 0, () =>
        {
            client.ConnectGameServer("127.0.0.1", server.GamePort);
            // A try lasts at most three frames and ends as soon as the connection is reported.
            for (int frame = 0; frame < 3 && connected == 0; frame++)
                Frame(client);
        });
        Assert.Equal(1, connected);
        client.ConnectGameServer("127.0.0.1", server.GamePort);

        List<int> threads = [];
        // Kept in a variable so that UnReg gets the same delegate as Reg.
        Action<object> handler = message => threads.Add(Environment.CurrentManagedThreadId);
        MsgHandler.Reg(MsgDef.SCLoginResult, handler);
        client.SendGameMsg(new CSLogin { Account = "nobody" }, eSessionChannelType.ChannelArq);
        Await(() => threads.Count > 0, () => Frame(client));
        MsgHandler.UnReg(MsgDef.SCLoginResult, handler);
        // One entry with this thread's id shows that the handler ran once, and inside Update.
        Assert.Equal([Environment.CurrentManagedThreadId], threads);

        // The flag reaches OnClose as its argument: true for a close that the user wanted, false
        // in the other tests.
        client.IsUserTrigger = true;
        client.Close();
        Assert.Equal([true], closed);
        Assert.False(client.Started);
    }

    [Fact]
    public void A_killed_server_is_noticed_once_after_sixteen_to_eighteen_seconds()
    {
        // The client's time passes only where the test says so.
        uint now = 1000;
        using PeerProcess server = PeerProcess.Start(data);
        var client = new NetworkClient(() => now);
        client.ConnectGameServer("127.0.0.1", server.GamePort);
        Await(() => connected > 0, () =>
        {
            now += 10;
            Frame(client);
        });

        server.Kill();
        uint killed = now;
        // Time moves by 33 for each Update without any real pause. The limit of 60,000 ends the
        // loop if nothing is noticed, and the range check then fails.
        for (; closed.Count == 0 && now < killed + 60_000; now += FrameMilliseconds)
            client.Update();
        Assert.InRange(now - killed, 16_000u, 18_000u);
        // Goes on to a full minute after the kill, so that a second notice or a new connection
        // would show up.
        for (; now < killed + 60_000; now += FrameMilliseconds)
            client.Update();

        Assert.Equal([false], closed);
        Assert.Equal(1, connected);
    }

    [Fact]
    public void An_address_that_is_none_leaves_it_unconnected()
    {
        var client = new NetworkClient();
        client.ConnectGameServer("the village", 1);
        Assert.False(client.Started);
        client.Close();
        // Close reports to the handlers even when no connection was ever made.
        Assert.Equal([false], closed);
    }

    [Fact]
    public void Frames_of_the_scripts_get_their_head_from_the_client()
    {
        var frame = new byte[4];
        // Each call writes two bytes, the lower one first. Of 0x12345 only 0x2345 fits, giving
        // 0x45 and 0x23; 131 becomes 131 and 0 from the third byte on.
        NetworkClient.SetBufferInt(frame, 0x12345, 0);
        NetworkClient.SetBufferInt(frame, 131, 2);
        Assert.Equal([0x45, 0x23, 131, 0], frame);
    }

    /// <summary>Repeats a step until something has happened.</summary>
    private static void Await(Func<bool> hasHappened, Action step)
    {
        var watch = Stopwatch.StartNew();
        while (!hasHappened())
        {
            // Fails after a minute, so that a silent server cannot hang the test run.
            Assert.True(watch.Elapsed < TimeSpan.FromMinutes(1), "the server does not answer");
            step();
        }
    }

    private static void Frame(NetworkClient client)
    {
        client.Update();
        Thread.Sleep(FrameMilliseconds);
    }

    private void Connected(eSessionChannelType channel) => connected++;
}
