/*
 * Runs a LiteNetLib client and server in one process, with a LossyRelay between them that every
 * datagram passes in both directions. The constructor returns only once the client is connected.
 * After that Send gives messages to the client's peer, and the event handlers count what arrives
 * and what returns. Those handlers run while Update polls, so neither counter moves unless the
 * caller keeps calling it.
 */
using LiteNetLib;

namespace Bench.Wire;

/// <summary>The reliable ordered channel of a widely used library, updating as often as ours.</summary>
internal sealed class LiteNetPair : IMessagePair
{
    private const int UpdateMilliseconds = 10, PatienceMilliseconds = 60_000;

    private readonly EventBasedNetListener clientEvents = new(), serverEvents = new();
    private readonly NetManager client, server;
    private readonly LossyRelay relay;
    private readonly NetPeer peer;

    public LiteNetPair(int lossPercent)
    {
        client = new NetManager(clientEvents) { UpdateTime = UpdateMilliseconds, DisconnectTimeout = PatienceMilliseconds, AutoRecycle = true };
        server = new NetManager(serverEvents) { UpdateTime = UpdateMilliseconds, DisconnectTimeout = PatienceMilliseconds, AutoRecycle = true };
        serverEvents.ConnectionRequestEvent += request => request.Accept();
        // Runs inside server.PollEvents. The echo is sent from the reader's own bytes before the
        // handler returns, because AutoRecycle takes the reader back afterwards.
        serverEvents.NetworkReceiveEvent += (from, reader, channel, method) =>
        {
            Arrived++;
            if (Echo)
                from.Send(reader.GetRemainingBytesSpan(), DeliveryMethod.ReliableOrdered);
        };
        clientEvents.NetworkReceiveEvent += (from, reader, channel, method) => Returned++;

        server.Start(0);
        client.Start(0);
        // Port 0 lets the system choose, so the server must be started before its LocalPort can be
        // given to the relay. The client then dials the relay's port, not the server's; otherwise
        // nothing would be lost.
        relay = new LossyRelay(server.LocalPort, lossPercent);
        peer = client.Connect("127.0.0.1", relay.Port, "");
        // The request is accepted in a handler, which needs polling, so this loop could not end
        // without Update.
        while (peer.ConnectionState != ConnectionState.Connected)
        {
            Update();
            Thread.Sleep(1);
        }
    }

    public int Arrived { get; private set; }
    public int Returned { get; private set; }
    public bool Echo { private get; set; }

    public void Send(byte[] message) => peer.Send(message, DeliveryMethod.ReliableOrdered);

    public void Update()
    {
        client.PollEvents();
        server.PollEvents();
    }

    public void Dispose()
    {
        client.Stop();
        server.Stop();
        relay.Dispose();
    }
}
