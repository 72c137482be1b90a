using System.Net;
using System.Net.Sockets;
using System.Text;

namespace BrixGame.ScriptHost;

/// <summary>Tells whoever connects from this machine what is registered for the scripts and how often each was used, and hangs up.</summary>
public sealed class ScriptDebugService : IDisposable
{
    private readonly TcpListener listener;

    internal ScriptDebugService(int port, IEnumerable<Registration> registrations)
    {
        listener = new TcpListener(IPAddress.Loopback, port);
        listener.Start();
        new Thread(() => Serve(registrations)) { IsBackground = true, Name = "script debug service" }.Start();
    }

    public IPEndPoint Address => (IPEndPoint)listener.LocalEndpoint;

    public void Dispose() => listener.Dispose();

    private void Serve(IEnumerable<Registration> registrations)
    {
        while (Accept() is { } caller)
        {
            using (caller)
            {
                var report = string.Concat(registrations.Select(static registration => $"{registration}: {registration.Uses}\n"));
                // One who has hung up first misses it.
                caller.Send(Encoding.UTF8.GetBytes(report), SocketFlags.None, out _);
            }
        }
    }

    /// <summary>The next caller; none once the service has ended.</summary>
    private Socket? Accept()
    {
        try
        {
            return listener.AcceptSocket();
        }
        catch (Exception e) when (e is SocketException or InvalidOperationException)
        {
            return null;
        }
    }
}
