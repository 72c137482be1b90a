using BrixGame;
using Builder;
using Builder.Tables;

namespace Tests.Tables;

/// <summary>The game's own data, compiled once for all tests.</summary>
internal static class GameData
{
    private static readonly Lock loading = new();

    public static string Folder { get; } = Path.Combine(BuildOptions.FindContent(), "game_conf");

    /// <summary>The map on which every farm begins.</summary>
    public static string Map { get; } = File.ReadAllText(Path.Combine(BuildOptions.FindContent(), "scn_info_map", "Map.txt"));

    public static CompiledTables Compiled { get; } = TableCompiler.Compile(Folder);

    /// <summary>Gives the tables their rows, for tests that play with the real data.</summary>
    public static void Load()
    {
        lock (loading)
        {
            if (!SQLiteLoad.resLoaded)
                SQLiteLoad.LoadAll(Compiled.Database);
        }
    }
}
