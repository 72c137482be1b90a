namespace Stage;

/// <summary>Where the game's files lie.</summary>
public static class Folders
{
    /// <summary>What the game keeps between runs: downloads, settings, logs. It exists.</summary>
    public static string Data
    {
        get => field ??= Make(Path.Combine(Home, "player"));
        set => field = Make(value);
    }

    /// <summary>The one folder of the game among the user's files.</summary>
    public static string Home => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "orbelune");

    /// <summary>What came with the game. Only read.</summary>
    public static string Packaged { get; set; } = Path.Combine(AppContext.BaseDirectory, "packaged");

    private static string Make(string folder) => Directory.CreateDirectory(folder).FullName;
}
