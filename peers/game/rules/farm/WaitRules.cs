using BrixGame;

namespace Peers.Game.Rules;

/// <summary>
/// Sets a farm right that was left under another date than the one under which it is opened: what was under way goes on where it stood,
/// and nothing takes longer than its own length. Whatever on a farm has a time is listed here.
/// </summary>
public sealed class WaitRules(OrderRules orders, ShopRules shop, MerchantRules merchant, HarbourRules harbour, RaidRules raids)
{
    private const long Second = 1000, Minute = 60 * Second, Day = 24 * 60 * Minute;

    /// <summary>Answers what a time becomes.</summary>
    /// <param name="length">How long one waits for it at most; 0 for what has happened.</param>
    private delegate long Change(long time, long length);

    public void SetRight(Farm farm, long now)
    {
        // No wait has begun later than the farm was left.
        long left = now;
        ChangeTimes(farm, now, (time, length) =>
        {
            left = Math.Max(left, time - length);
            return time;
        });
        if (left == now)
            return;

        ChangeTimes(farm, now, (time, length) => time > now ? Math.Max(now, time - (left - now)) : time);
        // Raids that were flown on a day yet to come cost none of today's.
        long today = now / Day;
        farm.Dragon.Day = farm.Dragon.Day > today ? 0 : farm.Dragon.Day;
        farm.Harbour.StonesDay = farm.Harbour.StonesDay > today ? 0 : farm.Harbour.StonesDay;
        farm.Changes.Player = true;
        farm.Changes.Pages.UnionWith([farm.Stall, farm.Harbour, farm.Dragon]);
        farm.Changes.Buildings.UnionWith(farm.Buildings.Select(building => building.Id));
    }

    private void ChangeTimes(Farm farm, long now, Change change)
    {
        foreach (Building building in farm.Buildings)
            ChangeTimes(building, now, change);

        Player player = farm.Player;
        player.SeenAt = change(player.SeenAt, 0);
        player.MerchantAt = change(player.MerchantAt, merchant.Round);
        farm.Stall.NextAdvertAt = change(farm.Stall.NextAdvertAt, shop.AdvertPause);

        Harbour ship = farm.Harbour;
        ship.Until = change(ship.Until, harbour.LengthOf(ship.Stage));
        ship.NextShoutAt = change(ship.NextShoutAt, HarbourRules.ShoutPause);
        ship.SafeUntil = change(ship.SafeUntil, raids.Safety);
        ship.Crates = [.. ship.Crates.Select(crate => crate with { AskedAt = change(crate.AskedAt, 0) })];
    }

    private void ChangeTimes(Building building, long now, Change change)
    {
        building.DoneAt = change(building.DoneAt, (ConfBuildingLimit.Get(building.Sn)?.time ?? 0) * Second);
        if (building.Crop is { } crop)
            building.Crop = crop with { RipeAt = change(crop.RipeAt, (ConfBotany.Get(crop.Sn)?.GrowTime ?? 0) * Second) };
        if (building.Tree is { } tree)
            building.Tree = tree with { RipeAt = change(tree.RipeAt, (ConfTree.Get(building.Sn)?.GrowTime.ElementAtOrDefault(tree.Picked) ?? 0) * Second), AskedAt = change(tree.AskedAt, 0) };

        for (int i = 0; i < building.Animals.Count; i++)
            building.Animals[i] = change(building.Animals[i], (ConfFeed.Get(building.Sn)?.Time ?? 0) * Second);
        for (int i = 0; i < building.Orders.Count; i++)
            building.Orders[i] = building.Orders[i] with { OpenAt = change(building.Orders[i].OpenAt, orders.Wait) };
        for (int i = 0; i < building.Offers.Count; i++)
            building.Offers[i] = building.Offers[i] with { SoldAt = change(building.Offers[i].SoldAt, ShopRules.LongestSale) };

        // One thing is made after the other, and what is finished keeps nothing waiting.
        long queue = 0;
        for (int i = 0; i < building.Jobs.Count; i++)
        {
            Job job = building.Jobs[i];
            if (job.DoneAt > now)
                queue += (ConfManufacture.Get(job.Recipe)?.Time ?? 0) * Minute;
            building.Jobs[i] = job with { DoneAt = change(job.DoneAt, queue) };
        }
    }
}
