using BrixGame;
using static BrixGame.BuildingType;

namespace Peers.Game.Rules;

/// <summary>The harbour: a ship waits for cargo, sails off with it, and comes back. Friends can help to fill it and guard it.</summary>
public sealed class HarbourRules(DepotRules depots, LevelRules levels, Random dice)
{
    public const int Frigates = 3;

    /// <summary>From one call for guards to the next.</summary>
    public const long ShoutPause = 10 * 60_000;

    private const int FindsEach = 2, LeastCrates = 3, ThankYouCard = 702;
    private const long ReturnMilliseconds = 9000;

    private readonly int mostCrates = GameTables.Number("SHIP_BOXES");
    private readonly int coinPercent = GameTables.Number("SHIP_COIN_PERCENT");
    private readonly int experiencePercent = GameTables.Number("ORDER_EXP_PERCENT");
    private readonly int helps = GameTables.Number("SHIP_HELP_COUNT");
    private readonly long stay = GameTables.Number("SHIP_STAY_SECONDS") * 1000L;
    private readonly long voyage = GameTables.Number("SHIP_AWAY_SECONDS") * 1000L;
    private readonly Demand demand = new(dice);

    /// <summary>How long a stage lasts if nobody ends it.</summary>
    public long LengthOf(ShipStage stage) => stage switch
    {
        ShipStage.Docked => stay,
        ShipStage.Away => voyage,
        ShipStage.Returning => ReturnMilliseconds,
        _ => 0,
    };

    /// <summary>Lets the ship do what its time has come for; answers whether it is somewhere else now.</summary>
    public bool Look(Farm farm, long now)
    {
        Harbour harbour = farm.Harbour;
        if (harbour.Stage == ShipStage.None ? !IsOpen(farm) : harbour.Until > now)
            return false;

        switch (harbour.Stage)
        {
            case ShipStage.Away:
                // Whoever was not there to see it finds the ship at the dock.
                if (now < harbour.Until + ReturnMilliseconds)
                    farm.ChangePage(harbour, ship => (ship.Stage, ship.Until) = (ShipStage.Returning, ship.Until + ReturnMilliseconds));
                else
                    Dock(farm, now);
                return true;
            case ShipStage.Docked:
                // Whoever did not send it off learns where ship and cargo have gone.
                if (Sell(farm).Count > 0)
                    farm.Receive(MailRules.Write(LetterKind.ShipSailed, now));
                Leave(farm, harbour.Until);
                // After a long absence it has long come back.
                if (harbour.Until <= now)
                    Dock(farm, now);
                return true;
            default:
                Dock(farm, now);
                return true;
        }
    }

    /// <summary>Calls the first ship to a harbour that has just been repaired; answers whether it is coming.</summary>
    public bool Open(Farm farm, long now)
    {
        if (farm.Harbour.Stage != ShipStage.None || !IsOpen(farm))
            return false;

        farm.ChangePage(farm.Harbour, ship => (ship.Stage, ship.Until) = (ShipStage.Returning, now + ReturnMilliseconds));
        return true;
    }

    /// <summary>Fills a box of one's own ship, or of another player's who has asked for it.</summary>
    public Refusal Fill(Farm helper, Farm owner, int id, long now)
    {
        if (Find(owner, id) is not { IsFull: false } crate || helper != owner && crate.AskedAt == 0)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(helper, (crate.Wanted.Item, crate.Wanted.Amount));
        if (refusal != Refusal.None)
            return refusal;

        Replace(owner, crate, crate with { FilledBy = helper.Id });
        if (helper != owner)
        {
            helper.Note(AchievementKind.BoxesHelped);
            owner.Receive(MailRules.Write(LetterKind.ShipHelped, now));
        }
        levels.Reward(helper, Money.Experience, crate.Experience);
        return Refusal.None;
    }

    public Refusal AskForHelp(Farm farm, int id, long now)
    {
        if (Find(farm, id) is not { IsFull: false, AskedAt: 0 } crate)
            return Refusal.Impossible;
        if (farm.Harbour.HelpsLeft == 0)
            return Refusal.TooMany;

        Replace(farm, crate, crate with { AskedAt = now });
        farm.ChangePage(farm.Harbour, harbour => harbour.HelpsLeft--);
        return Refusal.None;
    }

    /// <summary>What a full ship brings: the pay for its cargo, and what it has found on the way.</summary>
    public List<Goods> Pay(Farm farm) => [new Goods(Money.Coins, Earned(farm, farm.Harbour.Crates)), .. farm.Harbour.Finds];

    /// <summary>Sends a full ship off, and takes its pay.</summary>
    public Refusal Sail(Farm farm, long now, out List<Goods> pay)
    {
        pay = [];
        if (farm.Harbour.Stage != ShipStage.Docked || !farm.Harbour.Crates.TrueForAll(crate => crate.IsFull))
            return Refusal.Impossible;

        pay = Sell(farm);
        Leave(farm, now);
        return Refusal.None;
    }

