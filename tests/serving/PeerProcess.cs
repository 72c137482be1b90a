using System.Diagnostics;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Peers.Game;
using Tests.Tables;

namespace Tests.Serving;

/// <summary>The servers in a process of their own, with a folder for their data that can outlive them.</summary>
internal sealed class PeerProcess : IDisposable
{
    private readonly string[] arguments;
    private Process process;

    private PeerProcess(string[] arguments, int gamePort, int webPort)
    {
        this.arguments = arguments;
        process = Run(arguments);
        GamePort = gamePort;
        Web = new Uri($"http://127.0.0.1:{webPort}/");
    }

    public int GamePort { get; }

    /// <summary>The address of the configuration, content and login servers; only those of a whole game listen there.</summary>
    public Uri Web { get; }

    public long WorkingSet
    {
        get
        {
            process.Refresh();
            return process.WorkingSet64;
        }
    }

    public static string NewData()
    {
        string data = Directory.CreateTempSubdirectory("farm-peers-").FullName;
        File.WriteAllBytes(Path.Combine(data, "ConfData.bytes"), GameData.Compiled.Database);
        File.WriteAllText(Path.Combine(data, "Map.txt"), GameData.Map);
        return data;
    }

    /// <summary>A token as the login service of these servers would issue it.</summary>
    public static string TokenFor(string account, string data) => LoginTokens.WithKeyIn(Path.Combine(data, "login.key")).Issue(account);

    /// <summary>Starts the servers for a whole game: they serve the built content, and tests may make trouble.</summary>
    public static PeerProcess StartGame(string data, string content) => Start(data, ["--content", content, "--faults", "allowed"], FreePort());

    public static PeerProcess Start(string data, double speed = 1, bool developers = false) =>
        Start(data, ["--tables", Path.Combine(data, "ConfData.bytes"), "--map", Path.Combine(data, "Map.txt"), "--speed", speed.ToString(CultureInfo.InvariantCulture), .. developers ? (string[])["--developers", "allowed"] : []], 0);

    private static PeerProcess Start(string data, string[] options, int webPort)
    {
        int port = FreePort();
        string program = Path.Combine(AppContext.BaseDirectory, "Peers.dll");
        string[] arguments =
        [
            program, "--game-port", port.ToString(CultureInfo.InvariantCulture), "--content-port", webPort.ToString(CultureInfo.InvariantCulture), "--data", data, .. options,
        ];
        return new PeerProcess(arguments, port, webPort);
    }

    private static Process Run(string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", arguments) { RedirectStandardOutput = true, RedirectStandardError = true };
        Process process = Process.Start(start)!;
        process.ErrorDataReceived += (_, line) =>
        {
            if (line.Data is { Length: > 0 } text)
                Console.Error.WriteLine($"peers: {text}");
        };
        process.BeginErrorReadLine();
        while (process.StandardOutput.ReadLine() is var line && line != "ready")
            Assert.NotNull(line);
        return process;
    }

    /// <summary>Starts the ended servers again, at their old ports.</summary>
    public void StartAgain()
    {
        process.Dispose();
        process = Run(arguments);
    }

    /// <summary>Ends it as the system does when it must: without any chance to clean up.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Asks it to end; returns its exit code.</summary>
    public int Terminate()
    {
        using Process kill = Process.Start("kill", ["-TERM", process.Id.ToString(CultureInfo.InvariantCulture)]);
        Assert.True(process.WaitForExit(10_000), "the servers do not end");
        return process.ExitCode;
    }

    public void Dispose()
    {
        if (!process.HasExited)
            Kill();
        process.Dispose();
    }

    private static int FreePort()
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }
}
