/*
 * Sows, hurries and harvests crops, each kept as a record on its plot's building. A call finds a
 * finished plot, runs the tests that can refuse it, and changes the farm only when they have
 * passed. Ripeness is a stored time compared with the caller's clock, so hurrying just moves that
 * time to now.
 */
using BrixGame;
using static BrixGame.BuildingType;

namespace Peers.Game.Rules;

/// <summary>Sowing and harvesting. A crop takes one of its own kind to sow, and gives more of it.</summary>
public sealed class CropRules(DepotRules depots, LevelRules levels, Random dice)
{
    private readonly int extraPercent = GameTables.Number("EXTRA_REWARD_PERCENT");
    private readonly Diamonds diamonds = new();

    public Refusal Sow(Farm farm, long plot, int sn, long now)
    {
        if (Plot(farm, plot) is not { Crop: null } soil || ConfBotany.Get(sn) is not { } crop || ConfItem.Get(crop.HarvesID) is not { } seed)
            return Refusal.Impossible;
        if (farm.Player.Level < seed.openLevel)
            return Refusal.LevelTooLow;

        Refusal refusal = depots.Pay(farm, (seed.sn, 1));
        // GrowTime is in seconds; 1000L turns it into milliseconds and makes the product a long.
        if (refusal == Refusal.None)
            farm.Change(soil, sown => sown.Crop = new Crop(sn, now + crop.GrowTime * 1000L));
        return refusal;
    }

    /// <summary>Ripens a crop at once, for diamonds.</summary>
    public Refusal Hurry(Farm farm, long plot, long now)
    {
        if (Plot(farm, plot) is not { Crop: { } crop } soil)
            return Refusal.Impossible;
        // A crop that is ripe already counts as success and costs nothing.
        if (crop.RipeAt <= now)
            return Refusal.None;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(crop.RipeAt - now)));
        if (refusal == Refusal.None)
            farm.Change(soil, hurried => hurried.Crop = crop with { RipeAt = now });
        return refusal;
    }

    public Refusal Harvest(Farm farm, long plot, long now, out Harvest harvest)
    {
        harvest = default;
        if (Plot(farm, plot) is not { Crop: { } crop } soil || ConfBotany.Get(crop.Sn) is not { } kind)
            return Refusal.Impossible;
        if (crop.RipeAt > now)
            return Refusal.NotReady;

        int amount = Pick(kind.HarvestNumber, kind.HarvestWeight);
        // A theft counts whether the owner has taken note of it (IsRobbed) or not (Theft with an
        // item); a visit with Item 0 costs nothing. A pick of 3 becomes 2, but 1 stays 1.
        if (soil.IsRobbed || soil.Theft is { Item: not 0 })
            amount = Math.Max(1, amount - 1);
        Refusal refusal = depots.RoomFor(farm, kind.HarvesID, amount);
        if (refusal != Refusal.None)
            return refusal;

        // The marks of a theft go with the crop, or they would cut the next harvest and keep
        // dragons off it.
        farm.Change(soil, empty => (empty.Crop, empty.Theft, empty.IsRobbed) = (null, null, false));
        farm.Give(kind.HarvesID, amount);
        farm.Note(AchievementKind.CropsHarvested);
        AchievementRules.NoteGoods(farm, kind.HarvesID, 1);
        int? extra = Extra(farm);
        levels.Reward(farm, Money.Experience, kind.HarvestExp);
        harvest = new Harvest(amount, kind.HarvestExp, extra);
        return Refusal.None;
    }

    /// <summary>Now and then something useful lies in the earth, if there is room for it.</summary>
    private int? Extra(Farm farm)
    {
        if (dice.Next(100) >= extraPercent)
            return null;

        int item = ConfExtraRewards.array[dice.Next(ConfExtraRewards.array.Count)].sn;
        if (depots.RoomFor(farm, item, 1) != Refusal.None)
            return null;

        farm.Give(item, 1);
        return item;
    }

    private int Pick(int[] amounts, int[] weights)
    {
        // With amounts 2 and 3 and weights 70 and 30, a draw of 75 passes the first weight, leaves
        // 5, and gives 3. The weights must add up to more than 0, or the walk runs off the array.
        int left = dice.Next(weights.Sum());
        int place = 0;
        while (left >= weights[place])
            left -= weights[place++];
        return amounts[place];
    }

    private Building? Plot(Farm farm, long id) =>
        farm.Building(id) is { IsFinished: true } plot && ConfBuildingBasics.Get(plot.Sn)?.FunctionType == (int)BuildingFunctionEnum.Block ? plot : null;
}
