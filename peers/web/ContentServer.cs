using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Microsoft.Extensions.Logging;

namespace Peers;

/// <summary>
/// Serves over HTTP what clients download: "/content/" is a folder with the bundles of every version, "/config/" tells a
/// client where the game server is and which resource version to take. Other services add their own routes.
/// </summary>
public sealed class ContentServer : IAsyncDisposable
{
    /// <summary>A route that takes more says so itself.</summary>
    private const int LargestBody = 4096;

    private static readonly TimeSpan Refusal = TimeSpan.FromSeconds(3);

    private readonly string folder;
    private readonly Action<IEndpointRouteBuilder>? addRoutes;
    private readonly Lock counting = new();
    private readonly CancellationTokenSource end = new();
    private WebApplication? web;
    private int running;

    private ContentServer(string folder, FaultPlan faults, Action<IEndpointRouteBuilder>? addRoutes)
    {
        this.folder = Path.GetFullPath(folder);
        this.addRoutes = addRoutes;
        Configuration = version => $"127.0.0.1\n{NewestContent(version)}";
        Fault = faults.Next;
    }

    /// <summary>The server's address, with a "/" behind it.</summary>
    public string Address { get; private set; } = "";

    /// <summary>What a client of a version is told: the game server and the resource version, a line each.</summary>
    public Func<string, string> Configuration { get; set; }

    /// <summary>Decides from the name behind the last "/" how a request is answered.</summary>
    public Func<string, ContentFault> Fault { get; set; }

    /// <summary>The highest number of files on their way at the same time.</summary>
    public int MostAtOnce { get; private set; }

    /// <summary>Starts serving a folder, which may appear later; port 0 takes a free one.</summary>
    public static async Task<ContentServer> Start(string folder, int port = 0, FaultPlan? faults = null, Action<IEndpointRouteBuilder>? addRoutes = null)
    {
        var server = new ContentServer(folder, faults ?? new FaultPlan(), addRoutes);
        await server.Listen(port);
        return server;
    }

    /// <summary>Leaves the port: connections are refused until <see cref="Resume"/>.</summary>
    public async Task Refuse()
    {
        if (Interlocked.Exchange(ref web, null) is not { } open)
            return;

        // Without patience for downloads that are on their way: they may be stalled.
        await open.StopAsync(new CancellationToken(canceled: true));
        await open.DisposeAsync();
    }

    /// <summary>Listens again at the same port.</summary>
    public Task Resume() => Listen(new Uri(Address).Port);

    public async ValueTask DisposeAsync()
    {
        await end.CancelAsync();
        await Refuse();
    }

    private async Task Listen(int port)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            kestrel.Limits.MaxRequestBodySize = LargestBody;
        });
        var opening = builder.Build();
        opening.Use(Send);
        opening.MapGet("/config/{version}/Config.txt", (string version) => Configuration(version));
        opening.MapGet("/content/{**file}", FindFile);
        addRoutes?.Invoke(opening);
        await opening.StartAsync();
        web = opening;
        Address = opening.Urls.First() + "/";
    }

    private IResult FindFile(string file)
    {
        var path = Path.GetFullPath(Path.Combine(folder, file));
        return path.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(path)
            ? Results.File(path)
            : Results.NotFound();
    }

    /// <summary>The number of the content that was built last for a client, or 0 without any.</summary>
    private string NewestContent(string clientVersion)
    {
        var versions = new DirectoryInfo(Path.Combine(folder, string.Concat(clientVersion.Where(char.IsAsciiDigit))));
        var newest = versions.Exists ? versions.EnumerateDirectories().MaxBy(version => version.LastWriteTimeUtc) : null;
        return newest?.Name ?? "0";
    }

    /// <summary>Lets an answer be made, and sends it whole or with the fault that is its turn.</summary>
    private async Task Send(HttpContext context, RequestDelegate answer)
    {
        var name = Path.GetFileName(context.Request.Path.Value!);
        if (!context.Request.Path.StartsWithSegments("/content"))
        {
            await Send(context, answer, context.Request.Path.StartsWithSegments(FaultPlan.Route) ? ContentFault.None : Fault(name));
            return;
        }

        lock (counting)
            MostAtOnce = Math.Max(MostAtOnce, ++running);

        try
        {
            await Send(context, answer, Fault(name));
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

    private async Task Send(HttpContext context, RequestDelegate answer, ContentFault fault)
    {
        switch (fault)
        {
            case ContentFault.None:
                await answer(context);
                return;
            case ContentFault.NotFound:
                context.Response.StatusCode = StatusCodes.Status404NotFound;
                return;
            case ContentFault.Refused:
                context.Abort();
                _ = RefuseForAWhile();
                return;
        }

        var wire = context.Response.Body;
        using var whole = new MemoryStream();
        context.Response.Body = whole;
        await answer(context);
        context.Response.Body = wire;

        var content = whole.ToArray();
        if (content.Length == 0)
            return;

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
            await wire.WriteAsync(content.AsMemory(0, length / 2), context.RequestAborted);
            await wire.FlushAsync(context.RequestAborted);
            await Task.Delay(Timeout.Infinite, context.RequestAborted);
        }

        await wire.WriteAsync(content.AsMemory(0, length), context.RequestAborted);
    }

    private async Task RefuseForAWhile()
    {
        await Refuse();
        await Task.Delay(Refusal, end.Token);
        await Resume();
    }
}
