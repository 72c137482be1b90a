using System.Globalization;
using BrixGame;
using static BrixGame.BuildingType;

namespace Peers.Game.Rules;

/// <summary>What the rules ask of the configuration tables beyond a row by its key. All tables have to be loaded whole.</summary>
public static class GameTables
{
    /// <summary>The size of a depot at a level, or null for other buildings and behind the last level.</summary>
    public static ConfDepot? Depot(int building, int level) =>
        ConfDepot.array.FirstOrDefault(size => size.BuildingId == building && size.StorageLv == level);

    /// <summary>Whether a kind of building has to be repaired before it works.</summary>
    public static bool StartsBroken(ConfBuildingBasics kind) => ConfBuildingType.Get(kind.Model) is { RepairAniName: not "" };

    /// <summary>How long an item takes from its raw materials on; 0 for what is found, not made.</summary>
    public static double MinutesToMake(ConfItem item) => (ItemKind)item.Subclass switch
    {
        ItemKind.Crop => ConfBotany.Get(item.sn)!.GrowTime / 60.0,
        ItemKind.AnimalProduct => ConfFeed.array.LastOrDefault(pen => pen.GrowSn.Contains(item.sn))?.Time / 60.0 ?? 0,
        ItemKind.Product or ItemKind.Feed => ConfManufacture.array.FirstOrDefault(recipe => recipe.CompoundSn == item.sn)?.Time ?? 0,
        _ => 0,
    };

    /// <summary>Functions of the game that open on the way from one level to another.</summary>
    public static IEnumerable<int> FunctionsBetween(int before, int now) =>
        Enum.GetValues<FunctionKind>().Where(function => OpensAt(function) > before && OpensAt(function) <= now).Select(function => (int)function);

    public static bool IsOpen(FunctionKind function, int level) => OpensAt(function) <= level;

    public static int Number(string parameter) => int.Parse(ConfParam.Get(parameter)!.value, CultureInfo.InvariantCulture);

    public static float Fraction(string parameter) => float.Parse(ConfParam.Get(parameter)!.value, CultureInfo.InvariantCulture);

    // A function opens with the building that it belongs to.
    private static int OpensAt(FunctionKind function)
    {
        BuildingFunctionEnum? home = function switch
        {
            FunctionKind.Shop => BuildingFunctionEnum.ShopHouse,
            FunctionKind.Harbour or FunctionKind.Raids => BuildingFunctionEnum.Marina,
            FunctionKind.League => BuildingFunctionEnum.League,
            _ => null,
        };
        return home is null
            ? 1
            : ConfBuildingBasics.array
                .Where(building => building.FunctionType == (int)home)
                .Max(building => ConfBuildingLimit.Get(building.sn)?.OpenClass ?? 1);
    }
}
