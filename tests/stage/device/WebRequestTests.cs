/*
 * Runs web requests against a small TCP server on this machine that sends prepared bytes, so
 * broken and stalled answers can be tried without a network. A test starts Serve, sends a request
 * to Address and lets Wait run until the request is done. File addresses, the choice of proxy and
 * the naming of languages are checked without the server.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Stage;
using Tests.Content;
using WebRequest = Stage.WebRequest;

namespace Tests.Stage;

[Collection("stage")]
public sealed class WebRequestTests : StageFixture
{
    /// <summary>
    /// Port 0 lets the system pick a free port, which Address can read only after Start.
    /// </summary>
    private readonly TcpListener server = new(IPAddress.Loopback, 0);

    public WebRequestTests() => server.Start();

    private string Address => $"http://127.0.0.1:{((IPEndPoint)server.LocalEndpoint).Port}/a";

    /// <summary>
    /// The third answer promises 9 bytes but sends 5 and closes, so the partial text must be
    /// dropped and not handed over as a result.
    /// </summary>
    [Theory]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nsheep", "sheep", null)]
    [InlineData("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone", "", "404 Not Found")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nsheep", "", "The response ended")]
    [InlineData("moo\r\n\r\n", "", "Received an invalid status line")]
    public void An_answer_is_whole_or_the_request_tells_why_not(string answer, string text, string? error)
    {
        _ = Serve(answer);
        var request = Wait(WebRequest.Get(Address));
        Assert.Equal(text, request.Text);
        // With no error expected this compares against an empty prefix and always passes, so the
        // next line checks that the error is really null.
        Assert.StartsWith(error ?? "", request.Error ?? "");
        Assert.Equal(error is null, request.Error is null);
    }

    [Fact]
    public void A_server_that_falls_silent_is_given_up()
    {
        // Three of ten bytes arrive and the connection stays open for 2 seconds, well past the
        // patience of 0.2. Closing at once would give the error of a cut-off answer instead.
        _ = Serve("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nshe", keepOpen: true);
        var request = Wait(WebRequest.Get(Address, patience: 0.2f));
        Assert.Equal("no answer for 0.2 seconds", request.Error);
    }

    [Fact]
    public async Task A_posted_form_reaches_the_server()
    {
        var seen = Serve("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok");
        Wait(WebRequest.Post(Address, new Dictionary<string, string> { ["name"] = "Anna & Co" }));
        Assert.StartsWith("POST /a ", await seen);
        Assert.EndsWith("name=Anna+%26+Co", await seen);
    }

    [Theory]
    [InlineData("file:///")]
    [InlineData("file://")]
    public void Files_are_read_as_they_are_named(string prefix)
    {
        // The space and the percent sign would break the path if the address were escaped or
        // unescaped on the way.
        var file = Path.Combine(Path.GetTempPath(), $"farm {Guid.NewGuid()} 100%.txt");
        File.WriteAllText(file, "hay");
        Assert.Equal("hay", Wait(WebRequest.Get(prefix + file)).Text);
        File.Delete(file);
        Assert.NotNull(Wait(WebRequest.Get(prefix + file)).Error);
    }

    [Fact]
    public void A_request_that_was_given_up_calls_nobody()
    {
        _ = Serve("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nsheep");
        var request = WebRequest.Get(Address).Then(_ => Assert.Fail("called"));
        // Disposed before Wait, so the callback must stay silent, yet the request must still
        // become done or Wait would not return.
        request.Dispose();
        Assert.Empty(Wait(request).Bytes);
        Assert.Empty(Problems);
    }

    [Theory]
    [InlineData("http://127.0.0.1:8000/login", false)]
    [InlineData("http://localhost/", false)]
    [InlineData("http://[::1]:80/", false)]
    [InlineData("https://farm.example/127.0.0.1", true)]
    public void Only_addresses_outside_this_machine_are_asked_through_the_proxy(string address, bool isAsked)
    {
        // The default proxy belongs to the whole process, so it is put back at the end.
        var (usual, proxy) = (HttpClient.DefaultProxy, new Uri("http://proxy.example:3128"));
        HttpClient.DefaultProxy = new WebProxy(proxy);
        Assert.Equal((!isAsked, isAsked ? proxy : null), (new OutsideProxy().IsBypassed(new Uri(address)), new OutsideProxy().GetProxy(new Uri(address))));
        HttpClient.DefaultProxy = usual;
    }

    [Theory]
    [InlineData("de_CH.UTF-8", "German")]
    [InlineData("zh_CN.UTF-8", "ChineseSimplified")]
    [InlineData("zh-TW", "ChineseTraditional")]
    [InlineData("C.UTF-8", "English")]
    [InlineData("tlh", "Unknown")]
    public void The_system_language_has_an_English_name(string locale, string name) => Assert.Equal(name, Device.NameLanguage(locale));

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    private static WebRequest Wait(WebRequest request)
    {
        Loading.Until(() => request.IsDone);
        return request;
    }

    /// <summary>Answers one request and gives back what it was.</summary>
    private async Task<string> Serve(string answer, bool keepOpen = false)
    {
        using var peer = await server.AcceptTcpClientAsync();
        var stream = peer.GetStream();
        var buffer = new byte[4096];
        var request = "";
        // The head and body of a POST can arrive in separate reads, so reading goes on until the
        // form field shows up. For a GET one read is enough.
        do
            request += Encoding.UTF8.GetString(buffer, 0, await stream.ReadAsync(buffer));
        while (request.StartsWith("POST") && !request.Contains("name="));
        await stream.WriteAsync(Encoding.UTF8.GetBytes(answer));
        if (keepOpen)
            await Task.Delay(2000);
        return request;
    }
}
