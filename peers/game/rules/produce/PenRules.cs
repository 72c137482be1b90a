/*
 * Keeps the animals of a pen as a list of times, in which an animal's index is its identity. An
 * entry is either Hungry or the moment from which its produce can be collected. Buying adds a
 * hungry animal, feeding sets the time, hurrying moves it to now, and collecting makes it hungry
 * again. Payment or room in the depots is settled before the pen changes.
 */
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Animals: bought for their pen, fed, and thankful after a while.</summary>
public sealed class PenRules(DepotRules depots, LevelRules levels)
{
    /// <summary>What an animal that waits for its feed has in <see cref="Building.Animals"/>.</summary>
    public const long Hungry = 0;

    private readonly int experiencePercent = GameTables.Number("PRODUCE_EXP_PERCENT");
    private readonly Diamonds diamonds = new();

    public Refusal Buy(Farm farm, long id)
    {
        if (Pen(farm, id) is not ({ } pen, { } kind))
            return Refusal.Impossible;
        if (pen.Animals.Count >= kind.MaxNum)
            return Refusal.TooMany;

        Refusal refusal = depots.Pay(farm, (kind.CostSn, kind.CostNum));
        if (refusal == Refusal.None)
            farm.Change(pen, fuller => fuller.Animals.Add(Hungry));
        return refusal;
    }

    public Refusal Feed(Farm farm, long id, int animal, long now)
    {
        // An index outside the list gives null, which also differs from Hungry, so this one test
        // refuses both a bad index and an animal that is already fed.
        if (Pen(farm, id) is not ({ } pen, { } kind) || ReadyAt(pen, animal) != Hungry)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (kind.EatSn, 1));
        if (refusal == Refusal.None)
            Fill(farm, pen, animal, now + kind.Time * 1000L);
        return refusal;
    }

    /// <summary>Feeds an animal with feed that is bought for it, for diamonds.</summary>
    public Refusal BuyMeal(Farm farm, long id, int animal, long now)
    {
        if (Pen(farm, id) is not ({ } pen, { } kind) || ReadyAt(pen, animal) != Hungry)
            return Refusal.Impossible;

        // The feed is paid for in diamonds and never enters a depot, so no room is needed. Even
        // the cheapest meal costs one diamond.
        Refusal refusal = depots.Pay(farm, (Money.Diamonds, Math.Max(1, diamonds.ForItem(ConfItem.Get(kind.EatSn)!))));
        if (refusal == Refusal.None)
            Fill(farm, pen, animal, now + kind.Time * 1000L);
        return refusal;
    }

    /// <summary>Takes what an animal gives; then it is hungry again.</summary>
    public Refusal Collect(Farm farm, long id, int animal, long now)
    {
        if (Pen(farm, id) is not ({ } pen, { } kind) || ReadyAt(pen, animal) is not { } readyAt || readyAt == Hungry)
            return Refusal.Impossible;
        if (readyAt > now)
            return Refusal.NotReady;

        // Pairs each product with its amount by position. It is a list because it is walked twice:
        // first for room, then to give, so that a refusal leaves the animal and its produce
        // untouched.
        List<(int Item, int Amount)> produce = [.. kind.GrowSn.Zip(kind.GrowNum)];
        foreach ((int item, int amount) in produce)
        {
            Refusal refusal = depots.RoomFor(farm, item, amount);
            if (refusal != Refusal.None)
                return refusal;
        }

        farm.Change(pen, collected => collected.Animals[animal] = Hungry);
        foreach ((int item, int amount) in produce)
        {
            farm.Give(item, amount);
            AchievementRules.NoteGoods(farm, item, amount);
            // Experience is reckoned for each product by itself and rounded down, but is at least
            // 1: a price of 3, one piece and 20 percent make 60 / 100 = 0, which becomes 1.
            levels.Reward(farm, Money.Experience, Math.Max(1, ConfItem.Get(item)!.price * amount * experiencePercent / 100));
        }
        return Refusal.None;
    }

    /// <summary>Makes an animal give at once, for diamonds.</summary>
    public Refusal Hurry(Farm farm, long id, int animal, long now)
    {
        // A hungry animal is refused here too, as its 0 lies before any server time; nobody pays
        // for one that has not been fed.
        if (Pen(farm, id) is not ({ } pen, _) || ReadyAt(pen, animal) is not { } readyAt || readyAt <= now)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(readyAt - now)));
        if (refusal == Refusal.None)
            farm.Change(pen, hurried => hurried.Animals[animal] = now);
        return refusal;
    }

    private static void Fill(Farm farm, Building pen, int animal, long readyAt)
    {
        farm.Change(pen, fed => fed.Animals[animal] = readyAt);
        farm.Note(AchievementKind.AnimalsFed);
    }

    private static long? ReadyAt(Building pen, int animal) => animal >= 0 && animal < pen.Animals.Count ? pen.Animals[animal] : null;

    private static (Building Pen, ConfFeed Kind)? Pen(Farm farm, long id) =>
        farm.Building(id) is { IsFinished: true } pen && ConfFeed.Get(pen.Sn) is { } kind ? (pen, kind) : null;
}