    /// <summary>Guards another player's ship with one of its frigates.</summary>
    public Refusal GuardShip(Farm guard, Farm owner, int slot)
    {
        if (guard == owner
            || slot is < 1 or > Frigates
            || owner.Harbour.Stage != ShipStage.Docked
            || owner.Harbour.Guards.Exists(other => other.Slot == slot || other.Player == guard.Id))
            return Refusal.Impossible;

        owner.ChangePage(owner.Harbour, harbour => harbour.Guards.Add(new Guard(slot, guard.Id)));
        guard.Note(AchievementKind.ShipsGuarded);
        return Refusal.None;
    }

    /// <summary>Thanks a guard with a card, which can thank somebody else in turn.</summary>
    public Refusal Thank(Farm owner, Farm helper, int slot)
    {
        if (owner.Harbour.Guards.Find(guard => guard.Slot == slot) is not { IsThanked: false } guard || guard.Player != helper.Id)
            return Refusal.Impossible;

        if (owner.Count(ThankYouCard) == 0)
            return Refusal.NoCard;

        owner.Give(ThankYouCard, -1);
        helper.Give(ThankYouCard, 1);
        owner.ChangePage(owner.Harbour, harbour => harbour.Guards[harbour.Guards.IndexOf(guard)] = guard with { IsThanked = true });
        return Refusal.None;
    }

    /// <summary>Calls for guards. Not too often: people get tired of it.</summary>
    public Refusal Shout(Farm farm, long now)
    {
        if (farm.Harbour.Stage != ShipStage.Docked)
            return Refusal.Impossible;
        if (farm.Harbour.NextShoutAt > now)
            return Refusal.NotReady;

        farm.ChangePage(farm.Harbour, harbour => harbour.NextShoutAt = now + ShoutPause);
        return Refusal.None;
    }

    public static bool NeedsHelp(Farm farm) => farm.Harbour.Crates.Exists(crate => crate is { IsFull: false, AskedAt: > 0 });

    /// <summary>Pays for what is on board. A full ship brings all that it has promised, and counts as a voyage.</summary>
    private List<Goods> Sell(Farm farm)
    {
        List<Crate> sold = farm.Harbour.Crates.FindAll(crate => crate.IsFull);
        if (sold.Count == 0)
            return [];

        bool isFull = sold.Count == farm.Harbour.Crates.Count;
        List<Goods> pay = isFull ? Pay(farm) : [new Goods(Money.Coins, Earned(farm, sold))];
        foreach (Goods goods in pay)
            farm.Give(goods.Item, goods.Amount);
        farm.Note(AchievementKind.CoinsEarned, pay[0].Amount);
        if (isFull)
            farm.Note(AchievementKind.ShipsSent);
        return pay;
    }

    private static int Earned(Farm farm, IEnumerable<Crate> sold) => Math.Max(0, sold.Sum(crate => crate.Coins) - farm.Harbour.Lost);

    private static bool IsOpen(Farm farm) => farm.Buildings.Any(building => building.IsFinished && IsDock(building.Sn));

    // Ships are of the harbour's function too, but no farm begins with them.
    private static bool IsDock(int sn) => ConfFarm.Get(sn) is not null && ConfBuildingBasics.Get(sn)!.FunctionType == (int)BuildingFunctionEnum.Marina;

    private void Dock(Farm farm, long now) => farm.ChangePage(farm.Harbour, harbour =>
    {
        (harbour.Stage, harbour.Until) = (ShipStage.Docked, now + stay);
        harbour.Crates = harbour.NextCrates.Count > 0 ? harbour.NextCrates : Write(farm);
        harbour.NextCrates = [];
        harbour.Finds = [.. Enumerable.Range(0, FindsEach)
            .Select(_ => ConfShipReward.array[dice.Next(ConfShipReward.array.Count)].sn)
            .CountBy(item => item)
            .Select(find => new Goods(find.Key, find.Value))];
        (harbour.HelpsLeft, harbour.Lost) = (helps, 0);
    });

    private void Leave(Farm farm, long now) => farm.ChangePage(farm.Harbour, harbour =>
    {
        (harbour.Stage, harbour.Until) = (ShipStage.Away, now + voyage);
        harbour.Crates = [];
        harbour.NextCrates = Write(farm);
        harbour.Guards.Clear();
    });

    private List<Crate> Write(Farm farm)
    {
        List<ConfItem> known = demand.For(farm);
        int count = Math.Min(mostCrates, Math.Max(LeastCrates, farm.Player.Level / 2));
        List<Crate> crates = [];
        while (crates.Count < count && known.Count > 0)
        {
            ConfItem item = demand.Take(known);
            Goods wanted = Demand.Portion(farm, item, Demand.Worth(farm) * (0.6 + 0.8 * dice.NextDouble()));
            int value = item.price * wanted.Amount;
            crates.Add(new Crate(crates.Count + 1, wanted, value * coinPercent / 100, Math.Max(1, value * experiencePercent / 100)));
        }
        return crates;
    }

    private static Crate? Find(Farm farm, int id) => farm.Harbour.Stage == ShipStage.Docked ? farm.Harbour.Crates.Find(crate => crate.Id == id) : null;

    private static void Replace(Farm farm, Crate old, Crate changed) =>
        farm.ChangePage(farm.Harbour, harbour => harbour.Crates[harbour.Crates.IndexOf(old)] = changed);
}
