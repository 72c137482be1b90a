/*
 * Checks the real game data, which GameData compiles once for all tests: that it has no faults,
 * holds the texts and assets asked for, compiles to the same bytes again and reads well in both
 * languages. The tests mostly compare this shared result with the program's source or with fixed
 * samples. One of them writes to the data folder, and one fills the static tables through
 * GameData.Load.
 */
using System.Text.RegularExpressions;
using BrixEngine.Implement;
using BrixGame;
using Builder;
using Builder.Tables;
using Tests.Core;

namespace Tests.Tables;

[Collection(GlobalsCollection.Name)]
public sealed partial class GameDataTests
{
    /// <summary>A text that the program asks for by a literal key, or by one of two.</summary>
    [GeneratedRegex(@"(?:LocaleMod\.Get(?:String|StringByKey|TextOr)|Tips\.Say)\((?:[^""(),;]*\? *""(?<key>[^""]+)"" *: *)?""(?<key>[^""]+)""")]
    private static partial Regex KeyedText { get; }

    [Fact]
    public void The_game_data_has_no_faults() => Assert.True(GameData.Compiled.Faults.Count == 0, string.Join('\n', GameData.Compiled.Faults));

    [Fact]
    public void Every_text_that_the_program_asks_for_is_there()
    {
        var texts = new Dictionary<string, string>();
        KeyTexts.Read(GameData.Compiled.Texts["language_en.txt"], '=', texts);
        // The sources are searched beside the content folder, so the test needs the whole working
        // tree, not just the built program.
        var root = Path.GetDirectoryName(BuildOptions.FindContent())!;

        // Both texts of a choice are captured under the same name, so Captures is read and not
        // Value, which holds only the last: Tips.Say(ok ? "A" : "B") gives A and B. Keys put
        // together at run time are not found.
        Assert.Empty(
            from folder in new[] { "client", "scripts" }
            from file in Directory.EnumerateFiles(Path.Combine(root, folder), "*.cs", SearchOption.AllDirectories)
            from call in KeyedText.Matches(File.ReadAllText(file))
            from Capture key in call.Groups["key"].Captures
            where !texts.ContainsKey(key.Value)
            select $"{Path.GetRelativePath(root, file)}: {key.Value}");
    }

    [Fact]
    public void The_list_of_assets_shows_what_the_tables_ask_for()
    {
        var file = Path.Combine(GameData.Folder, "assets.txt");
        // The kind is padded to nine characters, so the names stand in one column. Order and
        // spacing count, as the file is compared as a whole.
        var wanted = string.Concat(GameData.Compiled.Assets.Select(asset => $"{asset.Kind,-9}{asset.Name}\n"));
        if (File.Exists(file) && File.ReadAllText(file) == wanted)
            return;

        // Writes first and fails then: the run that finds a difference is red, the next one
        // passes. A missing file is treated like an old one.
        File.WriteAllText(file, wanted);
        Assert.Fail("assets.txt was out of date and has been written anew: commit it with the tables");
    }

    [Fact]
    public void The_same_data_gives_the_same_database() =>
        Assert.Equal(GameData.Compiled.Database, TableCompiler.Compile(GameData.Folder).Database);

    [Theory]
    [InlineData("en", "Wheat", "You have asked to be friends.", "Opens at level 7", "Sow")]
    [InlineData("zh", "小麦", "好友请求已发出。", "7级开放", "播种")]
    public void The_player_reads_every_text_in_the_chosen_language(string language, string item, string message, string key, string screen)
    {
        // Must come before ConfItem.Get and ConfStr.Get, which read the static tables. Their rows
        // hold ids, and the LanguageMod turns these into text.
        GameData.Load();
        var texts = new LanguageMod();
        texts.Parse("", GameData.Compiled.Texts[$"LangStr_{language}.txt"]);
        var keyed = new Dictionary<string, string>();
        KeyTexts.Read(GameData.Compiled.Texts[$"language_{language}.txt"], '=', keyed);
        var templates = new Dictionary<string, string>();
        // Templates part key and text by a tab, the keyed texts above by "=".
        KeyTexts.Read(GameData.Compiled.Texts[$"TemplateText_{language}.txt"], '\t', templates);

        Assert.Equal(item, texts.Get(ConfItem.Get(101)!._name));
        Assert.Equal(message, texts.Get(ConfStr.Get(10113)!._strContent));
        Assert.Equal(key, string.Format(keyed["ToBeOpenAtLevel"], 7));
        Assert.Equal(screen, templates["Sow"]);
    }
}
