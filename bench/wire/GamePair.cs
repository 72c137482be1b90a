using System.Net;
using BrixGame.Net;

namespace Bench.Wire;

/// <summary>The game's own transport.</summary>
internal sealed class GamePair : IMessagePair
{
    private readonly ArqAsyncDgramSocket clientSocket = new(), serverSocket = new(new IPEndPoint(IPAddress.Loopback, 0));
    private readonly ArqSessionManager client = new(), server = new(listen: true);
    private readonly LossyRelay relay;
    private readonly ArqSession session;
    private readonly byte[] buffer = new byte[2000];

    public GamePair(int lossPercent)
    {
        client.Attach(clientSocket);
        server.Attach(serverSocket);
        server.EventSessionAccepted += (_, accepted) => accepted.Arq.EventPacketReceived += Hear;
        relay = new LossyRelay(serverSocket.LocalEndPoint!.Port, lossPercent);
        session = client.CreateSession(clientSocket, new IPEndPoint(IPAddress.Loopback, relay.Port));
        session.Arq.EventPacketReceived += sender =>
        {
            sender.Arq.Receive(buffer.AsSpan());
            Returned++;
        };
    }

    public int Arrived { get; private set; }
    public int Returned { get; private set; }
    public bool Echo { private get; set; }

    public void Send(byte[] message) => session.Arq.Send(message);

    public void Update()
    {
        client.Update();
        server.Update();
    }

    public void Dispose()
    {
        clientSocket.Dispose();
        serverSocket.Dispose();
        relay.Dispose();
    }

    private void Hear(ArqSession sender)
    {
        int size = sender.Arq.Receive(buffer.AsSpan());
        Arrived++;
        if (Echo)
            sender.Arq.Send(buffer, 0, size);
    }
}
