using Xunit;

namespace Tests.Tables;

public sealed class GameDataTests
{
    [Fact]
    public void The_game_data_has_no_faults() => Assert.True(GameData.Compiled.Faults.Count == 0, string.Join('\n', GameData.Compiled.Faults));

    [Fact]
    public void The_list_of_assets_shows_what_the_tables_ask_for()
    {
        var file = Path.Combine(GameData.Folder, "assets.txt");
        var wanted = string.Concat(GameData.Compiled.Assets.Select(asset => $"{asset.Kind,-9}{asset.Name}\n"));
        if (File.Exists(file) && File.ReadAllText(file) == wanted)
            return;

        File.WriteAllText(file, wanted);
        Assert.Fail("assets.txt was out of date and has been written anew: commit it with the tables");
    }
}
