using Utils;

namespace BrixGame.Events;

/// <summary>The flag and the achievement animation of the main house.</summary>
[ForScripts]
public static class MainHouse
{
    public static SafeAction<bool> SetFlagInfo;
    public static SafeAction<bool> ShowAchievementAni;
}
