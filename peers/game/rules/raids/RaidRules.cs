using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Raids of the flying pig on other players' ships. Each one takes a stone, and a guard can ward it off.</summary>
public sealed class RaidRules
{
    private const int SlingStone = 703;
    private const long Day = 24 * 60 * 60_000;

    private readonly int stonesADay = GameTables.Number("RAID_STONES_A_DAY");
    private readonly int share = GameTables.Number("RAID_SHARE_PERCENT");

    /// <summary>How long no other raid finds a ship that was raided.</summary>
    public long Safety { get; } = GameTables.Number("RAID_SHIELD_SECONDS") * 1000L;

    /// <summary>How many raids are left. Every day there are some new ones.</summary>
    public int Left(Farm farm, long now)
    {
        if (farm.Harbour.StonesDay != now / Day)
        {
            farm.Give(SlingStone, Math.Max(0, stonesADay - farm.Count(SlingStone)));
            farm.ChangePage(farm.Harbour, harbour => harbour.StonesDay = now / Day);
        }
        return farm.Count(SlingStone);
    }

    /// <summary>Whether a ship can be found by raiders.</summary>
    public bool IsTarget(Farm farm, long now) => farm.Harbour.Stage == ShipStage.Docked && farm.Harbour.SafeUntil <= now;

    public bool IsGuarded(Farm farm) => farm.Harbour.Guards.Count > 0;

    /// <summary>Raids a ship: answers the coins, or none when a guard was there.</summary>
    public Refusal Attack(Farm raider, Farm owner, long now, out int coins)
    {
        coins = 0;
        if (!GameTables.IsOpen(FunctionKind.Raids, raider.Player.Level))
            return Refusal.LevelTooLow;
        if (Left(raider, now) == 0)
            return Refusal.NoTries;
        if (raider == owner || !IsTarget(owner, now))
            return Refusal.Impossible;

        raider.Give(SlingStone, -1);
        owner.ChangePage(owner.Harbour, harbour => harbour.Raiders[raider.Id] = harbour.Raiders.GetValueOrDefault(raider.Id) + 1);
        if (IsGuarded(owner))
        {
            owner.Note(AchievementKind.RaidsRepelled);
            return Refusal.None;
        }

        // The owner loses a little of the ship's pay, never what already lies in the purse.
        int stolen = (owner.Harbour.Crates.Where(crate => crate.IsFull).Sum(crate => crate.Coins) - owner.Harbour.Lost) * share / 100;
        owner.ChangePage(owner.Harbour, harbour => (harbour.Lost, harbour.SafeUntil) = (harbour.Lost + stolen, now + Safety));
        owner.Receive(MailRules.Write(LetterKind.ShipRaided, now));
        coins = stolen + (int)Demand.Prize(raider);
        raider.Give(Money.Coins, coins);
        raider.Note(AchievementKind.RaidsWon);
        raider.Note(AchievementKind.CoinsEarned, coins);
        return Refusal.None;
    }
}
