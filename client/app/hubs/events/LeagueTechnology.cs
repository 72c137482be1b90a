/*
 * One static query finds the upgrade row for a skill; callers must handle null.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>Upgrades of league technology.</summary>
[ForScripts]
public static class LeagueTechnology
{
    public static SafeFunc<ConfTechnologySkills, int, bool, ConfTechnologyUpgrade?> GetConfTechnologyUpgrade;
}
