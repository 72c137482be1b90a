/*
 * Goes through the finished rows and reports what is missing or does not fit between tables. Check
 * starts with the fixed list of keys, then compares buildings with their limits, workshops with
 * their places and recipes, trees with their looks, and prices with the pages that sell. It ends
 * with the ship's cells and the run of levels. Each test stands alone and changes nothing, so
 * their order only decides the order of the faults.
 */
using BrixGame;

namespace Builder.Tables;

/// <summary>Checks that the rows are there without which the program fails or shows nothing.</summary>
public static class RequiredRows
{
    /// <summary>Tables, and the keys that the program asks them for by itself.</summary>
    private static readonly (string Table, string Keys)[] required =
    [
        ("ConfParam", "DIAMOND_SPEED_PARAM_A DIAMOND_SPEED_PARAM_B SPEED_COEFFICIENT SHIPPING_LOCATION DEFAULT_MUSIC_VOLUME DEFAULT_SOUND_VOLUME DEFAULT_VOICE_VOLUME"),
        ("ConfItem", "1 2 3"),
        ("ConfBuildingBasics", "1003 1004 1007 1008 2002"),
        ("ConfShipGoAwayPath", "1 2 3 4"),
        ("ConfPigAttackPath", "1 2 3 4 5 6 7 8 9 10"),
        ("ConfStr", "10104 10113 10115 10411 10601 10604 10606 10607"),
        ("ConfFriends", "10001 20001 30001"),
        ("ConfOpenType", "1 3"),
        ("ConfProfilePhoto", "1"),
        ("ConfLevel", "1"),
    ];

    /// <summary>
    /// The faults are made one by one as the caller walks through the result; a call whose result
    /// is not enumerated checks nothing.
    /// </summary>
    public static IEnumerable<TableFault> Check(IReadOnlyDictionary<string, SourceTable> tables)
    {
        foreach (var (name, keys) in required)
        {
            var table = tables[name];
            // Keys are compared as text, so that numbers and names fit the same list: the number
            // 1003 matches "1003".
            var present = table.Rows.Select(row => row.Values[0].ToString()).ToHashSet();
            foreach (var key in keys.Split(' ').Where(key => !present.Contains(key)))
                yield return new TableFault(table.File, 1, table.Schema.Key.Name, $"the program needs a row {key}");
        }

        // Whatever the device speaks, there is English to fall back on.
        foreach (var languages in new[] { tables["ConfLanguage"], tables["ConfDisplayLanguage"] })
        {
            // This looks at the raw cells, and the mark must be exactly en, in small letters.
            if (!languages.Records.Any(row => languages.Cell(row, "mark") == "en"))
                yield return new TableFault(languages.File, 1, "mark", "the program needs a row en");
        }

        // The pair is tried both ways round, so a building that is in only one of the two tables
        // is found from either side.
        foreach (var (table, partner) in new[] { ("ConfBuildingBasics", "ConfBuildingLimit"), ("ConfBuildingLimit", "ConfBuildingBasics") })
        {
            foreach (var row in tables[table].Rows.Where(row => tables[partner].Find(row.Int("sn")) == null))
                yield return tables[table].Fault(row, "sn", $"{tables[partner].File} has no row for this building");
        }

        var (buildings, places) = (tables["ConfBuildingBasics"], tables["ConfManufactureFactory"]);
        foreach (var workshop in buildings.Rows.Where(static row => row.Int("FunctionType") == (int)BuildingType.BuildingFunctionEnum.Production))
        {
            // The pattern yields the row for the next branch, so a workshop gets one of these two
            // faults at most. The recipe test below is separate and may add another.
            if (places.Find(workshop.Int("sn")) is not { } row)
                yield return buildings.Fault(workshop, "sn", $"{places.File} has no row for this workshop, so it has no places to make anything in");
            else if (row.Int("Num") < 1)
                yield return places.Fault(row, "Num", "a workshop needs a place at least");
            if (!tables["ConfManufacture"].Rows.Exists(recipe => recipe.Int("BuildSn") == workshop.Int("sn")))
                yield return buildings.Fault(workshop, "sn", $"{tables["ConfManufacture"].File} has no recipe for this workshop");
        }

        var trees = tables["ConfTree"];
        foreach (var tree in buildings.Rows.Where(static row => row.Int("FunctionType") == (int)BuildingType.BuildingFunctionEnum.FruitTree))
        {
            if (trees.Find(tree.Int("sn")) is not { } row)
                yield return buildings.Fault(tree, "sn", $"{trees.File} has no row for this tree");
            else if (row.Int("BotanyModel") != tree.Int("sn"))
                yield return trees.Fault(row, "BotanyModel", $"its looks must have the tree's own number, {tree.Int("sn")}");
        }

        var (limits, pages) = (tables["ConfBuildingLimit"], tables["ConfBuildingList"]);
        foreach (var row in limits.Rows)
        {
            // A price above 0 needs a seller only where Precondition is 1, and a row in ConfFarm
            // frees the building from needing a page.
            if (row.Int("Precondition") == 1 && row.Ints("Value").Any(static price => price > 0)
                && tables["ConfFarm"].Find(row.Int("sn")) == null && !pages.Rows.Exists(page => page.Ints("BuildingId").Contains(row.Int("sn"))))
                yield return limits.Fault(row, "Value", $"it has a price, but no page of {pages.File} sells it");
            // An empty Value passes the price test above, since Any finds nothing in it, so
            // emptiness has to be tested by itself.
            foreach (var column in new[] { "PreconditionValue", "Value" }.Where(column => row.Ints(column).Length == 0))
                yield return limits.Fault(row, column, "the first value is always read, so there must be one");
        }

        // A missing row is left to the key list above. "1,2,3,4,5,6,7,8" passes; a comma at the
        // end makes a ninth, empty cell and fails.
        var parameters = tables["ConfParam"];
        if (parameters.Rows.Find(row => row.Values[0] is "SHIPPING_LOCATION") is { } berths
            && !(((string)berths.Values[1]).Split(',') is { Length: 8 } cells && cells.All(cell => int.TryParse(cell, out _))))
            yield return parameters.Fault(berths, "value", "the cells of the ship and its three frigates are eight whole numbers with commas between them");

        var levels = tables["ConfLevel"];
        // Each row is compared with the one before it, in file order. Levels 1, 2, 4, 5 give one
        // fault, at 4, because 5 follows 4 again.
        foreach (var (before, row) in levels.Rows.Zip(levels.Rows.Skip(1)))
        {
            if (row.Int("sn") != before.Int("sn") + 1)
                yield return levels.Fault(row, "sn", $"level {before.Int("sn") + 1} should stand here");
        }
    }
}
