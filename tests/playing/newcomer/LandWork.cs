/*
 * Walks over the things on the farm, nearest to home first, and removes those whose price he can
 * spare, then tries to enlarge both depots. Prices are checked in the game's tables before a tap,
 * and for obstacles once more in the offer that the tap opens. Attempts that fail there are
 * remembered in refused, so that later rounds do not repeat them at the same level.
 */
using BrixGame;
using static BrixGame.BuildingType;

namespace Tests.Playing;

/// <summary>The newcomer makes room: he clears what is in the way, buys land and enlarges the depots, as his tools allow.</summary>
internal sealed class LandWork(Finger finger)
{
    private const string Offer = "UI-Offer/Bubble";

    /// <summary>What he has tried in vain at this level.</summary>
    private readonly HashSet<(int Level, long Thing)> refused = [];

    public int Cleared { get; private set; }

    public int Opened { get; private set; }

    public int Enlarged { get; private set; }

    public void Tend()
    {
        // OrderBy reads the whole sequence before the first step, so removing things on the way
        // does not disturb the loop.
        foreach (var thing in Sight.Things.OrderBy(static thing => (thing.Position - BuildWork.Home).Length()))
        {
            if (ConfUnLock.array.Find(kind => kind.BuildingBasicSn == thing.Conf!.sn) is { } kind && kind.ExpendType.Zip(kind.ExpendNum).All(Wants.CanSpare))
                Remove(thing, kind.isArea);
        }

        Enlarge(BuildingFunctionEnum.Granary, "UI-Granary", static () => PlayerInfo.Instance.GranaryDepotMaxCount);
        Enlarge(BuildingFunctionEnum.Goods, "UI-Goods", static () => PlayerInfo.Instance.GoodsDepotMaxCount);
    }

    private void Remove(Building obstacle, bool isLand)
    {
        // All land has one price.
        var attempt = (Sight.Level, isLand ? -1 : obstacle.ObjectId);
        // The level is part of the key, so a refusal lapses when he rises. Land shares the key -1:
        // one refused piece rules out all other land at that level.
        if (refused.Contains(attempt))
            return;

        var isTapped = finger.Tap(obstacle);
        finger.Rest();
        if (!isTapped || !Sight.Has(Offer) || !Sight.Costs($"{Offer}/Costs").TrueForAll(Wants.CanSpare))
        {
            refused.Add(attempt);
            finger.PutAway(Offer);
            return;
        }

        // A new level may bring the rest of it back at once.
        var (item, owned) = Sight.Costs($"{Offer}/Costs").Select(static cost => (cost.Item, GameUtil.GetItemCount(cost.Item))).First();
        // Only the first cost is watched; its stock must drop below what was owned before the
        // offer was accepted.
        finger.Close($"{Offer}/Accept");
        finger.Expect(() => GameUtil.GetItemCount(item) < owned, $"the end of the {obstacle.Conf!.Name}");
        (Opened, Cleared) = isLand ? (Opened + 1, Cleared) : (Opened, Cleared + 1);
    }

    private void Enlarge(BuildingFunctionEnum function, string screen, Func<int> room)
    {
        var (depot, before) = (Sight.All(function)[0], room());
        // The row is found by depot and present capacity, and must exist. Its costs are those of
        // the next step.
        var size = ConfDepot.array.Find(size => size.BuildingId == depot.Conf!.sn && size.StorageNum == before)!;
        if (!size.UlockItem.Zip(size.UlockCost).All(Wants.CanSpare) || !finger.Tap(depot))
            return;

        finger.Await(screen);
        finger.Tap($"{screen}/Window/Larger/GrowBtn", () => room() > before);
        finger.Close($"{screen}/Window/CloseBtn");
        Enlarged++;
    }
}
