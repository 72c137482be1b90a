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
    private readonly Process process;

    private PeerProcess(Process process, int gamePort)
    {
        this.process = process;
        GamePort = gamePort;
    }

    public int GamePort { get; }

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
        return data;
    }

    /// <summary>A token as the login service of these servers would issue it.</summary>
    public static string TokenFor(string account, string data) => LoginTokens.WithKeyIn(Path.Combine(data, "login.key")).Issue(account);

    public static PeerProcess Start(string data, double speed = 1, bool developers = false)
    {
        int port = FreePort();
        string program = Path.Combine(AppContext.BaseDirectory, "Peers.dll");
        string[] arguments =
        [
            program, "--game-port", port.ToString(CultureInfo.InvariantCulture), "--content-port", "0", "--data", data,
            "--tables", Path.Combine(data, "ConfData.bytes"), "--speed", speed.ToString(CultureInfo.InvariantCulture), .. developers ? (string[])["--developers", "allowed"] : [],
        ];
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
        return new PeerProcess(process, port);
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
