/*
 * Keeps the contents and capacities of the player's two depots and answers questions about them.
 * Item changes go through Apply into a dictionary, while the totals arrive separately in
 * OnSCDepotNumberChange and are not summed from the items. RegisteredDepothEvent offers the four
 * capacity getters to the Depot events, and ClearDepots empties everything when the player is
 * forgotten.
 */
using BrixGame.Events;
using msg;

namespace BrixGame;

public sealed partial class PlayerInfo
{
    /// <summary>What lies in the goods depot, by item.</summary>
    public Dictionary<int, DItem> GoodsDepotDataDic { get; set; } = [];

    /// <summary>What lies in the granary, by item.</summary>
    public Dictionary<int, DItem> GranaryDepotDataDic { get; set; } = [];

    public int GoodsDepotCount { get; set; }

    public int GranaryDepotCount { get; set; }

    public int GoodsDepotMaxCount { get; set; }

    public int GranaryDepotMaxCount { get; set; }

    public int GetCurrentCapacityFromGoods() => GoodsDepotCount;

    public int GetCurrentCapacityFromGranary() => GranaryDepotCount;

    public int GetMaxCapacityFromGoods() => GoodsDepotMaxCount;

    public int GetMaxCapacityFromGranary() => GranaryDepotMaxCount;

    /// <summary>
    /// An item that is not in the depot counts as 0.
    /// </summary>
    public int GetItemCountBySnFromGoods(int itemId) => GoodsDepotDataDic.GetValueOrDefault(itemId)?.Num ?? 0;

    public int GetItemCountBySnFromGranary(int itemId) => GranaryDepotDataDic.GetValueOrDefault(itemId)?.Num ?? 0;

    public void GoodsDepotItemChange(SCDepotItemChange change) => Apply(change, GoodsDepotDataDic);

    public void GranaryDepotItemChange(SCDepotItemChange change) => Apply(change, GranaryDepotDataDic);

    public void OnSCDepotNumberChange(object message)
    {
        var notice = (SCDepotNumberChange)message;
        // The building number decides which pair of totals is replaced; a notice for another
        // building changes nothing.
        if (notice.BuildSn == GoodsDepot)
            (GoodsDepotCount, GoodsDepotMaxCount) = (notice.CurrNum, notice.MaxNum);
        else if (notice.BuildSn == Granary)
            (GranaryDepotCount, GranaryDepotMaxCount) = (notice.CurrNum, notice.MaxNum);
    }

    /// <summary>Serves the capacities, each once however often it is called.</summary>
    public void RegisteredDepothEvent()
    {
        // Removing a handler that is not subscribed does nothing, so this is harmless the first
        // time and prevents doubles later.
        UnRegisterCapacities();
        Depot.GetCurrentCapacityFromGranary += GetCurrentCapacityFromGranary;
        Depot.GetCurrentCapacityFromGoods += GetCurrentCapacityFromGoods;
        Depot.GetMaxCapacityFromGranary += GetMaxCapacityFromGranary;
        Depot.GetMaxCapacityFromGoods += GetMaxCapacityFromGoods;
    }

    /// <summary>
    /// SetPlayerinfo calls this too, so after a new record the capacities are unserved until
    /// RegisteredDepothEvent runs again.
    /// </summary>
    private void UnRegisterCapacities()
    {
        Depot.GetCurrentCapacityFromGranary -= GetCurrentCapacityFromGranary;
        Depot.GetCurrentCapacityFromGoods -= GetCurrentCapacityFromGoods;
        Depot.GetMaxCapacityFromGranary -= GetMaxCapacityFromGranary;
        Depot.GetMaxCapacityFromGoods -= GetMaxCapacityFromGoods;
    }

    private void ClearDepots()
    {
        GoodsDepotDataDic.Clear();
        GranaryDepotDataDic.Clear();
        (GoodsDepotCount, GranaryDepotCount, GoodsDepotMaxCount, GranaryDepotMaxCount) = (0, 0, 0, 0);
    }

    /// <summary>
    /// An entry replaces the stored one and is not added to it: with 5 in the depot, a change that
    /// says 3 leaves 3. Missing lists count as empty. Deletions come last, so an id that is both
    /// added and deleted in one change ends up removed.
    /// </summary>
    private static void Apply(SCDepotItemChange change, Dictionary<int, DItem> depot)
    {
        foreach (var item in change.ModList ?? [])
            depot[item.Id] = item;
        foreach (var item in change.AddList ?? [])
            depot[item.Id] = item;
        foreach (var item in change.DelList ?? [])
            depot.Remove(item.Id);
    }
}
