/*
 * Gives DoSend and DoReceive a thread each, so that waiting for a datagram does not hold up
 * sending.
 */
using System.Net.Sockets;

namespace BrixGame.Net;

/// <summary>Sends on one thread and receives on another.</summary>
public sealed class ArqThreadDgramSocketEx(int port = 0) : ArqPollingDgramSocket(port)
{
    /// <summary>
    /// 1000 microseconds are 1 ms: the longest that IsReadable blocks before Start's loop can check
    /// Closed again.
    /// </summary>
    private const int PollMicroseconds = 1000;

    private Thread? mSocketSendThread;
    private Thread? mSocketRecvThread;

    protected override void OnCreate()
    {
        mSocketSendThread = Start(DoSend);
        mSocketRecvThread = Start(DoReceive);
    }

    protected override void OnDestroy()
    {
        Join(ref mSocketSendThread);
        Join(ref mSocketRecvThread);
    }

    protected override bool IsReadable(Socket socket) => socket.Poll(PollMicroseconds, SelectMode.SelectRead);
}
