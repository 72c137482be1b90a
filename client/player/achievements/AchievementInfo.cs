using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>One achievement with the values before its last change. The scripts make it and keep it.</summary>
/// <remarks>An achievement has three layers, each with a target and a reward of its own.</remarks>
[ForScripts]
public sealed class AchievementInfo
{
    private const long NoSn = -100;

    private readonly Dictionary<int, List<AwardInfo>> dictAwardInfos = [];
    private DAchievement dInfoBeforeChange = new();
    private DAchievement? dInfo;

    /// <summary>The record. One that is set changes only the values that it carries.</summary>
    public DAchievement? DInfo
    {
        get => dInfo;
        set
        {
            if (value is not null)
                Remember(dInfo ?? value);
            if (value is null || dInfo is null)
                dInfo = value;
            else
                Merge(value, dInfo);
        }
    }

    public DAchievement LastDInfo => dInfoBeforeChange;

    public long Sn => dInfo?.Sn ?? NoSn;

    public ConfAchievementTerms? ConfAchievement => Sn > NoSn ? ConfAchievementTerms.Get((int)Sn) : null;

    /// <summary>What the present layer asks for, in words.</summary>
    public string? Des => ConfAchievement is not { } terms ? null : dInfo!.Layer switch
    {
        1 => terms.Describe1,
        2 => terms.Describe2,
        3 => terms.Describe3,
        _ => "",
    };

    /// <summary>What the present layer asks for; -1 when that is unknown.</summary>
    public int TargetValue => ConfAchievement?.Target is { } targets && dInfo!.Layer >= 1 && dInfo.Layer <= targets.Length ? targets[dInfo.Layer - 1] : -1;

    public float ProgressPCT => (float)(dInfo?.Progress ?? 0) / TargetValue;

    public string Time => dInfo is null ? "null data" : DayOf(dInfo);

    /// <summary>Whether a layer has just been reached.</summary>
    public bool IsCanShowTips => dInfo is { State: EAchievementState.UNRECEIVED }
        && (dInfo.Layer != dInfoBeforeChange.Layer || dInfoBeforeChange.State != EAchievementState.UNRECEIVED);

    public bool IsLayerSpan => dInfo?.Layer > dInfoBeforeChange.Layer;

    public List<AwardInfo>? GetAwardInfoByLayer() => dInfo is null ? null : GetAwardInfoByLayer(dInfo.Layer);

    /// <summary>The reward of a layer; none when the table has no sound one.</summary>
    public List<AwardInfo>? GetAwardInfoByLayer(int layer)
    {
        if (ConfAchievement is not { } terms)
            return null;
        if (dictAwardInfos.TryGetValue(layer, out var known))
            return known;

        var (items, counts) = layer switch
        {
            1 => (terms.Awardtype1, terms.AwardNum1),
            2 => (terms.Awardtype2, terms.AwardNum2),
            3 => (terms.Awardtype3, terms.AwardNum3),
            _ => ([], []),
        };
        if (items.Length == 0 || items.Length != counts.Length)
            return null;
        return dictAwardInfos[layer] = [.. items.Zip(counts, static (item, count) => new AwardInfo { sn = item, num = count })];
    }

    public void destroy()
    {
        (dInfo, dInfoBeforeChange) = (null, new DAchievement());
        foreach (var awards in dictAwardInfos.Values)
        {
            awards.ForEach(static award => award.destroy());
            awards.Clear();
        }

        dictAwardInfos.Clear();
    }

    internal static string DayOf(DAchievement record) => DateTime.UnixEpoch.AddMilliseconds(record.Time).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    private static void Merge(DAchievement change, DAchievement held)
    {
        if (change.HasLayer)
            held.Layer = change.Layer;
        if (change.HasProgress)
            held.Progress = change.Progress;
        if (change.HasSn)
            held.Sn = change.Sn;
        if (change.HasState)
            held.State = change.State;
        if (change.HasTime)
            held.Time = change.Time;
    }

    private void Remember(DAchievement record)
    {
        var before = dInfoBeforeChange;
        (before.Sn, before.State, before.Time, before.Progress, before.Layer) = (record.Sn, record.State, record.Time, record.Progress, record.Layer);
    }
}
