/*
 * Runs a real content server over a temporary folder and asks it for files through HTTP. Each test
 * gets its own folder, server and client from InitializeAsync. The server's routes pass through a
 * TroubledWeb that takes its faults from the shared plan, so a test first adds a fault and then
 * downloads.
 */
using System.Net;
using System.Text;
using Peers;
using Stage;

namespace Tests.Serving;

public sealed class ContentServerTests : IAsyncLifetime
{
    private const string Bundle = "content/113/27/ui-1234.bundle";

    private readonly string folder = Directory.CreateTempSubdirectory("content").FullName;
    private readonly FaultPlan faults = new();
    private readonly HttpClient client = new(OutsideProxy.NewHandler()) { Timeout = TimeSpan.FromSeconds(10) };
    private ContentServer server = null!;

    public async ValueTask InitializeAsync()
    {
        var version = Directory.CreateDirectory(Path.Combine(folder, "server", "113", "27")).FullName;
        File.WriteAllText(Path.Combine(version, "ui-1234.bundle"), "a bundle");
        // Lies beside the served folder and not in it, as the target for the paths that try to
        // climb out.
        File.WriteAllText(Path.Combine(folder, "login.key"), "secret");
        server = await ContentServer.Start(Path.Combine(folder, "server"), addRoutes: new TroubledWeb(faults.Next).Enter);
        client.BaseAddress = new Uri(server.Address);
    }

    public async ValueTask DisposeAsync()
    {
        client.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_client_learns_the_newest_content_of_its_own_version()
    {
        Assert.Equal("127.0.0.1\n27", await Get("config/1.1.3/Config.txt"));
        // Version 1.1.3 is the folder 113, whose newest content is 27. There is no folder 114, so
        // that version gets 0.
        Assert.Equal("127.0.0.1\n0", await Get("config/1.1.4/Config.txt"));
        Assert.Equal("a bundle", await Get(Bundle));
    }

    [Fact]
    public async Task Files_outside_the_content_are_out_of_reach()
    {
        foreach (var path in (string[])["content/..%2Flogin.key", "content/113/..%2F..%2F..%2Flogin.key", "content/%2Fetc%2Fpasswd", "content/113"])
            Assert.Equal(HttpStatusCode.NotFound, (await client.GetAsync(path, TestContext.Current.CancellationToken)).StatusCode);
    }

    [Theory]
    [InlineData(ContentFault.Empty, "")]
    [InlineData(ContentFault.Short, "a bundl")]
    [InlineData(ContentFault.Altered, "a bundld")]
    public async Task A_planned_fault_spoils_as_many_answers_as_it_should(ContentFault fault, string spoiled)
    {
        faults.Add("*.bundle", fault, times: 2);
        // The name does not fit the pattern, so this download stays whole and uses up neither of
        // the two faults.
        Assert.Equal("127.0.0.1\n27", await Get("config/1.1.3/Config.txt"));
        Assert.Equal([spoiled, spoiled, "a bundle"], [await Get(Bundle), await Get(Bundle), await Get(Bundle)]);
    }

    [Fact]
    public async Task A_missing_file_is_said_to_be_missing()
    {
        faults.Add("*", ContentFault.NotFound, times: 1);
        Assert.Equal(HttpStatusCode.NotFound, (await client.GetAsync(Bundle, TestContext.Current.CancellationToken)).StatusCode);
    }

    [Fact]
    public async Task A_stalled_download_ends_half_way()
    {
        faults.Add("*.bundle", ContentFault.Stall);
        // Returns as soon as the headers are there. Waiting for the whole body would never get
        // past the stall and would end in the client's timeout.
        using var response = await client.GetAsync(Bundle, HttpCompletionOption.ResponseHeadersRead, TestContext.Current.CancellationToken);
        var stream = await response.Content.ReadAsStreamAsync(TestContext.Current.CancellationToken);
        var half = new byte[4];
        await stream.ReadExactlyAsync(half, TestContext.Current.CancellationToken);
        Assert.Equal("a bu", Encoding.ASCII.GetString(half));

        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(0.3));
        // Cancellation is the proof that the connection hangs: had the server closed it, reading
        // would fail with the end of the stream instead.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(async () => await stream.ReadExactlyAsync(half, patience.Token));
    }

    [Fact]
    public async Task A_server_that_left_its_port_comes_back_to_it()
    {
        await server.DisposeAsync();
        var error = await Assert.ThrowsAsync<HttpRequestException>(() => Get(Bundle));
        Assert.Equal(HttpRequestError.ConnectionError, error.HttpRequestError);

        // Takes the old port again, since a client that has sent requests can no longer change its
        // base address. No faults are planned in here, as the routes are left out.
        server = await ContentServer.Start(Path.Combine(folder, "server"), client.BaseAddress!.Port);
        Assert.Equal("a bundle", await Get(Bundle));
    }

    private Task<string> Get(string path) => client.GetStringAsync(path, TestContext.Current.CancellationToken);
}
