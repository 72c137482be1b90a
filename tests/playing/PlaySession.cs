using System.Diagnostics;
using System.Globalization;
using BrixGame;
using BrixGame.Net;
using Stage;

namespace Tests.Playing;

/// <summary>
/// The game as a play has it: in its window, frame by frame. Between two frames its background work is finished and the servers
/// take their turn, so nothing depends on how fast the machine is.
/// </summary>
internal sealed class PlaySession : IDisposable
{
    private const int Seed = 1;

    private static readonly DateTimeOffset firstMorning = new(2026, 6, 1, 9, 0, 0, TimeSpan.Zero);

    /// <summary>Real time after which a frame counts as hanging.</summary>
    private static readonly TimeSpan longestFrame = TimeSpan.FromMinutes(3);

    private readonly Timer watchdog = new(static _ => GiveUp(), null, longestFrame, Timeout.InfiniteTimeSpan);
    private readonly SdlWindow window = new(GameConfig.Game_Name);
    private readonly string file;
    private readonly string data;
    private readonly bool ownsData;
    private readonly bool isWatched;
    private Village? village;

    /// <param name="data">Where player and peers keep their data; null for an empty place of its own.</param>
    /// <param name="isTestScene">The play opens a test scene at once: the game itself is not needed.</param>
    /// <param name="isWatched">Somebody looks on: every frame is drawn and takes its real time.</param>
    public PlaySession(string file, string? data, bool isTestScene, bool isWatched)
    {
        (this.file, this.isWatched, ownsData) = (Path.GetFullPath(file), isWatched, data is null);
        this.data = (data is null ? Directory.CreateTempSubdirectory("farm-play-") : Directory.CreateDirectory(data)).FullName;
        Clock = new PlayClock(File.Exists(DateFile) ? DateTimeOffset.Parse(File.ReadAllText(DateFile), CultureInfo.InvariantCulture) : firstMorning);
        Hand = new Hand(this);
        Player = new Player(this);
        try
        {
            // Whatever machine this is: its language, its memory and its screen are not the play's.
            (Device.Language, Device.MemorySize) = ("English", 16_000);
            window.Resize(432, 768, fullScreen: false);
            Folders.Data = Path.Combine(this.data, "player");
            (Time.Clock, Time.Calendar) = (Clock, Clock);
            (Tasks.Worker, WebRequest.Timers) = (Errands.Add, Errands);
            Loop = isTestScene ? StartEmpty() : StartGame();
            SharedDice.Seed(Seed);
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    public GameLoop Loop { get; private set; }

    public PlayClock Clock { get; }

    public Hand Hand { get; }

    public Player Player { get; }

    public Errands Errands { get; } = new();

    /// <summary>None in a test scene.</summary>
    public Publisher? Publisher { get; private set; }

    public Village Village => village ?? throw new InvalidOperationException("a test scene has no servers");

    /// <summary>Whether the frames are measured: then each is drawn and takes its real time.</summary>
    public bool IsMeasured { get; set; }

    /// <summary>Whether frames that nobody shoots are drawn too, for effects that build on the last picture.</summary>
    public bool DrawsAll { get; set; }

    /// <summary>Seconds by which the next frame comes late.</summary>
    public Func<float> Hitch { get; set; } = static () => 0;

    /// <summary>The next run with the same data goes on at the time at which this one ended.</summary>
    private string DateFile => Path.Combine(data, "date.txt");

    /// <param name="isShot">Its picture is wanted.</param>
    public void Frame(bool isShot = false)
    {
        Clock.KeepsPace = isWatched || IsMeasured;
        Rendering.IsWatched = Clock.KeepsPace || DrawsAll || isShot;
        Clock.Skip(Hitch());
        Loop.Frame();
        Errands.Finish();
        village?.Round();
        watchdog.Change(longestFrame, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Runs frames for a time; one at least.</summary>
    public void Wait(float seconds)
    {
        var end = Time.RealNow + seconds;
        do
            Frame();
        while (Time.RealNow < end - 0.001);
    }

    /// <summary>Lets a long time pass with a frame a second: often enough for the connection to stay.</summary>
    public void Skip(float seconds)
    {
        const double Step = 1;
        var end = Time.RealNow + seconds;
        while (Time.RealNow < end)
        {
            Clock.Skip(Math.Min(Step, end - Time.RealNow));
            Frame();
        }
        Wait(0.2f);
    }

    /// <summary>Saves the picture of the next frame.</summary>
    public void Shoot(string name)
    {
        Frame(isShot: true);
        Rendering.SaveScreen(Output(name));
    }

    /// <summary>Runs frames until something is so; fails the line when the seconds are over first.</summary>
    public void WaitFor(PlayLine line, Func<bool> isDone, Func<string> otherwise, float seconds = 30)
    {
        var end = Time.RealNow + seconds;
        while (!isDone())
        {
            if (Time.RealNow > end)
                throw line.Fault(otherwise());
            if (!Loop.IsRunning)
                throw line.Fault("the game has ended");
            Frame();
        }
    }

    /// <summary>Where a file that the play writes stands: beside the play, unless its path is whole.</summary>
    public string Output(string name)
    {
        var output = Path.Combine(Path.GetDirectoryName(file)!, name);
        Directory.CreateDirectory(Path.GetDirectoryName(output)!);
        return output;
    }

    /// <summary>Saves the picture and the tree of a play that has failed; answers where.</summary>
    public string KeepEvidence()
    {
        var name = Output($"pictures/{Path.GetFileNameWithoutExtension(file)}-failed");
        Rendering.SaveScreen(name + ".png");
        File.WriteAllText(name + ".txt", SceneText.Write());
        return name + ".png and .txt";
    }

    /// <summary>Replaces the game by a test scene.</summary>
    public void Open(ITestScene scene)
    {
        Loop = StartEmpty();
        Scenes.Open(scene.GetType().Name, SceneLoadMode.Single);
        // Test scenes wait for what they load without letting a frame end.
        Tasks.Worker = static errand => errand().Wait();
        scene.Open(Loop);
        Frame();
    }

    /// <summary>Ends the game as the system does when it must: without any chance to clean up.</summary>
    public void Crash()
    {
        LeaveVillage();
        Process.GetCurrentProcess().Kill();
    }

    public void Dispose()
    {
        watchdog.Dispose();
        LeaveVillage();
        GameLoop.End();
        window.Dispose();
        Preferences.Save();
        if (ownsData)
            Directory.Delete(data, recursive: true);
    }

    private static void GiveUp()
    {
        Console.WriteLine($"The game hangs: frame {Time.FrameCount} does not end.");
        Environment.Exit(1);
    }

    private void LeaveVillage()
    {
        village?.Dispose();
        File.WriteAllText(DateFile, Clock.GetUtcNow().ToString("O", CultureInfo.InvariantCulture));
    }

    private GameLoop StartEmpty()
    {
        StageReset.Run(Clock);
        return new GameLoop(window);
    }

    private GameLoop StartGame()
    {
        var content = BuiltGame.Content;
        village = new Village(Path.Combine(data, "peers"), Path.Combine(content, "server"), Errands);
        NetworkClient.OpenSocket = village.Line.Connect;
        RemoteConfig.TimeLimit = Timeout.InfiniteTimeSpan;
        var loop = Launcher.Start(window, new LaunchOptions
        {
            Data = Folders.Data,
            Packaged = Path.Combine(content, "packaged"),
            Servers = village.Web,
            GamePort = Line.ServerAddress.Port,
        });
        HostActivity.Current = Publisher = new Publisher((LocalHost)HostActivity.Current!);
        return loop;
    }
}
