/*
 * Runs each workshop as a queue of jobs, oldest first, whose finishing times are fixed when a job
 * is added. Starting appends behind the last job, collecting takes from the front, and hurrying
 * shifts the unfinished part forward. Both rely on the times rising along the list, so keep that
 * order when changing it. Nothing runs in the background: a job is finished once the caller's time
 * has reached DoneAt.
 */
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Workshops: they make one thing after the other, and keep it until somebody takes it.</summary>
public sealed class ProductionRules(DepotRules depots, LevelRules levels)
{
    private const long Minute = 60_000;

    private readonly Diamonds diamonds = new();

    /// <summary>How many things the workshop can have in hand.</summary>
    public static int Places(Building workshop) => (ConfManufactureFactory.Get(workshop.Sn)?.Num ?? 0) + workshop.BoughtPlaces;

    /// <summary>The diamonds that the next place costs, or 0 when there is none.</summary>
    public static int PlacePrice(Building workshop) =>
        ConfManufactureFactory.Get(workshop.Sn)?.Price is { } prices && workshop.BoughtPlaces < prices.Length ? prices[workshop.BoughtPlaces] : 0;

    public Refusal Start(Farm farm, long id, int recipe, long now)
    {
        if (Workshop(farm, id) is not { } workshop || ConfManufacture.Get(recipe) is not { } made || made.BuildSn != workshop.Sn)
            return Refusal.Impossible;
        if (farm.Player.Level < ConfItem.Get(made.CompoundSn)!.openLevel)
            return Refusal.LevelTooLow;
        // Finished things count as well until they are collected, so a full workshop can be one
        // where nothing is being made.
        if (workshop.Jobs.Count >= Places(workshop))
            return Refusal.TooMany;

        Refusal refusal = depots.Pay(farm, made.RawSn.Zip(made.RawNum));
        if (refusal != Refusal.None)
            return refusal;

        // A job begins when the last one ends, or now if that is past. At 100,000 with the last
        // job done at 160,000, a recipe of 2 minutes is done at 280,000; had the last ended at
        // 40,000, it would be done at 220,000.
        long start = workshop.Jobs.Count > 0 ? Math.Max(now, workshop.Jobs[^1].DoneAt) : now;
        farm.Change(workshop, busy => busy.Jobs.Add(new Job(recipe, start + made.Time * Minute)));
        return Refusal.None;
    }

    /// <summary>Takes the first thing that is finished.</summary>
    public Refusal Collect(Farm farm, long id, long now, out ConfManufacture? made)
    {
        made = null;
        // The pattern needs at least one job, so an empty workshop is refused as well.
        if (Workshop(farm, id) is not { Jobs: [var first, ..] } workshop)
            return Refusal.Impossible;
        if (first.DoneAt > now)
            return Refusal.NotReady;

        ConfManufacture recipe = ConfManufacture.Get(first.Recipe)!;
        Refusal refusal = depots.RoomFor(farm, recipe.CompoundSn, recipe.CompoundNum);
        if (refusal != Refusal.None)
            return refusal;

        made = recipe;
        farm.Change(workshop, lighter => lighter.Jobs.RemoveAt(0));
        farm.Give(recipe.CompoundSn, recipe.CompoundNum);
        farm.Note(AchievementKind.GoodsMade, recipe.CompoundNum);
        AchievementRules.NoteGoods(farm, recipe.CompoundSn, recipe.CompoundNum);
        levels.Reward(farm, Money.Experience, recipe.HarvestExp);
        return Refusal.None;
    }

    /// <summary>Finishes at once what is being made, for diamonds. What waits behind it begins earlier.</summary>
    public Refusal Hurry(Farm farm, long id, long now)
    {
        // Jobs run one after the other, so the first unfinished one is the one in work. The index
        // is -1 when there are no jobs or all are finished.
        if (Workshop(farm, id) is not { } workshop || workshop.Jobs.FindIndex(job => job.DoneAt > now) is var current && current < 0)
            return Refusal.Impossible;

        long left = workshop.Jobs[current].DoneAt - now;
        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(left)));
        if (refusal != Refusal.None)
            return refusal;

        farm.Change(workshop, hurried =>
        {
            // Everything from the current job on moves by the same span. At 100 with jobs done at
            // 160 and 280, 60 are left, and the times become 100 and 220; finished jobs before it
            // keep theirs.
            for (int i = current; i < hurried.Jobs.Count; i++)
                hurried.Jobs[i] = hurried.Jobs[i] with { DoneAt = hurried.Jobs[i].DoneAt - left };
        });
        return Refusal.None;
    }

    /// <summary>Makes room for one more thing, for diamonds.</summary>
    public Refusal BuyPlace(Farm farm, long id)
    {
        if (Workshop(farm, id) is not { } workshop || ConfManufactureFactory.Get(workshop.Sn) is not { } queue)
            return Refusal.Impossible;
        if (workshop.BoughtPlaces >= queue.Price.Length)
            return Refusal.TooMany;

        // The price goes by how many places have been bought so far: the first costs Price[0]. The
        // count may rise only after payment, as it also picks the next price.
        Refusal refusal = depots.Pay(farm, (Money.Diamonds, queue.Price[workshop.BoughtPlaces]));
        if (refusal == Refusal.None)
            farm.Change(workshop, wider => wider.BoughtPlaces++);
        return refusal;
    }

    private static Building? Workshop(Farm farm, long id) =>
        farm.Building(id) is { IsFinished: true } workshop && ConfManufactureFactory.Get(workshop.Sn) is not null ? workshop : null;
}
