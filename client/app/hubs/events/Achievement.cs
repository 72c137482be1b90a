/*
 * Static hooks that join achievement logic to its screens: actions carry results, refresh notices
 * and award requests, while functions let a caller read the current state from whichever code has
 * registered a handler. No state is kept here.
 */
using msg;
using Utils;

namespace BrixGame.Events;

/// <summary>The achievement screen.</summary>
[ForScripts]
public static class Achievement
{
    public static SafeAction<List<DAchievement>> OnActGetAwardResult;
    public static SafeAction<AchievementInfo> OnActUpdateResult;
    public static SafeAction OnActUpdateBunttonSwitch;
    /// <summary>
    /// Null is a possible answer, so a caller must test the dictionary before looking up an id.
    /// </summary>
    public static SafeFunc<Dictionary<long, AchievementInfo>?> DictAchievement;
    public static SafeFunc<int> CurCompletenessValue;
    public static SafeFunc<int> TotalValue;
    public static SafeFunc<int> Point;
    public static SafeFunc<bool> IsShowFBShare;
    public static SafeFunc<bool> IsCanOneKeyGet;
    public static SafeFunc<long> ShareTime;
    public static SafeAction<int> SendAchievementGetAwardMsg;
}
