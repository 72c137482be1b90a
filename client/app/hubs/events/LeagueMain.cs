/*
 * Static hooks that connect the league screens: actions open panels or announce changes, and
 * functions return the player's own standing. RefreshType travels with ReFresh so that a handler
 * can tell which part to redraw.
 */
using msg;
using Utils;

namespace BrixGame.Events;

/// <summary>The league screens.</summary>
[ForScripts]
public static class LeagueMain
{
    public static SafeAction OnRequestTimeClear;
    public static SafeFunc<bool> IsInLeague;
    /// <summary>
    /// The handler gets a callback and hands the chosen number back through it, not as a return
    /// value.
    /// </summary>
    public static SafeAction<Action<int>> OpenChooseFlagPanel;
    public static SafeAction<Action<int>> OpenChooseLanguagePanel;
    public static SafeAction<DLeagueInfo> OpenJoinLeaguePanel;
    public static SafeAction<RefreshType> ReFresh;
    public static SafeAction OnLeagueDonateItemUpdate;
    public static SafeAction<SCLeagueDoDonate> OnDonateSuccess;
    public static SafeAction<DLeagueMemberInfo> OpenSetPositionPanel;
    /// <summary>
    /// May return null, so check before reading the member's data.
    /// </summary>
    public static SafeFunc<DLeagueMemberInfo?> GetMyPosition;
    public static SafeAction OnAskDonateSccess;
    public static SafeAction UpdateLeagueDonates;

    /// <summary>What the league screens have to show anew.</summary>
    public enum RefreshType
    {
        /// <summary>
        /// Numbers are explicit, so reordering members changes no value.
        /// </summary>
        LeagueInfo = 0,
        LeagueApplication = 1,
        LeagueMember = 2,
        SearchLeague = 3,
        LeagueJoin = 4,
        LeagueJoinOrKickout = 5,
    }
}
