using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Runtime.InteropServices;
using Peers.Game;
using Tests.Tables;

namespace Tests.Serving;

/// <summary>The servers in a process of their own, with a folder for their data that can outlive them.</summary>
internal sealed partial class PeerProcess : IDisposable
{
    private const int EndSignal = 15;

    private readonly string data;
    private readonly string[] options;
    private Process process;

    private PeerProcess(string data, params string[] options)
    {
        (this.data, this.options) = (data, options);
        process = Run(gamePort: 0, webPort: 0);
    }

    /// <summary>The lines in which the servers have complained.</summary>
    public ConcurrentQueue<string> Complaints { get; } = new();

    /// <summary>Whether the servers have started.</summary>
    public bool IsReady { get; private set; }

    public int GamePort { get; private set; }

    /// <summary>The address of the configuration, content and login servers.</summary>
    public Uri Web { get; private set; } = null!;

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

    public static PeerProcess Start(string data, double speed = 1, bool developers = false, string? accounts = null) =>
        new(data,
        [
            "--tables", Path.Combine(data, "ConfData.bytes"),
            "--map", Path.Combine(data, "Map.txt"),
            "--speed", speed.ToString(CultureInfo.InvariantCulture),
            .. developers ? (string[])["--developers", "allowed"] : [],
            .. accounts is null ? [] : (string[])["--accounts", accounts],
        ]);

    /// <summary>Starts the ended servers again, at their old ports.</summary>
    public void StartAgain()
    {
        process.Dispose();
        process = Run(GamePort, Web.Port);
    }

    /// <summary>Ends it as the system does when it must: without any chance to clean up.</summary>
    public void Kill()
    {
        process.Kill();
        process.WaitForExit();
    }

    /// <summary>Waits until it has ended by itself; returns its exit code.</summary>
    public int AwaitEnd()
    {
        Assert.True(process.WaitForExit(60_000), "the servers do not end");
        process.WaitForExit();
        return process.ExitCode;
    }

    /// <summary>Asks it to end; returns its exit code.</summary>
    public int Terminate()
    {
        if (process.HasExited)
            return process.ExitCode;
        Assert.Equal(0, Send(process.Id, EndSignal));
        Assert.True(process.WaitForExit(10_000), "the servers do not end");
        return process.ExitCode;
    }

    public void Dispose()
    {
        if (!process.HasExited)
            Kill();
        process.Dispose();
    }

    private Process Run(int gamePort, int webPort)
    {
        // Their input ends with this process, however that goes, and they end with their input.
        string[] arguments =
        [
            Path.Combine(AppContext.BaseDirectory, "Peers.dll"), "--game-port", gamePort.ToString(CultureInfo.InvariantCulture), "--content-port", webPort.ToString(CultureInfo.InvariantCulture),
            "--data", data, "--ends-with", "input", .. options,
        ];
        var start = new ProcessStartInfo("dotnet", arguments) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true };
        Process started = Process.Start(start)!;
        started.ErrorDataReceived += (_, line) =>
        {
            if (line.Data is not { Length: > 0 } text)
                return;
            Complaints.Enqueue(text);
            Console.Error.WriteLine($"peers: {text}");
        };
        started.BeginErrorReadLine();
        while (started.StandardOutput.ReadLine() is { } line && !(IsReady = line == "ready"))
        {
            if (line.StartsWith("game ", StringComparison.Ordinal))
                GamePort = int.Parse(line[5..], CultureInfo.InvariantCulture);
            if (line.StartsWith("web ", StringComparison.Ordinal))
                Web = new Uri(line[4..]);
        }
        return started;
    }

    [LibraryImport("libc", EntryPoint = "kill")]
    private static partial int Send(int process, int signal);
}
