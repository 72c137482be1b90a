using System.Globalization;

namespace BrixGame;

/// <summary>A kind of building in the shop: how many stand already, how many more may, and what the next one costs.</summary>
[ForScripts]
public class BuildConfig
{
    private const int Day = 86400, Hour = 3600, Minute = 60;

    private readonly HashSet<long> BuildId = [];
    private int checkLevel = -1;
    private int LimitCount = -1;
    private bool isUserCancleRedPoint;

    public BuildConfig(int sn)
    {
        ConfLimit = ConfBuildingLimit.Get(sn);
        ConfBasics = ConfBuildingBasics.Get(sn);
        CreateTimeStr = Format(ConfLimit?.time ?? 0);
    }

    public ConfBuildingBasics? ConfBasics { get; }

    public ConfBuildingLimit? ConfLimit { get; }

    public int SN => ConfLimit?.sn ?? 0;

    /// <summary>How long its construction takes, such as "02m 05s".</summary>
    public string CreateTimeStr { get; }

    /// <summary>How many are in storage.</summary>
    public int InStockCount { get; set; }

    /// <summary>The page of the shop.</summary>
    public int BuildListTypeSn { get; set; }

    /// <summary>How many stand on the farm.</summary>
    public int Count { get; set; }

    public bool FenceBuild => (BuildingType.BuildingFunctionEnum)(ConfBasics?.FunctionType ?? 0)
        is BuildingType.BuildingFunctionEnum.DecorationsBuild
        or (>= BuildingType.BuildingFunctionEnum.DecorationsFenceStart and <= BuildingType.BuildingFunctionEnum.DecorationsFenceEnd);

    private static int PlayerLevel => Events.PlayerInfoEvent.GetPlayerLevel.SafeInvoke();

    /// <summary>Whether the player's level decides how many there may be.</summary>
    private bool DependsOnLevel => ConfLimit?.Precondition == 1;

    public void ClearInfo()
    {
        Count = 0;
        BuildId.Clear();
    }

    public void AddOnce(long buildId)
    {
        if (BuildId.Add(buildId))
            Count++;
    }

    public void SubOnce(long buildid)
    {
        if (BuildId.Remove(buildid))
            Count--;
    }

    /// <summary>How many there may be at the player's level.</summary>
    public int GetLimitCount()
    {
        var level = PlayerLevel;
        if (checkLevel == level && LimitCount != -1)
            return LimitCount;

        if (!DependsOnLevel)
            return 0;

        var steps = ConfLimit!.PreconditionValue.TakeWhile(needed => needed <= level).Count();
        if (steps == 0)
            return 0;

        (checkLevel, LimitCount) = (level, ConfLimit.Limit.ElementAtOrDefault(steps - 1));
        return LimitCount;
    }

    public bool IsLockBuild() => DependsOnLevel && PlayerLevel < GetUnLockLevel();

    public int GetUnLockLevel() => ConfLimit.First(nameof(ConfBuildingLimit.PreconditionValue), static limit => limit.PreconditionValue);

    /// <summary>The price of the next one.</summary>
    public int GetBuildExpend()
    {
        if (ConfLimit is not { Value.Length: > 0 } limit)
            return 0;

        var step = 0;
        while (step + 1 < limit.Limit.Length && Count >= limit.Limit[step])
            step++;
        return limit.Value[Math.Min(step, limit.Value.Length - 1)];
    }

    /// <summary>Reports its red point, unless the player has seen it.</summary>
    public void CheckRedPoint()
    {
        if (IsShowRedPoint())
            Events.Building.MakeRedPointChg.SafeInvoke(1);
    }

    public bool IsShowRedPoint() => !isUserCancleRedPoint && Count < GetLimitCount();

    /// <summary>The player has seen the red point.</summary>
    public void UserCancleRedPoint()
    {
        var wasShown = IsShowRedPoint();
        isUserCancleRedPoint = true;
        if (wasShown)
            Events.Building.MakeRedPointChg.SafeInvoke(-1);
    }

    /// <summary>The two largest units that count.</summary>
    private static string Format(int seconds)
    {
        var (hours, minutes, rest) = (seconds % Day / Hour, seconds % Hour / Minute, seconds % Minute);
        if (seconds >= Day)
            return string.Create(CultureInfo.InvariantCulture, $"{seconds / Day}d ") + (hours > 0 ? $"{hours:D2}h" : "");

        var text = hours > 0 ? $"{hours:D2}h " : "";
        if (minutes > 0)
            text += $"{minutes:D2}m ";
        if (rest > 0 && seconds < Hour)
            text += $"{rest:D2}s";
        return text;
    }
}
