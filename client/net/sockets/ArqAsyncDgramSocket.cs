using System.Net;
using System.Net.Sockets;

namespace BrixGame.Net;

/// <summary>Sends and receives asynchronously, with one send and one receive underway at any time.</summary>
public class ArqAsyncDgramSocket : ArqDgramSocket
{
    private readonly EndPointBook senders = new();
    private readonly EndPointBook receivers = new();

    /// <summary>1 while somebody empties the send queue.</summary>
    private long mSending;

    public ArqAsyncDgramSocket(int port = 0) : base(port)
    {
    }

    public ArqAsyncDgramSocket(IPEndPoint local) : base(local)
    {
    }

    // On a thread of the pool from the start: a receive that completes at once must not keep the caller.
    protected override void OnCreate() => Task.Run(StartReceive);

    protected override void OnDestroy()
    {
    }

    protected override void OnPacketQueued() => _ = StartSend();

    private async Task StartReceive()
    {
        if (PlatformSocket is not { } socket)
            return;

        var sender = new SocketAddress(socket.AddressFamily);
        while (!Closed)
        {
            try
            {
                int count = await socket.ReceiveFromAsync(mReceiveBuffer.AsMemory(), SocketFlags.None, sender).ConfigureAwait(false);
                if (count == 0)
                    continue;

                CountReceived();
                OnReceiveCompleted(senders.EndPointOf(sender), new ArraySegment<byte>(mReceiveBuffer, 0, count));
            }
            catch (Exception) when (Closed)
            {
                return;
            }
            catch (Exception e)
            {
                // One bad datagram must not leave the socket deaf, nor a broken socket keep the processor busy.
                Console.Error.WriteLine(e.Message);
                await Task.Delay(1).ConfigureAwait(false);
            }
        }
    }

    /// <summary>Empties the send queue, unless somebody does so already; a packet that is pushed meanwhile goes with the others.</summary>
    private async Task StartSend()
    {
        while (!mSendQueue.AbsoluteEmpty && LockSend())
        {
            while (Take(out OutgoingPacket packet))
            {
                try
                {
                    if (PlatformSocket is { } socket)
                        await socket.SendToAsync(packet.segment.AsMemory(), SocketFlags.None, receivers.AddressOf(packet.remote)).ConfigureAwait(false);
                }
                catch (Exception) when (Closed)
                {
                }
                catch (Exception e)
                {
                    Console.Error.WriteLine(e.Message);
                }
                DatagramPool.Return(packet.segment);
                CountSent();
            }
            UnlockSend();
        }
    }

    private bool Take(out OutgoingPacket packet)
    {
        if (mSendQueue.Empty)
            mSendQueue.Switch();

        packet = mSendQueue.Empty ? default : mSendQueue.Pop();
        return packet.remote is not null;
    }

    private bool LockSend() => Interlocked.CompareExchange(ref mSending, 1, 0) == 0;

    private void UnlockSend() => Interlocked.CompareExchange(ref mSending, 0, 1);
}
