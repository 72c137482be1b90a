using BrixGame;

namespace Peers.Game.Rules;

/// <summary>The book of achievements: what a player has done is counted, and rewarded in three layers.</summary>
public sealed class AchievementRules(LevelRules levels)
{
    private const int Layers = 3;

    /// <summary>So many points for the first layer, twice as many for the second, and so on.</summary>
    private const int PointsALayer = 10;

    private static readonly Dictionary<int, AchievementKind> firsts = new()
    {
        [101] = AchievementKind.WheatHarvested,
        [301] = AchievementKind.EggsCollected,
        [302] = AchievementKind.MilkCollected,
        [501] = AchievementKind.BreadBaked,
    };

    /// <summary>Counts goods for which there is an achievement of their own.</summary>
    public static void NoteGoods(Farm farm, int item, int times)
    {
        if (firsts.TryGetValue(item, out AchievementKind deed))
            farm.Note(deed, times);
    }

    /// <summary>The achievements that a player of this level knows.</summary>
    public IEnumerable<ConfAchievementTerms> Book(Farm farm) => ConfAchievementTerms.array.Where(terms => terms.OpenLevel <= farm.Player.Level);

    /// <summary>The layer that the player works on, or whose reward waits; the last one when there is nothing left to do.</summary>
    public int Layer(Farm farm, AchievementKind deed) => Math.Min(Taken(farm, deed) + 1, Layers);

    public bool IsFinished(Farm farm, AchievementKind deed) => Taken(farm, deed) == Layers;

    /// <summary>Whether a reward waits.</summary>
    public bool IsReached(Farm farm, ConfAchievementTerms terms) =>
        !IsFinished(farm, Kind(terms)) && farm.Deeds.Counts.GetValueOrDefault(Kind(terms)) >= terms.Target[Layer(farm, Kind(terms)) - 1];

    public int Points(Farm farm) => farm.Deeds.Rewarded.Values.Sum(times => PointsALayer * times.Count * (times.Count + 1) / 2);

    /// <summary>Takes the reward of a layer that has been reached.</summary>
    public Refusal TakeReward(Farm farm, AchievementKind deed, long now)
    {
        if (ConfAchievementTerms.Get((int)deed) is not { } terms || !IsReached(farm, terms))
            return Refusal.Impossible;

        (int[] items, int[] amounts) = Layer(farm, deed) switch
        {
            1 => (terms.Awardtype1, terms.AwardNum1),
            2 => (terms.Awardtype2, terms.AwardNum2),
            _ => (terms.Awardtype3, terms.AwardNum3),
        };
        farm.ChangePage(farm.Deeds, deeds =>
        {
            deeds.Rewarded.TryAdd(deed, []);
            deeds.Rewarded[deed].Add(now);
        });
        farm.Changes.Deeds.Add(deed);
        foreach ((int item, int amount) in items.Zip(amounts))
            levels.Reward(farm, item, amount);
        return Refusal.None;
    }

    private static int Taken(Farm farm, AchievementKind deed) => farm.Deeds.Rewarded.GetValueOrDefault(deed)?.Count ?? 0;

    private static AchievementKind Kind(ConfAchievementTerms terms) => (AchievementKind)terms.sn;
}
