/*
 * Finds items that open before they can be had, trees that cost too much and items that nothing
 * brings forth. Run hands the products of crops, trees, pens and recipes to Needs, which compares
 * an item's level with that of its building and its ingredients. CheckSource then asks for each
 * item whether a row yields it. The local functions add to one list, which Run returns. Rows must
 * have been read beforehand, for an empty table passes.
 */
using BrixGame;

namespace Builder.Tables;

/// <summary>Checks that what the game asks of a player can be had at the player's level, and that a tree is worth its price.</summary>
public static class EconomyCheck
{
    public static List<TableFault> Run(IReadOnlyDictionary<string, SourceTable> tables)
    {
        var faults = new List<TableFault>();
        var items = tables["ConfItem"];
        var limits = tables["ConfBuildingLimit"];

        // Crops pass level 1 where others pass their building's, and no ingredients, so only a
        // product with a level below 1, or without a row, is blamed.
        foreach (var crop in tables["ConfBotany"].Rows)
            Needs(tables["ConfBotany"], crop, "HarvesID", crop.Int("HarvesID"), 1, []);
        foreach (var tree in tables["ConfTree"].Rows)
        {
            Needs(tables["ConfTree"], tree, "HarvesID", tree.Int("HarvesID"), LevelOfBuilding(tree.Int("sn")), []);
            // With harvests of 3, 4 and 5 fruits at a price of 10 the worth is 120: a last price
            // of 120 is a fault, 119 is not. Without an item row the worth is null, the comparison
            // is false and nothing is reported.
            var worth = tree.Ints("HarvestNumber").Sum() * items.Find(tree.Int("HarvesID"))?.Int("price");
            if (limits.Find(tree.Int("sn")) is { } limit && limit.Ints("Value").LastOrDefault() >= worth)
                faults.Add(limits.Fault(limit, "Value", $"the tree costs more than the {worth} coins that all its fruit is worth"));
        }

        foreach (var pen in tables["ConfFeed"].Rows)
        {
            foreach (var product in pen.Ints("GrowSn"))
                Needs(tables["ConfFeed"], pen, "GrowSn", product, LevelOfBuilding(pen.Int("sn")), [pen.Int("EatSn")]);
        }

        foreach (var recipe in tables["ConfManufacture"].Rows)
            Needs(tables["ConfManufacture"], recipe, "CompoundSn", recipe.Int("CompoundSn"), LevelOfBuilding(recipe.Int("BuildSn")), recipe.Ints("RawSn"));

        foreach (var item in items.Rows)
            CheckSource(item);
        return faults;

        // An item without a row counts as level 0, so as an ingredient it is not blamed for
        // opening too late.
        int LevelOfItem(int sn) => items.Find(sn)?.Int("openLevel") ?? 0;

        int LevelOfBuilding(int sn) => limits.Find(sn)?.Ints("PreconditionValue").FirstOrDefault() ?? 0;

        // An item may not turn up in orders before its building and all that goes into it can be had.
        void Needs(SourceTable table, TableRow row, string column, int product, int buildingLevel, int[] raw)
        {
            var level = LevelOfItem(product);
            if (buildingLevel > level)
                faults.Add(table.Fault(row, column, $"the item opens at level {level}, its building at {buildingLevel}"));
            foreach (var part in raw.Where(part => LevelOfItem(part) > level))
                faults.Add(table.Fault(row, column, $"the item opens at level {level}, but {items.Keys.First(key => key.Value == part).Key}, which it takes, at {LevelOfItem(part)}"));
        }

        void CheckSource(TableRow item)
        {
            var sn = item.Int("sn");
            // Crops and materials are found by the first value of a row, the other kinds by the
            // column that names the yield. A kind without a case counts as made.
            var (made, source) = (ItemKind)item.Int("Subclass") switch
            {
                ItemKind.Crop => (tables["ConfBotany"].Find(sn) != null, "ConfBotany"),
                ItemKind.Fruit => (tables["ConfTree"].Rows.Exists(row => row.Int("HarvesID") == sn), "ConfTree"),
                ItemKind.AnimalProduct => (tables["ConfFeed"].Rows.Exists(row => row.Ints("GrowSn").Contains(sn)), "ConfFeed"),
                ItemKind.Product or ItemKind.Feed => (tables["ConfManufacture"].Rows.Exists(row => row.Int("CompoundSn") == sn), "ConfManufacture"),
                ItemKind.Material => (tables["ConfExtraRewards"].Find(sn) != null || tables["ConfShipReward"].Find(sn) != null, "ConfExtraRewards or ConfShipReward"),
                _ => (true, ""),
            };
            if (!made)
                faults.Add(items.Fault(item, "Subclass", $"nothing brings this item forth: that takes a row in {source}"));
        }
    }
}
