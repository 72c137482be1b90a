using Builder.Tables;

namespace Tests.Tables;

/// <summary>The game's own data, compiled once for all tests.</summary>
internal static class GameData
{
    public static string Folder { get; } = Path.Combine(Repository(), "content", "game_conf");

    public static CompiledTables Compiled { get; } = TableCompiler.Compile(Folder);

    private static string Repository()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Farm.slnx")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("The tests run outside the repository");
        return folder;
    }
}
