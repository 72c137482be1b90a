namespace Stage;

/// <summary>The font files that this machine has.</summary>
public static class InstalledFonts
{
    // Every system has a folder of its own for a font, somewhere below these.
    private static readonly string[] roots =
    [
        "/usr/share/fonts",
        "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "fonts"),
    ];

    /// <summary>Where the file of that name lies; null if it is not installed.</summary>
    public static string? Find(string file) => roots
        .Where(Directory.Exists)
        .SelectMany(root => Directory.EnumerateFiles(root, file, new EnumerationOptions { RecurseSubdirectories = true }))
        .FirstOrDefault();
}
