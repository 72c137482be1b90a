/*
 * Opens and closes 500 real client sockets against one listening socket and compares the number of
 * open sockets before and after. The count covers the whole process, so the class belongs to the
 * collection that runs without others beside it.
 */
using System.Diagnostics;
using System.Net;
using BrixGame.Net;

namespace Tests.Wire;

[Collection("measured")]
public sealed class SocketLeakTests
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    [Fact]
    public void Hundreds_of_connections_leave_no_socket_open()
    {
        using var listening = new ArqAsyncDgramSocket(new IPEndPoint(IPAddress.Loopback, 0));
        var server = new ArqSessionManager(listen: true);
        server.Attach(listening);
        // Counted after the listening socket is open, so that one is part of the baseline.
        int before = OpenSockets();

        for (int i = 0; i < 500; i++)
        {
            using var socket = new ArqAsyncDgramSocket();
            var client = new ArqSessionManager();
            client.Attach(socket);
            ArqSession session = client.CreateSession(socket, listening.LocalEndPoint!);
            session.Arq.Send([1]);
            var watch = Stopwatch.StartNew();
            while (!session.IsEstablished)
            {
                Assert.True(watch.Elapsed < patience, $"connection {i} was not established");
                client.Update();
                server.Update();
            }
            session.Close();
        }

        // Waits because the system may release a socket a little after it was disposed.
        Assert.True(SpinWait.SpinUntil(() => OpenSockets() <= before, patience), $"{OpenSockets() - before} sockets are left");
    }

    /// <summary>
    /// On Linux each open descriptor is a link, and those of sockets point to a target that begins
    /// with "socket:". Elsewhere the result is 0, and the test then checks only that the
    /// connections are established.
    /// </summary>
    private static int OpenSockets() =>
        OperatingSystem.IsLinux() ? Directory.GetFiles("/proc/self/fd").Count(file => File.ResolveLinkTarget(file, false)?.Name.StartsWith("socket:") == true) : 0;
}
