using BrixGame;
using static BrixGame.BuildingType;

namespace Peers.Game.Rules;

/// <summary>
/// The dragon's raids on ripe crops. It takes one of what a plot gives, and finds more of it on its way; the owner still harvests the rest.
/// </summary>
public sealed class TheftRules(DepotRules depots, Random dice)
{
    private const long Day = 24 * 60 * 60_000;

    private readonly int triesADay = GameTables.Number("STEAL_TRIES_A_DAY");
    private readonly int successPercent = GameTables.Number("STEAL_SUCCESS_PERCENT");

    /// <summary>How often the dragon still flies today.</summary>
    public int Left(Farm farm, long now) => farm.Dragon.Day == now / Day ? Math.Max(0, triesADay - farm.Dragon.Flights) : triesADay;

    /// <summary>Whether there is something for a dragon on a farm.</summary>
    public bool IsTarget(Farm farm, long now) => RipePlot(farm, now) is not null;

    public Refusal Steal(Farm thief, Farm owner, long now, out Goods? loot)
    {
        loot = null;
        if (!GameTables.IsOpen(FunctionKind.Raids, thief.Player.Level))
            return Refusal.LevelTooLow;
        if (Left(thief, now) == 0)
            return Refusal.NoTries;
        if (thief == owner || RipePlot(owner, now) is not { } plot)
            return Refusal.Impossible;

        int item = ConfBotany.Get(plot.Crop!.Sn)!.HarvesID;
        Refusal room = depots.RoomFor(thief, item, 1);
        if (room != Refusal.None)
            return room;

        bool succeeds = dice.Next(100) < successPercent;
        thief.ChangePage(thief.Dragon, dragon => (dragon.Day, dragon.Flights) = (now / Day, triesADay - Left(thief, now) + 1));
        owner.ChangePage(owner.Dragon, dragon => dragon.Thieves[thief.Id] = dragon.Thieves.GetValueOrDefault(thief.Id) + 1);
        owner.Change(plot, visited => visited.Theft = new Theft(thief.Id, succeeds ? item : 0));
        if (succeeds)
        {
            BuildingTypeEnum depot = depots.DepotOf(item)!.Value;
            // However cheap the crop is, a day's raids leave room for a harvest.
            int most = Math.Max(1, (depots.Capacity(thief, depot) - depots.Filling(thief, depot)) / triesADay);
            loot = new Goods(item, Math.Clamp((int)(Demand.Prize(thief) / ConfItem.Get(item)!.price), 1, most));
            thief.Give(item, loot.Value.Amount);
        }
        return Refusal.None;
    }

    /// <summary>The owner has read who was there.</summary>
    public Refusal TakeNote(Farm farm, long id)
    {
        if (farm.Building(id) is not { Theft: { } theft } plot)
            return Refusal.Impossible;

        farm.Change(plot, known => (known.Theft, known.IsRobbed) = (null, known.Crop is not null && (known.IsRobbed || theft.Item != 0)));
        return Refusal.None;
    }

    /// <summary>The ripe plot with the dearest crop.</summary>
    private static Building? RipePlot(Farm farm, long now) => farm.Buildings
        .Where(plot => plot.Crop is { } crop && crop.RipeAt <= now && plot is { Theft: null, IsRobbed: false })
        .MaxBy(plot => ConfItem.Get(ConfBotany.Get(plot.Crop!.Sn)!.HarvesID)!.price);
}
