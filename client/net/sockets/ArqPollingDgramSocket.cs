/*
 * Runs the sending and receiving of a datagram socket by polling. A subclass hands DoSend and
 * DoReceive, or one method that calls both, to Start, which repeats it with a pause of a
 * millisecond until the socket is closed; Join ends such a thread. DoSend uses only one endpoint
 * book and DoReceive only the other, so the two may run on different threads, but neither on two
 * at once.
 */
using System.Net;
using System.Net.Sockets;

namespace BrixGame.Net;

/// <summary>A socket whose own threads ask again and again whether there is something to do.</summary>
public abstract class ArqPollingDgramSocket(int port) : ArqDgramSocket(port)
{
    private readonly EndPointBook senders = new();
    private readonly EndPointBook receivers = new();

    protected override void OnPacketQueued()
    {
    }

    /// <summary>Whether a datagram can be received at once.</summary>
    protected abstract bool IsReadable(Socket socket);

    private protected void DoSend()
    {
        mSendQueue.Switch();
        while (!mSendQueue.Empty && PlatformSocket is { } socket)
        {
            OutgoingPacket packet = mSendQueue.Pop();
            socket.SendTo(packet.segment, SocketFlags.None, receivers.AddressOf(packet.remote));
            // Goes back only after SendTo has returned; earlier, another thread could refill the
            // buffer while it is being sent.
            DatagramPool.Return(packet.segment);
            CountSent();
        }
    }

    private protected void DoReceive()
    {
        while (PlatformSocket is { } socket && IsReadable(socket))
        {
            var sender = new SocketAddress(socket.AddressFamily);
            int count = socket.ReceiveFrom(mReceiveBuffer, SocketFlags.None, sender);
            // An empty datagram is neither counted nor reported; it ends this turn, and the next
            // one reads on.
            if (count < 1)
                return;

            CountReceived();
            OnReceiveCompleted(senders.EndPointOf(sender), new ArraySegment<byte>(mReceiveBuffer, 0, count));
        }
    }

    /// <summary>Starts a thread that takes turns until the socket is closed. An error closes it.</summary>
    private protected Thread Start(Action turn)
    {
        var thread = new Thread(() =>
        {
            try
            {
                while (!Closed)
                {
                    turn();
                    Thread.Sleep(1);
                }
            }
            catch (Exception) when (Closed)
            {
            }
            catch (Exception e)
            {
                Console.Error.WriteLine(e.Message);
                Close();
            }
        })
        { IsBackground = true };
        thread.Start();
        return thread;
    }

    private protected static void Join(ref Thread? thread)
    {
        // A thread that waited for its own end would hang, so on that thread only the field is
        // cleared.
        if (thread != Thread.CurrentThread)
            thread?.Join();
        thread = null;
    }
}
