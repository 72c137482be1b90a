using System.Diagnostics;
using System.Security.Cryptography;
using BrixGame;
using Stage;
using Tests.Serving;

namespace Tests.Playing;

/// <summary>The game as a play has it: in its window, frame by frame.</summary>
internal sealed class PlaySession : IDisposable
{
    private readonly SdlWindow window = new(GameConfig.Game_Name);
    private readonly string? ownData;
    private PeerProcess? peers;

    /// <param name="data">Where player and peers keep their data; null for an empty place of its own.</param>
    /// <param name="isTestScene">The play opens a test scene at once: the game itself is not needed.</param>
    public PlaySession(string? data, bool isTestScene)
    {
        data ??= ownData = Directory.CreateTempSubdirectory("farm-play-").FullName;
        try
        {
            Folders.Data = Path.Combine(data, "player");
            Loop = isTestScene ? StartEmpty() : StartGame(data);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public GameLoop Loop { get; private set; }

    /// <summary>None in a test scene.</summary>
    public Publisher? Publisher { get; private set; }

    public void Frame() => Loop.Frame();

    public void SetSpeed(float factor)
    {
        if (Time.Clock is SteadyClock steady)
            steady.Speed = factor;
        if (Time.Clock is SystemClock real)
            real.Speed = factor;
        if (peers is null)
            return;
        using var http = new HttpClient();
        http.PutAsync(new Uri(peers.Web, FormattableString.Invariant($"game/speed/{factor}")), null).Result.EnsureSuccessStatusCode();
    }

    /// <summary>Switches all servers off, or on again.</summary>
    public void SwitchServers(bool on)
    {
        if (on)
            peers!.StartAgain();
        else
            peers!.Terminate();
    }

    /// <summary>Lets the game expect the signature of somebody else on its scripts.</summary>
    public static void ForgeScripts()
    {
        var packaged = Directory.CreateDirectory(Path.Combine(Folders.Data, "packaged")).FullName;
        foreach (var file in Directory.EnumerateFiles(Folders.Packaged, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(packaged, Path.GetRelativePath(Folders.Packaged, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy, overwrite: true);
        }

        using var stranger = RSA.Create(2048);
        File.WriteAllText(Path.Combine(packaged, "config", "scripts.key"), Convert.ToHexString(stranger.ExportSubjectPublicKeyInfo()));
        Folders.Packaged = packaged;
    }

    /// <summary>Lets the content and configuration servers fail on the next answers for files of that name.</summary>
    public void PlanFault(string pattern, string fault, int times)
    {
        using var http = new HttpClient();
        var plan = FormattableString.Invariant($"faults/{Uri.EscapeDataString(pattern)}/{fault}?times={times}");
        http.PutAsync(new Uri(peers!.Web, plan), null).Result.EnsureSuccessStatusCode();
    }

    /// <summary>Makes trouble in the game server, such as "kick/6", "relogin" or "refusal/7".</summary>
    public void TroubleVillage(string trouble)
    {
        using var http = new HttpClient();
        var place = new Uri(peers!.Web, "game/" + trouble);
        var isDeed = trouble == "relogin" || trouble.StartsWith("kick", StringComparison.Ordinal);
        (isDeed ? http.PostAsync(place, null) : http.PutAsync(place, null)).Result.EnsureSuccessStatusCode();
    }

    /// <summary>Replaces the game by a test scene.</summary>
    public void Open(PlayLine line)
    {
        var scene = typeof(ITestScene).Assembly.GetTypes().FirstOrDefault(type =>
            type.IsAssignableTo(typeof(ITestScene)) && !type.IsInterface && type.Name.Equals(line.Words[0], StringComparison.OrdinalIgnoreCase));
        if (scene is null)
            throw line.Fault("there is no such scene");
        Loop = StartEmpty();
        Scenes.Open(scene.Name, SceneLoadMode.Single);
        ((ITestScene)Activator.CreateInstance(scene)!).Open(Loop);
        Frame();
    }

    /// <summary>Ends the game as the system does when it must: without any chance to clean up.</summary>
    public void Crash()
    {
        peers?.Terminate();
        Process.GetCurrentProcess().Kill();
    }

    public void Dispose()
    {
        GameLoop.End();
        window.Dispose();
        peers?.Terminate();
        peers?.Dispose();
        Preferences.Save();
        if (ownData is null)
            return;
        try
        {
            Directory.Delete(ownData, recursive: true);
        }
        catch (IOException)
        {
            // A download that nobody waits for any more still writes into it.
        }
    }

    private GameLoop StartEmpty()
    {
        StageReset.Run(new SteadyClock());
        return new GameLoop(window);
    }

    private GameLoop StartGame(string data)
    {
        var content = BuiltGame.Content;
        peers = PeerProcess.StartGame(Path.Combine(data, "peers"), Path.Combine(content, "server"));
        var loop = Launcher.Start(window, new LaunchOptions
        {
            Data = Folders.Data,
            Packaged = Path.Combine(content, "packaged"),
            Servers = peers.Web,
            GamePort = peers.GamePort,
        });
        HostActivity.Current = Publisher = new Publisher((LocalHost)HostActivity.Current!);
        return loop;
    }
}
