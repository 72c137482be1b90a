using System.Net;
using System.Net.Sockets;

namespace BrixGame.Net;

/// <summary>Sends and receives by turns on one thread of its own.</summary>
public sealed class ArqThreadDgramSocket(int port = 0) : ArqPollingDgramSocket(port)
{
    private Thread? mSocketThread;

    protected override void OnCreate() => mSocketThread = Start(Loop);

    protected override void OnDestroy() => Join(ref mSocketThread);

    protected override bool IsReadable(Socket socket) => socket.Available > 0;

    private void Loop()
    {
        DoSend();
        DoReceive();
    }
}
