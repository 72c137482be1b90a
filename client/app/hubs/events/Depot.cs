using msg;
using Utils;

namespace BrixGame.Events;

/// <summary>What the granary and the goods store hold, and how much they can.</summary>
[ForScripts]
public static class Depot
{
    /// <summary>The storage type of what goes to the granary; all else goes to the goods store.</summary>
    private const int GranaryStorage = 1;

    /// <summary>The count of the item with this serial number.</summary>
    public static SafeFunc<int, int> GetItemCountBySnFromGranary;

    /// <summary>The count of the item with this serial number.</summary>
    public static SafeFunc<int, int> GetItemCountBySnFromGoods;

    public static SafeFunc<int> GetCurrentCapacityFromGranary;
    public static SafeFunc<int> GetCurrentCapacityFromGoods;
    public static SafeFunc<int> GetMaxCapacityFromGranary;
    public static SafeFunc<int> GetMaxCapacityFromGoods;
    public static SafeAction<List<int>> ItemCountChange;
    public static SafeFunc<List<DItem>?> GetAllItemFromGranary;
    public static SafeFunc<List<DItem>?> GetAllItemFromGoods;
    public static SafeFunc<List<DItem>?> GetItemFromGranaryIncludingZero;
    public static SafeFunc<List<DItem>?> GetItemFromGoodsIncludingZero;

    /// <summary>The item's row and how many the player has; no row and 0 for an unknown serial number.</summary>
    public static ConfItem? GetItemCountBySn(int sn, out int itemCount)
    {
        var confItem = ConfItem.Get(sn);
        itemCount = GetItemCountByConf(confItem);
        return confItem;
    }

    public static int GetItemCountByConf(ConfItem? confItem)
    {
        if (confItem is null)
            return 0;

        var provider = confItem.StorageType == GranaryStorage ? GetItemCountBySnFromGranary : GetItemCountBySnFromGoods;
        return provider.SafeInvoke(confItem.sn);
    }
}
