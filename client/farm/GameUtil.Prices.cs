using System.Globalization;

namespace BrixGame;

/// <content>What it costs not to wait.</content>
public static partial class GameUtil
{
    /// <summary>Minutes that the products of animals and of workshops take, by item.</summary>
    private static readonly Dictionary<int, float> FeedTimeDic = [];
    private static readonly Dictionary<int, float> ManufactureTimeDic = [];
    private static float parameterA, parameterB;

    /// <summary>The diamonds for which something is finished now.</summary>
    /// <param name="timeLeft">In seconds.</param>
    public static int GetAddSpeedspend(float timeLeft, float totalTime)
    {
        ReadPriceParameters();
        var minutes = MathF.Ceiling(Math.Max(timeLeft, 0) / 60);
        return Math.Max(1, (int)(parameterA * MathF.Pow(minutes, parameterB) + 0.5f));
    }

    /// <summary>The same price, and when it will be lower.</summary>
    /// <param name="changedTime">The seconds left from which on it costs a diamond less; the time that is left itself for the lowest prices.</param>
    public static int GetAddSpeedspend(float timeLeft, float totalTime, out float changedTime)
    {
        var price = GetAddSpeedspend(timeLeft, totalTime);
        changedTime = price >= 3 ? 60 * MathF.Pow((price - 1.5f) / parameterA, 1 / parameterB) : timeLeft;
        return price;
    }

    /// <summary>What one of an item is worth in diamonds: the coins that it brings, and the time that it takes.</summary>
    public static float GetItemValue(ConfItem? item)
    {
        if (item is null)
            return 0;

        ReadPriceParameters();
        var gain = item.coefficient == 0 ? 0 : (int)((float)Math.Max(0, item.price - item.costPrice) / item.coefficient + 0.5f);
        var minutes = GetMinutes(item);
        var wait = (int)(parameterA * MathF.Pow(minutes, parameterB) + 0.5f);
        return Math.Max(0, item.costDiamond + gain) + Math.Max(wait, minutes > 0 ? 1 : 0);
    }

    private static float GetMinutes(ConfItem item)
    {
        switch ((ItemKind)item.Subclass)
        {
            case ItemKind.Currency or ItemKind.Material or ItemKind.Fruit or ItemKind.Token:
                return 0;
            case ItemKind.Crop:
                return (ConfBotany.Get(item.sn)?.GrowTime ?? 0) / 60f;
            case ItemKind.AnimalProduct:
                return Remember(FeedTimeDic, item.sn, static sn => ConfFeed.array.FindLast(row => row.GrowSn.Contains(sn))?.Time / 60f);
            default:
                return Remember(ManufactureTimeDic, item.sn, static sn => ConfManufacture.array.Find(row => row.CompoundSn == sn)?.Time);
        }
    }

    private static float Remember(Dictionary<int, float> known, int sn, Func<int, float?> find)
    {
        if (!known.TryGetValue(sn, out var minutes) && find(sn) is { } found)
            known[sn] = minutes = found;
        return minutes;
    }

    private static void ReadPriceParameters()
    {
        if (parameterA != 0)
            return;

        parameterA = Parameter("DIAMOND_SPEED_PARAM_A");
        parameterB = Parameter("DIAMOND_SPEED_PARAM_B");

        static float Parameter(string key) => float.Parse(ConfParam.Get(key)!.value, CultureInfo.InvariantCulture);
    }
}
