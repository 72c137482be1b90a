/*
 * Sends messages from a client session through a lossy relay to a server session, and counts those
 * that arrive and those that return. Send only adds a message to waiting; Update sends all that
 * has gathered and then updates both ends. With Echo on, Hear puts the messages back into waiting
 * and sends them to the client.
 */
using System.Buffers.Binary;
using System.Net;
using BrixGame.Net;

namespace Bench.Wire;

/// <summary>The game's own transport. What is sent in one round travels together, as the game server does it.</summary>
internal sealed class GamePair : IMessagePair
{
    private const int LargestPiece = 32 * 1024;

    /// <summary>
    /// Port 0 lets the system choose a free port, which is read back for the relay.
    /// </summary>
    private readonly ArqAsyncDgramSocket clientSocket = new(), serverSocket = new(new IPEndPoint(IPAddress.Loopback, 0));
    private readonly ArqSessionManager client = new(), server = new(listen: true);
    private readonly LossyRelay relay;
    private readonly ArqSession session;
    private readonly FrameStream requests = new(), answers = new();
    /// <summary>
    /// Shared by requests and answers, so it must be emptied by SendAll before the other side
    /// writes to it.
    /// </summary>
    private readonly MemoryStream waiting = new();

    public GamePair(int lossPercent)
    {
        client.Attach(clientSocket);
        server.Attach(serverSocket);
        server.EventSessionAccepted += (_, accepted) => accepted.Arq.EventPacketReceived += Hear;
        relay = new LossyRelay(serverSocket.LocalEndPoint!.Port, lossPercent);
        // The client is given the relay's port, not the server's, so that its packets can be lost
        // on the way.
        session = client.CreateSession(clientSocket, new IPEndPoint(IPAddress.Loopback, relay.Port));
        session.Arq.EventPacketReceived += sender => Returned += Read(sender, answers);
    }

    public int Arrived { get; private set; }
    public int Returned { get; private set; }
    public bool Echo { private get; set; }

    public void Send(byte[] message) => Write(message);

    public void Update()
    {
        SendAll(session);
        client.Update();
        server.Update();
    }

    public void Dispose()
    {
        clientSocket.Dispose();
        serverSocket.Dispose();
        relay.Dispose();
    }

    private void Write(ReadOnlySpan<byte> message)
    {
        Span<byte> head = stackalloc byte[Frame.MSG_HEAD_BIT_SIZE];
        // The length takes two bytes, so a message may have at most 65,535.
        BinaryPrimitives.WriteUInt16LittleEndian(head, (ushort)message.Length);
        waiting.Write(head);
        waiting.Write(message);
    }

    private void SendAll(ArqSession to)
    {
        // Cuts without regard to where messages end: 70,000 bytes go as 32,768, 32,768 and 4,464.
        for (int sent = 0; sent < waiting.Length; sent += LargestPiece)
            to.Arq.Send(waiting.GetBuffer(), sent, Math.Min(LargestPiece, (int)waiting.Length - sent));
        // Also takes the position back to 0, so the next message is written at the front of the
        // same buffer.
        waiting.SetLength(0);
    }

    private void Hear(ArqSession sender)
    {
        Arrived += Read(sender, requests, answer: Echo);
        SendAll(sender);
    }

    private int Read(ArqSession sender, FrameStream stream, bool answer = false)
    {
        int size = sender.Arq.PeekSize();
        sender.Arq.Receive(stream.Reserve(size));
        stream.Commit(size);

        int count = 0;
        // One packet may hold several messages or only part of one; an unfinished rest stays in
        // the stream until more bytes come.
        for (; stream.TryTake(out _, out ArraySegment<byte> message); count++)
        {
            if (answer)
                Write(message);
        }
        return count;
    }
}
