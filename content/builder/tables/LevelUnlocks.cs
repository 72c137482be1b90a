using BrixGame;

namespace Builder.Tables;

/// <summary>
/// Fills in what each level brings. It follows from the levels of the items and buildings, so nobody has to write it down again.
/// </summary>
public static class LevelUnlocks
{
    public static void Fill(IReadOnlyDictionary<string, SourceTable> tables)
    {
        var levels = tables["ConfLevel"];
        var kind = tables["ConfBuildingBasics"];
        foreach (var level in levels.Rows)
        {
            // The screen that greets a new level reads the row of the level before it.
            var next = level.Int("sn") + 1;
            var buildings = tables["ConfBuildingLimit"].Rows
                .Where(row => row.Int("Precondition") == 1 && kind.Find(row.Int("sn"))?.Int("FunctionType") is not (int)BuildingType.BuildingFunctionEnum.ObstacleTree)
                .Select(row => (Sn: row.Int("sn"), Before: Allowed(row, next - 1), Now: Allowed(row, next)))
                .Where(row => row.Now > row.Before)
                .ToList();
            var opened = tables["ConfItem"].Rows
                .Where(row => row.Int("openLevel") == next && row.Int("Subclass") is not ((int)ItemKind.Currency or (int)ItemKind.Token))
                .Select(row => row.Int("sn"))
                .ToList();
            // Only a gift has a number: the rest has to be made or found yet.
            var gifts = level.Ints("ItemId").Zip(level.Ints("Num")).ToDictionary();
            var items = opened.Union(gifts.Keys).ToList();

            Set("BuildingId", buildings.Select(row => row.Sn));
            Set("BuildingNew", buildings.Select(row => row.Before == 0 ? 1 : 0));
            Set("BuildingNum", buildings.Select(row => row.Now - row.Before));
            Set("UIShowItemId", items);
            Set("UIShowItemNew", items.Select(item => opened.Contains(item) ? 1 : 0));
            Set("UIShowItemNum", items.Select(item => gifts.GetValueOrDefault(item)));

            void Set(string column, IEnumerable<int> values) => level.Values[levels.IndexOf(column)] = values.ToArray();
        }
    }

    /// <summary>How many buildings of a kind may stand at a level.</summary>
    public static int Allowed(TableRow limit, int level)
    {
        var reached = limit.Ints("PreconditionValue").TakeWhile(step => step <= level).Count();
        return reached == 0 ? 0 : limit.Ints("Limit").ElementAtOrDefault(reached - 1);
    }
}
