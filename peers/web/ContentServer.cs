using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;

namespace Peers;

/// <summary>
/// Serves over HTTP what clients download: "/content/" is a folder with the bundles of every version, "/config/" tells a
/// client where the game server is and which resource version to take. Other services add their own routes.
/// </summary>
public sealed class ContentServer : IAsyncDisposable
{
    /// <summary>A route that takes more says so itself.</summary>
    private const int LargestBody = 4096;

    private readonly string folder;
    private readonly WebApplication web;

    private ContentServer(string folder, int port)
    {
        this.folder = Path.GetFullPath(folder);
        // The usual builder reads settings from the present folder, and watches all that lies below it.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(IPAddress.Loopback, port);
            kestrel.Limits.MaxRequestBodySize = LargestBody;
        });
        web = builder.Build();
        web.MapGet("/config/{version}/Config.txt", (string version) => $"127.0.0.1\n{NewestContent(version)}");
        web.MapGet("/content/{**file}", FindFile);
    }

    /// <summary>The server's address, with a "/" behind it.</summary>
    public string Address { get; private set; } = "";

    /// <summary>Starts serving a folder, which may appear later; port 0 takes a free one.</summary>
    public static async Task<ContentServer> Start(string folder, int port = 0, Action<WebApplication>? addRoutes = null)
    {
        var server = new ContentServer(folder, port);
        addRoutes?.Invoke(server.web);
        await server.web.StartAsync();
        server.Address = server.web.Urls.First() + "/";
        return server;
    }

    public async ValueTask DisposeAsync()
    {
        // Without patience for downloads that are on their way: they may be stalled.
        await web.StopAsync(new CancellationToken(canceled: true));
        await web.DisposeAsync();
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
}
