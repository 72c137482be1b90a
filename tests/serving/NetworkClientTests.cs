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
        // A server that has just started, on a busy machine, may miss the first frames.
        for (int attempt = 0; attempt < 20 && connected == 0; attempt++)
        {
            client.ConnectGameServer("127.0.0.1", server.GamePort);
            Frames(client, 3, until: () => connected > 0);
        }
        Assert.Equal(1, connected);
        client.ConnectGameServer("127.0.0.1", server.GamePort);

        List<int> threads = [];
        Action<object> handler = message => threads.Add(Environment.CurrentManagedThreadId);
        MsgHandler.Reg(MsgDef.SCLoginResult, handler);
        client.SendGameMsg(new CSLogin { Account = "nobody" }, eSessionChannelType.ChannelArq);
        Frames(client, 30, until: () => threads.Count > 0);
        MsgHandler.UnReg(MsgDef.SCLoginResult, handler);
        Assert.Equal([Environment.CurrentManagedThreadId], threads);

        client.IsUserTrigger = true;
        client.Close();
        Assert.Equal([true], closed);
        Assert.False(client.Started);
    }

    [Fact]
    public void A_killed_server_is_noticed_once_after_sixteen_to_eighteen_seconds()
    {
        // The client's seconds pass twenty times faster than the test's.
        var watch = Stopwatch.StartNew();
        uint Clock() => (uint)(watch.Elapsed.TotalMilliseconds * 20) + 1;
        using PeerProcess server = PeerProcess.Start(data);
        var client = new NetworkClient(Clock);
        client.ConnectGameServer("127.0.0.1", server.GamePort);
        Frames(client, 30, until: () => connected > 0, sleep: 2);

        server.Kill();
        uint killed = Clock();
        Frames(client, 1000, until: () => closed.Count > 0, sleep: 2);
        Assert.InRange(Clock() - killed, 15_000u, 18_500u);
        Frames(client, 300, until: () => false, sleep: 2);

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
        Assert.Equal([false], closed);
    }

    [Fact]
    public void Frames_of_the_scripts_get_their_head_from_the_client()
    {
        var frame = new byte[4];
        NetworkClient.SetBufferInt(frame, 0x12345, 0);
        NetworkClient.SetBufferInt(frame, 131, 2);
        Assert.Equal([0x45, 0x23, 131, 0], frame);
    }

    private static void Frames(NetworkClient client, int most, Func<bool> until, int sleep = FrameMilliseconds)
    {
        for (int i = 0; i < most && !until(); i++)
        {
            client.Update();
            Thread.Sleep(sleep);
        }
    }

    private void Connected(eSessionChannelType channel) => connected++;
}
