using System.Numerics;

namespace BrixGame;

/// <content>All buildings of the farm that is shown: the player's own, or one that is visited.</content>
public partial class Building
{
    /// <summary>By object id.</summary>
    public static Dictionary<long, Building> buildDic = [];

    /// <summary>The player's own plots, in the order in which they came.</summary>
    public static List<Block> blockListSet = [];

    /// <summary>Those that are ticked every frame.</summary>
    public static List<Building> updateList = [];

    private static int PlayerLevel => Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke();

    public static void AddBuilding(Building building, long value)
    {
        if (building.BuildTypeName() == ObstacleTree)
        {
            Events.Building.ObstacleTreeAddBuid.SafeInvoke(building);
            return;
        }

        buildDic[value] = building;
        if (building is Block plot && building.IsSelf && !blockListSet.Contains(plot))
            blockListSet.Add(plot);
        if ((building.IsSelf ? building.NeedUpdate : building.NeedUpdateInNeighbor) && !updateList.Contains(building))
            updateList.Add(building);
    }

    public static void RemoveBuilding(Building building, long value)
    {
        // Another one may have taken the id: ships have the same on every farm.
        if (buildDic.GetValueOrDefault(value) == building)
            buildDic.Remove(value);
        if (building is Block plot)
            blockListSet.Remove(plot);
        updateList.Remove(building);
    }

    /// <summary>Takes every building off the farm.</summary>
    public static void ClearAllBuilding()
    {
        Events.Building.ClearAllBuilding.SafeInvoke();
        foreach (var building in buildDic.Values.ToList())
        {
            building.RemoveDeleteInDic = false;
            building.Dispose();
        }

        buildDic.Clear();
        blockListSet.Clear();
        updateList.Clear();
    }

    public static Building? FromIdGetBuilding(long id) => buildDic.GetValueOrDefault(id);

    /// <summary>All buildings of a function; null when there is none.</summary>
    public static List<Building>? FromTypeGetbuilding(int type) => FromTypeGetbuildingRange(type, type);

    public static List<Building>? FromTypeGetbuildingRange(int min, int max)
    {
        List<Building>? found = null;
        foreach (var building in buildDic.Values)
        {
            if (building.Conf is { } conf && conf.FunctionType >= min && conf.FunctionType <= max)
                (found ??= []).Add(building);
        }

        return found;
    }

    /// <summary>Adds the plots that wait for seeds.</summary>
    public static void GetAllCanSowingList(List<Block> list) => AddPlots(list, CropState.Idle);

    /// <summary>Adds the plots that are ripe.</summary>
    public static void GetAllCanRewardList(List<Block> list) => AddPlots(list, CropState.Mature);

    /// <summary>Adds the plots where something grows.</summary>
    public static void GetAllCanAccelerateList(List<Block> list) => AddPlots(list, CropState.Growing);

    /// <summary>The nearest other plot of the player in that state; without a building to start from, the newest.</summary>
    public static Block? GetNextBlockByState(Building? building, CropState state)
    {
        Block? nearest = null;
        var shortest = float.MaxValue;
        for (var i = blockListSet.Count - 1; i >= 0; i--)
        {
            var plot = blockListSet[i];
            if (!IsIn(plot, state))
                continue;

            if (building is null)
                return plot;

            var distance = Vector3.DistanceSquared(building.Position, plot.Position);
            if (plot.ObjectId != building.ObjectId && distance < shortest)
                (nearest, shortest) = (plot, distance);
        }

        return nearest;
    }

    private static void AddPlots(List<Block> list, CropState state)
    {
        foreach (var plot in blockListSet)
        {
            if (IsIn(plot, state))
                list.Add(plot);
        }
    }

    private static bool IsIn(Block plot, CropState state) => state switch
    {
        CropState.Idle => plot.CanSowing,
        CropState.Sowing or CropState.Seedling or CropState.Growing => plot.CanSpeed,
        CropState.Mature => plot.CanReward,
        _ => false,
    };
}
