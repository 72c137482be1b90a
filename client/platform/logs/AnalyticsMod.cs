namespace BrixGame;

/// <summary>Tells the analytics service of what happens in the game.</summary>
public sealed class AnalyticsMod : BrixModule
{
    public override void Start()
    {
        base.Start();
        PlatformSDK.Instance.UseVelmoraLog = true;
    }

    [ForScripts]
    public static void onPlayerID(long id)
    {
        PlatformSDK.Instance.AnalyticsSetPlayerId(id);
        PlatformSDK.Instance.AnalyticsAccount!.GameServer = GameConfig.serverID;
    }

    [ForScripts]
    public static void onUserLeverup(int newLevel, int oldLevel) => PlatformSDK.Instance.AnalyticsAccount?.Level = newLevel;

    /// <summary>This edition sends no events of its own.</summary>
    public static void SendCustomEventLog(string id, string name, string detail)
    {
    }
}
