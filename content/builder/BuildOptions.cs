using Stage;

namespace Builder;

/// <summary>What to build, and where to.</summary>
/// <param name="Content">The folder with the game's content: one folder in it is one bundle.</param>
/// <param name="Output">Gets "packaged", which comes with the game, and "server", which is downloaded.</param>
public sealed record BuildOptions(string Content, string Output)
{
    /// <summary>The compiled game scripts, if there are any. They are signed and go into the bundle "scripts".</summary>
    public string? ScriptAssembly { get; init; } = Path.Combine(AppContext.BaseDirectory, "Farm.dll");

    /// <summary>The private key that signs the scripts; made when it is missing. It stays out of the repository and out of the game.</summary>
    public string SigningKey { get; init; } = Environment.GetEnvironmentVariable("FARM_SIGNING_KEY") ?? Path.Combine(Folders.Home, "scripts.pem");

    /// <summary>Hears how many parts are made, and how many there are; from any thread.</summary>
    public Action<int, int>? Progress { get; init; }

    /// <summary>The content that belongs to the repository of this program.</summary>
    public static string FindContent()
    {
        for (var at = AppContext.BaseDirectory; at is not null; at = Path.GetDirectoryName(at))
            if (File.Exists(Path.Combine(at, "Farm.slnx")))
                return Path.Combine(at, "content");
        throw new DirectoryNotFoundException("the content is not found: name its folder with --content");
    }
}
