namespace Stage;

/// <summary>Where the game's files lie.</summary>
public static class Folders
{
    /// <summary>What the game keeps between runs: downloads, settings, logs. It exists.</summary>
    public static string Data
    {
        get => field ??= Make(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "farm"));
        set => field = Make(value);
    }

    /// <summary>What came with the game. Only read.</summary>
    public static string Packaged { get; set; } = Path.Combine(AppContext.BaseDirectory, "packaged");

    private static string Make(string folder) => Directory.CreateDirectory(folder).FullName;
}
