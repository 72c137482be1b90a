/*
 * Spoils one place in a copy of the game's tables and checks that the compiler names the file, row
 * and column of the fault. Each case copies the data into its own temporary folder, replaces one
 * piece of text, compiles the folder and searches the faults. The real data is only read, but the
 * cases depend on it: the piece to be replaced must occur there.
 */
using BrixGame;
using Builder.Tables;
using Tests.Core;

namespace Tests.Tables;

public sealed class CheckerTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance for each case, so each starts with an empty folder
    /// and sees no damage done by another. Dispose removes it with all that was copied.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("farm-data-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// The table is a path below "tables" without its ending, so "../texts/language" reaches the
    /// folder beside it. The second text is replaced by the third at its first occurrence. The last
    /// is only the beginning of the expected fault, with {row} filled in later, so a message may go
    /// on, as after "is none of ". One change may cause several faults: turning the statue into a
    /// workshop appears twice, once for the missing factory and once for the missing recipe.
    /// </summary>
    [Theory]
    [InlineData("ConfManufacture", "wheat,3,bread", "wheet,3,bread", "tables/ConfManufacture.csv, row {row}, RawSn: tables/ConfItem.csv has no 'wheet'")]
    [InlineData("ConfManufacture", "wheat,3,bread", "wheat,3 4,bread", "tables/ConfManufacture.csv, row {row}, RawNum: 2 values stand beside 1 of RawSn")]
    [InlineData("ConfManufacture", "wheat,3,bread", "lavender,3,bread", "tables/ConfManufacture.csv, row {row}, CompoundSn: the item opens at level 3, but lavender, which it takes, at 24")]
    [InlineData("ConfManufacture", "bakery,2,wheat", "tailor,2,wheat", "tables/ConfManufacture.csv, row {row}, CompoundSn: the item opens at level 3, its building at 19")]
    [InlineData("ConfBuildingLimit", "525 680 840", "525 680 4050", "tables/ConfBuildingLimit.csv, row {row}, Value: the tree costs more than the 4050 coins")]
    [InlineData("ConfPigAttackPath", "easeInOutSine", "easeinoutsine", "tables/ConfPigAttackPath.csv, row {row}, easeType: 'easeinoutsine' is none of ")]
    [InlineData("ConfItem", "Wheat,小麦", "Wheat,", "tables/ConfItem.csv, row {row}, name.zh: the text is missing in this language")]
    [InlineData("ConfItem", "corn,102", "corn,101", "tables/ConfItem.csv, row {row}, sn: 101 stands here twice")]
    [InlineData("ConfItem", "item-wheat.png,item-wheat.png", "item-wheat,item-wheat.png", "tables/ConfItem.csv, row {row}, Icon: 'item-wheat' is no name for a sprite")]
    [InlineData("ConfItem", "Wheat,小麦", "Wheat, ripe,小麦", "tables/ConfItem.csv, row {row}, BigIcon: 'item-wheat.png' stands behind the last column")]
    [InlineData("ConfItem", "Grows while", "\"Grows while", "tables/ConfItem.csv, row {row}, description.en: a quotation mark is missing or too many")]
    [InlineData("../texts/templates", "New level!,升级", "New level!,哇,升级", "texts/templates.csv, row {row}, zh: '升级啦！' stands behind the last column")]
    [InlineData("../texts/language", "Opens at level {0}", "Opens at level {1}", "texts/language.csv, row {row}, zh: there is no {0} in the column en")]
    [InlineData("ConfItem", "openLevel", "opnLevel", "tables/ConfItem.csv, row 1, opnLevel: the table has no such column")]
    [InlineData("ConfBotany", "60,wheat", "soon,wheat", "tables/ConfBotany.csv, row {row}, GrowTime: 'soon' is no whole number")]
    [InlineData("ConfBotany", "60,wheat", "-60,wheat", "tables/ConfBotany.csv, row {row}, GrowTime: '-60': a time cannot be negative")]
    [InlineData("ConfBotany", ",2 3,1\n", ",2 3\n", "tables/ConfBotany.csv, row {row}, HarvestExp: the row ends before this column")]
    [InlineData("ConfBuildingBasics", "statue,DecorationsBuild", "statue,Production", "tables/ConfBuildingBasics.csv, row {row}, sn: tables/ConfManufactureFactory.csv has no row for this workshop")]
    [InlineData("ConfBuildingBasics", "statue,DecorationsBuild", "statue,Production", "tables/ConfBuildingBasics.csv, row {row}, sn: tables/ConfManufacture.csv has no recipe for this workshop")]
    [InlineData("ConfBuildingBasics", "statue,DecorationsBuild", "statue,FruitTree", "tables/ConfBuildingBasics.csv, row {row}, sn: tables/ConfTree.csv has no row for this tree")]
    [InlineData("ConfTree", "appletree,apple", "appletree,cherry", "tables/ConfTree.csv, row {row}, BotanyModel: its looks must have the tree's own number, 1301")]
    [InlineData("ConfBuildingLimit", "shop,0,1,1,coin,0", "shop,1,1,1,coin,9", "tables/ConfBuildingLimit.csv, row {row}, Value: it has a price, but no page of tables/ConfBuildingList.csv sells it")]
    [InlineData("ConfItem", "Milk,牛奶,AnimalProduct", "Milk,牛奶,Crop", "tables/ConfItem.csv, row {row}, Subclass: nothing brings this item forth: that takes a row in ConfBotany")]
    [InlineData("ConfStr", "10604,", "10605,", "tables/ConfStr.csv, row 1, sn: the program needs a row 10604")]
    [InlineData("ConfParam", "20,58,19,", "20,58,", "tables/ConfParam.csv, row {row}, value: the cells of the ship and its three frigates are eight whole numbers")]
    [InlineData("ConfLanguage", "English,en,", "English,uk,", "tables/ConfLanguage.csv, row 1, mark: the program needs a row en")]
    [InlineData("ConfShipGoAwayPath", "easeOutQuad,", "easeOutQuad,#long#", "tables/ConfShipGoAwayPath.csv, row {row}, goAwayPath: 12064")]
    public void A_fault_is_named_with_its_file_row_and_column(string table, string sound, string faulty, string expected)
    {
        // All tables are copied, not just the spoiled one, because many checks look from one table
        // into another. Subfolders are kept, as faults are named by their path.
        foreach (var file in Directory.GetFiles(GameData.Folder, "*.csv", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(GameData.Folder, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }

        var path = Path.Combine(folder, "tables", table + ".csv");
        var text = File.ReadAllText(path);
        // The piece has to be there: for -1 the slice in the next line throws, so a case that no
        // longer matches the data fails instead of testing nothing. If the piece occurs more than
        // once, the first place counts, and the row follows from it.
        var place = text.IndexOf(sound, StringComparison.Ordinal);
        // Rows count from 1 and the header is row 1: a piece in the line after it has one line
        // break before it and gives 2. Breaks within the piece itself do not count.
        var row = $"{text.AsSpan(0, place).Count('\n') + 1}";
        // "#long#" grows to 6000 characters, "1 " repeated 3000 times, which makes a cell too long
        // for the table.
        File.WriteAllText(path, text[..place] + faulty.Replace("#long#", string.Concat(Enumerable.Repeat("1 ", 3000))) + text[(place + sound.Length)..]);

        // Other faults may stand beside the expected one; one that begins as expected is enough.
        Assert.Contains(TableCompiler.Compile(folder).Faults, fault => fault.ToString().StartsWith(expected.Replace("{row}", row), StringComparison.Ordinal));
    }

    [Fact]
    public void A_missing_table_leaves_the_others_whole()
    {
        // Nothing was copied, so the folder is empty and no table is there at all. The compiler
        // must report this as a fault at row 1 instead of throwing, and still build a database.
        var compiled = TableCompiler.Compile(folder);
        // Found by value: all four parts have to be equal, not just the beginning as above.
        Assert.Contains(new TableFault("tables/ConfItem.csv", 1, "sn", "the file is missing"), compiled.Faults);
        Assert.NotEmpty(compiled.Database);
    }
}
