/*
 * Passes the game's milestones, purchases, registration and logins on to the platform's
 * advertising calls, and notes them in the SDK's debug log. Only LogLevel depends on earlier
 * calls: it compares with lastLevel, which ClearGameData resets.
 */
using System.Globalization;

namespace BrixGame;

/// <summary>Tells the advertisers' services of what they are paid for: installs that play.</summary>
[ForScripts]
public static class AdUtil
{
    private const string Title = "[广告日志]";

    private static readonly int[] milestones = [5, 10, 15, 20, 25, 30, 35];
    /// <summary>
    /// Below 1 means that no level is known yet.
    /// </summary>
    private static int lastLevel = -1;

    /// <summary>Reports a milestone when the level rises to it. The first level after the start is only remembered.</summary>
    public static void LogLevel(int level)
    {
        SDKUtils.SDKDebug(Title, $"0-LogLevel = {level}_lastLevel = {lastLevel}");
        // After level 9, a 10 goes on and is reported as a milestone; a second 10 ends here. A
        // jump from 9 to 11 reports nothing, as only the level reached is looked up.
        if (lastLevel >= 1 && level <= lastLevel)
            return;

        if (lastLevel >= 1)
        {
            SDKUtils.SDKDebug(Title, $"1-LogLevel = {level}");
            if (milestones.Contains(level))
                PlatformSDK.Instance.Ad_Level(level.ToString(CultureInfo.InvariantCulture));
        }
        lastLevel = level;
    }

    public static void LogOpenApp()
    {
    }

    /// <summary>
    /// An opened order stays in the debug log; the platform hears of money only through
    /// LogPurchase.
    /// </summary>
    public static void LogOpenCharge(string id, string type, string currency, string price) =>
        SDKUtils.SDKDebug(Title, $"充值下单 . id =  {id}_contentType = {type}_currency = {currency}_price = {price}");

    public static void LogPurchase(string price, string currency)
    {
        SDKUtils.SDKDebug(Title, $"充值成功 . price =  {price}_currency = {currency}");
        PlatformSDK.Instance.Ad_Purchase(price, currency);
    }

    public static void LogRegist(string method)
    {
        SDKUtils.SDKDebug(Title, "注册 . ");
        PlatformSDK.Instance.Ad_Registration();
    }

    public static void LogCompletedGuide(string id, bool success, bool allOk)
    {
        SDKUtils.SDKDebug(Title, "完成新手引导 . ");
        PlatformSDK.Instance.Ad_TutorialComplete();
    }

    public static void LogLogin()
    {
        SDKUtils.SDKDebug(Title, "登录 . ");
        PlatformSDK.Instance.Ad_Login();
    }

    public static void LogUpdateRes()
    {
        SDKUtils.SDKDebug(Title, "资源更新 . ");
        PlatformSDK.Instance.Ad_Update();
    }

    /// <summary>
    /// The next level is then only remembered, so a different farm's level does not count as a
    /// rise.
    /// </summary>
    public static void ClearGameData() => lastLevel = -1;
}
