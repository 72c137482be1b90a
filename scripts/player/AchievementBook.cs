/*
 * Keeps the achievement records from the server in one dictionary and answers the screens'
 * questions about them through Events.Achievement. A whole list arrives in Open, which removes,
 * updates and creates entries until they match it; single changes arrive in Change, which also
 * queues what is to be announced. Update takes from that queue, at most one entry a frame, and
 * shows a banner. Forget empties the dictionary and the counts when game data is cleared.
 */
using msg;

namespace BrixGame;

/// <summary>The player's achievements, as the server tells of them. Those that are reached are announced one after the other.</summary>
public sealed class AchievementBook : BrixModule
{
    private const string Banner = "UI-ChengJiuTips";

    /// <summary>What the server calls the button that shares.</summary>
    private const int ShareButton = 1;

    /// <summary>Seconds from one banner to the next: its own time, and a breath.</summary>
    private const float BannerSeconds = 3.6f;

    /// <summary>
    /// Keyed by the record's Sn. An entry stays the same object while its record is replaced, so
    /// whoever holds one sees the new state.
    /// </summary>
    private readonly Dictionary<long, AchievementInfo> entries = [];
    /// <summary>
    /// Holds the same objects as entries, so a record may have moved on by the time its turn comes.
    /// </summary>
    private readonly Queue<AchievementInfo> unannounced = [];
    private int finished, total, points, button;
    private long sharedAt;
    /// <summary>
    /// Measured in realtime since startup. It begins at 0, so the first banner need not wait.
    /// </summary>
    private float nextBannerAt;

    public override void Start()
    {
        Events.Achievement.DictAchievement += () => entries;
        Events.Achievement.CurCompletenessValue += () => finished;
        Events.Achievement.TotalValue += () => total;
        Events.Achievement.Point += () => points;
        Events.Achievement.ShareTime += () => sharedAt;
        Events.Achievement.IsCanOneKeyGet += IsRewardWaiting;
        Events.Achievement.IsShowFBShare += () => button == ShareButton && !IsRewardWaiting();
        Events.Achievement.SendAchievementGetAwardMsg += static sn => Server.Send(new CSAchievementGetReward { Sn = sn });
        Events.Game.ClearGameData += Forget;
        Server.On<SCAchievementList>(Open);
        Server.On<SCAchievementUpdate>(Change);
        Server.On<SCAchievementGetReward>(HasCollected);
        Server.On<SCSyncAchievementButton>(notice => SwitchButton(notice.Type, notice.Time));
    }

    public override void Update()
    {
        if (unannounced.Count == 0 || TimeUtil.RealtimeSinceStartup < nextBannerAt)
            return;

        var reached = unannounced.Dequeue();
        // The reward may have been collected while the entry waited. It is then dropped without
        // setting nextBannerAt, and the next one gets its turn a frame later.
        if (reached.DInfo?.State != EAchievementState.UNRECEIVED)
            return;

        nextBannerAt = TimeUtil.RealtimeSinceStartup + BannerSeconds;
        Functions.UI.ShowUI(Banner, reached);
    }

    /// <summary>The screen lets all layers up to a record's fly, so only the last record of an achievement is passed on.</summary>
    private static void HasCollected(SCAchievementGetReward reply) =>
        Events.Achievement.OnActGetAwardResult.SafeInvoke((reply.RewardList ?? []).GroupBy(static reward => reward.Sn).Select(static layers => layers.Last()).ToList());

    private bool IsRewardWaiting() => entries.Values.Any(static entry => entry.DInfo?.State == EAchievementState.UNRECEIVED);

    /// <summary>After a lost line the book comes again; a screen that is open keeps its entries.</summary>
    private void Open(SCAchievementList book)
    {
        (finished, total, points) = (book.Finish, book.Total, book.Point);
        var records = book.AchievementList ?? [];
        // With entries 1, 2, 3 and a list of 2, 3, 4, only 1 is removed; 2 and 3 keep their
        // objects and 4 is created below. ToList fixes the keys before Remove changes the
        // dictionary.
        foreach (var gone in entries.Keys.Except(records.Select(static record => record.Sn)).ToList())
            Remove(gone);
        foreach (var record in records)
            Take(record);
        // Comes last, because its event makes listeners ask IsRewardWaiting, which must see the
        // new entries.
        SwitchButton(book.Type, book.Time);
    }

    /// <summary>
    /// Counts that the message leaves out keep their old value.
    /// </summary>
    private void Change(SCAchievementUpdate change)
    {
        (finished, total, points) = (change.HasFinish ? change.Finish : finished, change.HasTotal ? change.Total : total, change.HasPoint ? change.Point : points);
        foreach (var record in change.AchievementList ?? [])
        {
            // Without a type, or with any but DEL, the record is added or replaced.
            if (change.HasType && change.Type == ESyncType.DEL)
                Remove(record.Sn);
            else if (Take(record) is { IsCanShowTips: true } reached)
                unannounced.Enqueue(reached);
        }

        Events.Achievement.OnActUpdateBunttonSwitch.SafeInvoke();
    }

    private AchievementInfo Take(DAchievement record)
    {
        if (!entries.TryGetValue(record.Sn, out var entry))
            entries[record.Sn] = entry = new AchievementInfo();
        // The record is replaced whole, not merged field by field.
        entry.DInfo = record;
        Events.Achievement.OnActUpdateResult.SafeInvoke(entry);
        return entry;
    }

    private void Remove(long sn)
    {
        if (entries.Remove(sn, out var entry))
            entry.destroy();
    }

    private void SwitchButton(int type, long time)
    {
        (button, sharedAt) = (type, time);
        Events.Achievement.OnActUpdateBunttonSwitch.SafeInvoke();
    }

    private void Forget()
    {
        foreach (var sn in entries.Keys.ToList())
            Remove(sn);
        (finished, total, points, button) = (0, 0, 0, 0);
    }
}
