using System.Buffers.Binary;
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
    private readonly FrameStream requests = new(), answers = new();
    private readonly byte[] frame = new byte[2000];

    public GamePair(int lossPercent)
    {
        client.Attach(clientSocket);
        server.Attach(serverSocket);
        server.EventSessionAccepted += (_, accepted) => accepted.Arq.EventPacketReceived += Hear;
        relay = new LossyRelay(serverSocket.LocalEndPoint!.Port, lossPercent);
        session = client.CreateSession(clientSocket, new IPEndPoint(IPAddress.Loopback, relay.Port));
        session.Arq.EventPacketReceived += sender => Returned += Read(sender, answers);
    }

    public int Arrived { get; private set; }
    public int Returned { get; private set; }
    public bool Echo { private get; set; }

    public void Send(byte[] message) => Send(session, message);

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

    private void Send(ArqSession to, ReadOnlySpan<byte> message)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(frame, (ushort)message.Length);
        message.CopyTo(frame.AsSpan(FrameStream.HeadSize));
        to.Arq.SendStream(frame, 0, FrameStream.HeadSize + message.Length);
    }

    private void Hear(ArqSession sender) => Arrived += Read(sender, requests, answer: Echo);

    private int Read(ArqSession sender, FrameStream stream, bool answer = false)
    {
        int size = sender.Arq.PeekSize();
        sender.Arq.Receive(stream.Reserve(size));
        stream.Commit(size);

        int count = 0;
        for (; stream.TryTake(out _, out ArraySegment<byte> message); count++)
        {
            if (answer)
                Send(sender, message);
        }
        return count;
    }
}
