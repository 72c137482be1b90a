using System.Net;

namespace Stage;

/// <summary>The proxy that the player's system names, for addresses outside this machine: no proxy finds the servers on it.</summary>
public sealed class OutsideProxy : IWebProxy
{
    public ICredentials? Credentials { get => HttpClient.DefaultProxy.Credentials; set => HttpClient.DefaultProxy.Credentials = value; }

    /// <summary>What a client of the web needs to go through it.</summary>
    public static SocketsHttpHandler NewHandler() => new() { Proxy = new OutsideProxy(), ConnectTimeout = TimeSpan.FromSeconds(15) };

    public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}
