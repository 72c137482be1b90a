using Stage;

namespace BrixGame;

/// <summary>Where a run of the game keeps its data and finds its servers.</summary>
public sealed class LaunchOptions
{
    private const int UsualScriptDebugPort = 56000;

    /// <summary>Those of this run.</summary>
    public static LaunchOptions Current { get; internal set; } = new();

    /// <summary>The folder for everything that is kept between runs.</summary>
    public string Data { get => field ?? Folders.Data; init; }

    /// <summary>The folder of what came with the game.</summary>
    public string Packaged { get; init; } = Folders.Packaged;

    /// <summary>The address of the configuration, content and login servers.</summary>
    public Uri Servers { get; init; } = new("http://127.0.0.1/");

    /// <summary>The game server's port; 0 for the one in the packaged configuration.</summary>
    public int GamePort { get; init; }

    /// <summary>The file that always shows what the window shows; none if empty. For a screen that nobody sees.</summary>
    public string Picture { get; init; } = "";

    /// <summary>Whether the scripts' debug service listens, for callers on this machine.</summary>
    public bool ScriptDebugServiceEnabled { get; init; }

    public int ScriptDebugServicePort { get; init; } = UsualScriptDebugPort;

    /// <summary>Whether an address leads to the servers of this run.</summary>
    [ForScripts]
    public static bool IsOwnServer(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var place) && place.GetLeftPart(UriPartial.Authority) == Current.Servers.GetLeftPart(UriPartial.Authority);

    /// <summary>Reads <c>--data DIR --packaged DIR --servers ADDRESS --game-port N --picture FILE --script-debug on --script-debug-port N</c>.</summary>
    /// <exception cref="ArgumentException">Something else stands there.</exception>
    public static LaunchOptions Parse(string[] args)
    {
        var given = new Dictionary<string, string>();
        for (var i = 0; i < args.Length; i += 2)
        {
            if (args[i] is not ("--data" or "--packaged" or "--servers" or "--game-port" or "--picture" or "--script-debug" or "--script-debug-port") || i + 1 == args.Length)
                throw new ArgumentException($"{args[i]} is not understood");
            given[args[i]] = args[i + 1];
        }
        return new LaunchOptions
        {
            Data = given.GetValueOrDefault("--data") ?? Folders.Data,
            Packaged = given.GetValueOrDefault("--packaged", Folders.Packaged),
            Servers = new Uri(given.GetValueOrDefault("--servers", "http://127.0.0.1/")),
            GamePort = int.Parse(given.GetValueOrDefault("--game-port", "0"), System.Globalization.CultureInfo.InvariantCulture),
            Picture = given.GetValueOrDefault("--picture", ""),
            ScriptDebugServiceEnabled = given.GetValueOrDefault("--script-debug") == "on",
            ScriptDebugServicePort = int.Parse(given.GetValueOrDefault("--script-debug-port", $"{UsualScriptDebugPort}"), System.Globalization.CultureInfo.InvariantCulture),
        };
    }
}
