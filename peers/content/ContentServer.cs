using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;

namespace Peers;

/// <summary>
/// Serves over HTTP what clients download: "/content/" is a folder with the bundles of every version, "/config/" tells a
/// client where the game server is and which resource version to take.
/// </summary>
public sealed class ContentServer : IAsyncDisposable
{
    private readonly string folder;
    private readonly WebApplication web;
    private readonly Lock counting = new();
    private int running;

    private ContentServer(string folder, int port)
    {
        this.folder = Path.GetFullPath(folder);
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.ConfigureKestrel(kestrel => kestrel.Listen(IPAddress.Loopback, port));
        web = builder.Build();
        web.MapGet("/config/{version}/Config.txt", (string version) => Configuration(version));
        web.MapGet("/content/{**file}", (HttpContext context, string file) => Send(context, file));
    }

    /// <summary>The server's address, with a "/" behind it.</summary>
    public string Address { get; private set; } = "";

    /// <summary>What a client of a version is told: the game server and the resource version, a line each.</summary>
    public Func<string, string> Configuration { get; set; } = _ => "127.0.0.1\n0";

    /// <summary>Decides how a file is served.</summary>
    public Func<string, ContentFault> Fault { get; set; } = _ => ContentFault.None;

    /// <summary>The names of all files that were asked for, in order.</summary>
    public ConcurrentQueue<string> Asked { get; } = new();

    /// <summary>The highest number of files on their way at the same time.</summary>
    public int MostAtOnce { get; private set; }

    /// <summary>Starts serving the folder; port 0 takes a free one.</summary>
    public static async Task<ContentServer> Start(string folder, int port = 0)
    {
        var server = new ContentServer(folder, port);
        await server.web.StartAsync();
        server.Address = server.web.Urls.First() + "/";
        return server;
    }

    public ValueTask DisposeAsync() => web.DisposeAsync();

    private async Task Send(HttpContext context, string file)
    {
        Asked.Enqueue(Path.GetFileName(file));
        lock (counting)
            MostAtOnce = Math.Max(MostAtOnce, ++running);

        try
        {
            var path = Path.GetFullPath(Path.Combine(folder, file));
            var fault = Fault(Path.GetFileName(file));
            if (fault == ContentFault.NotFound || !path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) || !File.Exists(path))
            {
                context.Response.StatusCode = StatusCodes.Status404NotFound;
                return;
            }

            await Send(context, await File.ReadAllBytesAsync(path, context.RequestAborted), fault);
        }
        catch (OperationCanceledException)
        {
            // The client has gone.
        }
        finally
        {
            lock (counting)
                running--;
        }
    }

    private static async Task Send(HttpContext context, byte[] content, ContentFault fault)
    {
        if (fault == ContentFault.Altered)
            content[^1] ^= 1;

        var length = fault switch
        {
            ContentFault.Empty => 0,
            ContentFault.Short => content.Length - 1,
            _ => content.Length,
        };
        context.Response.ContentLength = length;
        if (fault == ContentFault.Stall)
        {
            await context.Response.Body.WriteAsync(content.AsMemory(0, length / 2), context.RequestAborted);
            await Task.Delay(Timeout.Infinite, context.RequestAborted);
        }

        await context.Response.Body.WriteAsync(content.AsMemory(0, length), context.RequestAborted);
    }
}
