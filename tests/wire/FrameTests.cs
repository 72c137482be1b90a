/*
 * Checks how messages become frames and are read back, from bare bytes up to two sessions on a
 * virtual network. A frame is a two-byte body length, a two-byte message id and then the body,
 * both numbers little-endian. Two tests call Connect, which joins a client to a server on one
 * clock, and then move that clock with network.Run, because nothing is delivered before the clock
 * moves.
 */
using BrixGame.Net;
using msg;
using Utils;

namespace Tests.Wire;

public sealed class FrameTests
{
    private readonly byte[] buffer = new byte[Frame.MaxSize];
    private readonly VirtualNetwork network = new();

    [Fact]
    public void A_ping_without_content_is_four_bytes() =>
        Assert.Equal([0, 0, 0x83, 0], buffer[..Frame.Write(buffer, new CSPing())]);

    [Fact]
    public void Frames_are_found_however_their_bytes_are_delivered()
    {
        // Written hands out a copy, so the three frames do not overwrite each other in the shared
        // buffer. They take 4, 8 and 9 bytes, so the 21 bytes are cut in 22 ways, the first and
        // the last with an empty part.
        byte[] bytes = [.. Written(new CSPing()), .. Written(new CSBuyItem { Id = 5, Num = 2 }), .. Written(new CSModHumanName { Name = "Ana" })];
        for (int cut = 0; cut <= bytes.Length; cut++)
        {
            var stream = new FrameStream();
            List<string> frames = [];
            foreach (byte[] part in (byte[][])[bytes[..cut], bytes[cut..]])
            {
                stream.Write(part);
                while (stream.TryTake(out int id, out ArraySegment<byte> body))
                    frames.Add($"{id}:{Convert.ToHexString(body)}");
            }
            Assert.Equal(["131:", "1106:08051002", "1115:0A03416E61"], frames);
        }
    }

    [Fact]
    public void A_message_that_is_incomplete_or_too_large_is_not_sent()
    {
        Assert.Contains("Type:CSLogin has uninitialized fields", Assert.Throws<NotSupportedException>(() => Frame.Write(buffer, new CSLogin())).Message);

        // A string of 65,528 characters needs one tag byte and three length bytes, so the body has
        // 65,532 bytes and the frame with its header exactly 65,536. One more character is
        // refused.
        Assert.Equal(65536, Frame.Write(buffer, new CSModHumanName { Name = new string('a', 65532 - 4) }));
        Assert.Throws<InvalidOperationException>(() => Frame.Write(buffer, new CSModHumanName { Name = new string('a', 65533 - 4) }));
        Assert.Throws<InvalidOperationException>(() => Frame.Write(buffer, new CSModHumanName { Name = new string('a', 70_000) }));
    }

    [Fact]
    public void A_frame_that_cannot_be_read_costs_only_itself()
    {
        var manager = new ArqSessionManager { Clock = () => network.Now };
        var session = new ProtoMsgSession(manager, network.Open(1), "127.0.0.1", 2);
        List<IMessageBase> received = [];
        session.PushPackage += received.Add;
        // First a CSPing whose only body byte begins a number that never ends, then id 1107 with
        // an empty body, then a good SCPing. The lengths are intact, so the reader can step over
        // the first two.
        byte[] unreadable = [1, 0, 0x83, 0, 0xFF, 0, 0, 0x53, 4, .. Written(new SCPing { TimeStamp = 3 })];

        session.ReceivePayload(eSessionChannelType.ChannelArq, unreadable, unreadable.Length);

        Assert.Equal(3, Assert.IsType<SCPing>(Assert.Single(received)).TimeStamp);
    }

    [Fact]
    public void Each_frame_leaves_as_a_message_of_its_own()
    {
        ProtoMsgSession session = Connect(out ArqSession peer);
        List<string> messages = [];
        peer.Arq.EventPacketReceived += sender => messages.Add(Convert.ToHexString(sender.Arq.Receive()));

        session.Send(new CSBuyItem { Id = 5, Num = 2 }, eSessionChannelType.ChannelArq);
        session.SendSerializedMsg(Written(new CSPing()), 0);
        network.Run(50);

        Assert.Equal(["0400520408051002", "00008300"], messages);
    }

    [Fact]
    public void A_frame_on_the_redundant_channel_may_span_many_segments()
    {
        ProtoMsgSession session = Connect(out ArqSession peer);
        List<IMessageBase> received = [];
        session.PushPackage += received.Add;

        var hint = new SCHintCustom { StrId = 7, ParamList = [new string('x', 3000)] };
        // The server side sends over 3000 bytes, which the client must join before it can push one
        // message.
        peer.Rcp.Send(Written(hint));
        network.Run(50);

        Assert.Equal(hint.ParamList, Assert.IsType<SCHintCustom>(Assert.Single(received)).ParamList);
    }

    private ProtoMsgSession Connect(out ArqSession peer)
    {
        var client = new ArqSessionManager { Clock = () => network.Now };
        var server = new ArqSessionManager(listen: true) { Clock = () => network.Now };
        VirtualNetwork.VirtualSocket clientSocket = network.Open(1), serverSocket = network.Open(2);
        client.Attach(clientSocket);
        server.Attach(serverSocket);
        ArqSession? accepted = null;
        server.EventSessionAccepted += (_, session) => accepted = session;
        network.Tick = () =>
        {
            client.Update();
            server.Update();
        };

        var session = new ProtoMsgSession(client, clientSocket, "127.0.0.1", 2);
        // The server has to accept the session within this run, because the peer is taken right
        // after it.
        network.Run(50);
        peer = accepted!;
        return session;
    }

    private byte[] Written(IMessageBase message) => buffer[..Frame.Write(buffer, message)];
}
