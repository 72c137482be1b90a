/*
 * Checks where the game server's address and the resource version come from: a local text, the web
 * server's answer, a developer's file, and a real fetch from a listener on this machine. The
 * results land in static fields, so later tests depend on what Dispose writes back. A fetch
 * reports through NextFrameQueue, which the test has to run itself.
 */
using System.Net;
using BrixEngine;
using BrixGame;
using Stage;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class ServerConfigTests : IDisposable
{
    /// <summary>
    /// A new test object is made for each case, so a file written by one case is not found by the
    /// next.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("farm-test-").FullName;
    private readonly string usual = Folders.Data;

    public ServerConfigTests()
    {
        Folders.Data = folder;
        GameConfig.GameResURL = "https://content/";
    }

    public void Dispose()
    {
        Folders.Data = usual;
        Directory.Delete(folder, recursive: true);
        (GameConfig.InvalidConfig, GameConfig.Res_Version, GameConfig.serverIP, GameConfig.serverPort) = (false, 0, "127.0.0.1", 5000);
        (EngineDelegateCore.DynamicResource, EngineDelegateCore.DropDownloads) = (false, false);
        RemoteConfig.TimeLimit = TimeSpan.FromSeconds(10);
        BrixGame.Events.Common.NextFrameExecute.Dispose();
    }

    [Fact]
    public void The_local_file_names_the_game_server()
    {
        // Keys match in any case and lose the blanks around them. Neither "a=b" nor "many" is a
        // number, so the port stays at 6000.
        GameConfig.ParseConfig("# comment\r\n ServerIp \t= 10.0.0.1 \r\nSERVERPORT=a=b\nserverport=6000\nserverport=many\nother=1\n");
        Assert.Equal(("10.0.0.1", 6000), (GameConfig.serverIP, GameConfig.serverPort));
    }

    /// <summary>
    /// The first line is the address, the second the version, and the rest is ignored. Version 0
    /// still sets the address but drops the downloads. With only one line not even the address is
    /// taken.
    /// </summary>
    [Theory]
    [InlineData("10.0.0.12\r\n27\r\nmore", "10.0.0.12", "https://content/113/27")]
    [InlineData("10.0.0.12 \n27 \n", "10.0.0.12", "https://content/113/27")]
    [InlineData("10.0.0.1\n0", "10.0.0.1", null)]
    [InlineData("10.0.0.5", "10.0.0.1", null)]
    [InlineData("", "10.0.0.1", null)]
    public void The_servers_answer_sets_address_and_resources(string answer, string server, string? resources)
    {
        GameConfig.serverIP = "10.0.0.1";
        RemoteConfig.Apply(answer);

        Assert.Equal(server, GameConfig.serverIP);
        Assert.Equal(resources is not null, EngineDelegateCore.DynamicResource);
        Assert.Equal(answer.EndsWith("\n0"), EngineDelegateCore.DropDownloads);
        if (resources is not null)
            Assert.Equal(resources, SysConf.GAME_RES_URL);
    }

    [Theory]
    [InlineData("10.1.1.1 \r\n42", "10.1.1.1", 42)]
    [InlineData("10.1.1.1\nnewest", "10.1.1.1", 0)]
    [InlineData("10.1.1.1", "127.0.0.1", 0)] // half a file changes nothing
    [InlineData("", "127.0.0.1", 0)]
    public void A_developers_file_leads_to_the_test_configuration(string content, string server, int version)
    {
        File.WriteAllText(Path.Combine(folder, "InvalidConfig"), content);
        RemoteConfig.ApplyOverrideFile();
        // The server's answer comes after the file. Its address is ignored, and its version 7
        // counts only where the file gave none.
        RemoteConfig.Apply("10.9.9.9\n7");

        // Holds for the empty file too: that the file exists is enough.
        Assert.True(GameConfig.InvalidConfig);
        Assert.Equal(server, GameConfig.serverIP);
        Assert.Equal("https://content/113/" + (version == 0 ? 7 : version), SysConf.GAME_RES_URL);
    }

    [Fact]
    public async Task A_fetch_ends_on_the_main_thread_also_when_the_server_hangs()
    {
        using var server = new HttpListener();
        var port = FreePort();
        server.Prefixes.Add($"http://127.0.0.1:{port}/");
        server.Start();
        GameConfig.SERVER_LIST_HOST = $"http://127.0.0.1:{port}/";

        // Started but not awaited yet, as the listener must already be waiting while Fetch sends
        // the request.
        var answering = Answer(server, "10.0.0.7\n3");
        Assert.Equal("ok", await Fetch());
        Assert.Equal("/1.1.3/Config.txt", await answering);
        Assert.Equal("10.0.0.7", GameConfig.serverIP);

        // Now nobody answers, so the request hangs until the time limit of 0.1 seconds ends it.
        RemoteConfig.TimeLimit = TimeSpan.FromSeconds(0.1);
        Assert.NotEqual("ok", await Fetch());

        // Plain HTTP was accepted for this machine above, but for another address it is refused
        // with a reason that names HTTPS.
        GameConfig.SERVER_LIST_HOST = "http://10.255.255.1/";
        Assert.Contains("HTTPS", await Fetch());
    }

    private static async Task<string> Fetch()
    {
        string? outcome = null;
        RemoteConfig.GetResConfigFromWebServer(() => outcome = "ok", reason => outcome = reason);
        // Both callbacks arrive through the queue, so the loop has to run it while it waits. After
        // 500 rounds of 10 ms, about five seconds, it gives up.
        for (var i = 0; i < 500 && outcome is null; i++)
        {
            await Task.Delay(10);
            NextFrameQueue.Run();
        }

        return outcome ?? "no answer";
    }

    private static async Task<string?> Answer(HttpListener server, string text)
    {
        var request = await server.GetContextAsync();
        // Disposing the writer on return flushes the text and closes the stream, which completes
        // the answer.
        await using var output = new StreamWriter(request.Response.OutputStream);
        await output.WriteAsync(text);
        return request.Request.RawUrl;
    }

    private static int FreePort()
    {
        // Port 0 lets the system choose a free port. The probe is disposed on return, so the
        // listener can take that port.
        using var probe = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }
}
