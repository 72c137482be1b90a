using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace BrixGame;

/// <content>What the player has, and where it fits.</content>
public static partial class GameUtil
{
    private const int Granary = 1;

    private static int mORDER_SPEED_COEFFICIENT;

    /// <summary>How many crops of each item grow now.</summary>
    private static readonly Dictionary<int, int> CropSnDic = [];

    /// <summary>By how much orders come faster.</summary>
    public static int ORDER_SPEED_COEFFICIENT
    {
        get
        {
            if (mORDER_SPEED_COEFFICIENT == 0)
                mORDER_SPEED_COEFFICIENT = int.Parse(ConfParam.Get("SPEED_COEFFICIENT")!.value, CultureInfo.InvariantCulture) / 1000;
            return mORDER_SPEED_COEFFICIENT;
        }
    }

    public static string GetItemIcon(int sn)
    {
        if (sn == GameConst.CoinItemSn)
            return GameConst.CoinIcon;
        if (sn == GameConst.DiamondItemSn)
            return GameConst.DiamondIcon;
        return sn == GameConst.ExpItemSn ? GameConst.ExpIcon : ConfItem.Get(sn)?.Icon ?? "";
    }

    public static int GetItemCount(int sn)
    {
        if (sn == GameConst.CoinItemSn)
            return Events.PlayerInfoEvent.GetPlayerCoin.SafeInvoke();
        if (sn == GameConst.DiamondItemSn)
            return Events.PlayerInfoEvent.GetPlayerDiamond.SafeInvoke();
        if (sn == GameConst.ExpItemSn)
            return Events.PlayerInfoEvent.GetPlayerExp.SafeInvoke();

        Events.Depot.GetItemCountBySn(sn, out var count);
        return count;
    }

    public static void PlantingCropSn(int sn) => CropSnDic[sn] = CropSnDic.GetValueOrDefault(sn) + 1;

    public static void RewardCropSn(int sn)
    {
        if (CropSnDic.TryGetValue(sn, out var count) && count > 1)
            CropSnDic[sn] = count - 1;
        else
            CropSnDic.Remove(sn);
    }

    public static void ClearCropSnInfo() => CropSnDic.Clear();

    /// <summary>Warns the player who is about to give the last seeds of a crop away.</summary>
    /// <param name="action">Runs if the player agrees.</param>
    /// <returns>Whether the player was asked; if not, the caller goes on at once.</returns>
    public static bool CheckItemRemainingCount(List<ItemEx> items, Action action)
    {
        var last = items.FindAll(static item => item.confItem is { Subclass: (int)ItemKind.Crop } crop && !CropSnDic.ContainsKey(crop.sn) && item.Count == item.NeedCount);
        if (last.Count == 0)
            return false;

        var names = string.Join('、', last.Select(static item => item.confItem!.name));
        Alert.ShowExt(LocaleMod.GetString("OrderLastItemTips1") + names + LocaleMod.GetString("OrderLastItemTips2"), answer =>
        {
            if (answer.detail == CloseEvent.CloseTypes.Yes)
                action();
        });
        return true;
    }

    /// <summary>Whether so many things more fit into a depot; one place always stays free.</summary>
    /// <param name="type">1 for the granary, anything else for the goods depot.</param>
    public static bool CheckDepotCanAddItem(int type, int count)
    {
        var (held, room) = type == Granary
            ? (Events.Depot.GetCurrentCapacityFromGranary.SafeInvoke(), Events.Depot.GetMaxCapacityFromGranary.SafeInvoke())
            : (Events.Depot.GetCurrentCapacityFromGoods.SafeInvoke(), Events.Depot.GetMaxCapacityFromGoods.SafeInvoke());
        if (held + count < room)
            return true;

        GameSoundMod.AddSound("scene_sound_error.wav");
        return false;
    }

    /// <summary>The text's digest in small hexadecimal digits.</summary>
    public static string GetMd5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));
}
