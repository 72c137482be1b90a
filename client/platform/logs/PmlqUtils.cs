/*
 * Builds a JSON record of a step, with the player's level at that moment, and hands it to
 * PlatformSDK. The overloads of SendCustomVoraLog form a chain: the first joins outcome, extra
 * text and time into one detail, the second looks up the step's name, and the third builds and
 * sends the record. A caller may enter at any of them.
 */
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Stage;

namespace BrixGame;

/// <summary>Reports the player's steps to the publisher, a small JSON record each.</summary>
[ForScripts]
public static class PmlqUtils
{
    private static readonly JsonSerializerOptions plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>
    /// CUSTOM_EVENT and DOWNRES_NET_ERROR have no name here and get the last arm's text with the
    /// enum name behind it.
    /// </summary>
    public static string GetActName(PMLQ_ACT_ID id) => id switch
    {
        PMLQ_ACT_ID.Check_Res_Update => "检测资源更新",
        PMLQ_ACT_ID.Net_Res_DownLoad => "更新资源",
        PMLQ_ACT_ID.Local_Res_PreLoad => "资源预加载",
        PMLQ_ACT_ID.SDK_Login => "SDK快登",
        PMLQ_ACT_ID.SDK_Login_Again => "SDK快登失败-再次重新登陆",
        PMLQ_ACT_ID.Net_Connect => "连接服务器",
        PMLQ_ACT_ID.Local_Res_Load => "加载资源",
        PMLQ_ACT_ID.Enter_Game => "进入游戏",
        PMLQ_ACT_ID.GATHER_PAY_INFO => "Google支付UI价格",
        PMLQ_ACT_ID.OPEN_GAME_PAY_UI => "打开支付页面",
        PMLQ_ACT_ID.OPEN_GAME_GIFT_BAG_UI => "打开礼包界面",
        PMLQ_ACT_ID.SDK_PAY_CALL_RESULT => "SDK支付回调",
        PMLQ_ACT_ID.SDK_INIT_RESULT => "SDK初始化结果",
        _ => "未知_actId:" + id,
    };

    public static void SendCustomVoraLog(PMLQ_ACT_ID id, PMLQ_DETAIL detail, string extra)
    {
        var seconds = ((float)Time.RealNow).ToString(CultureInfo.InvariantCulture);
        // At 12.5 seconds, begin without extra text gives "begin&12.5", and fail with "timeout"
        // gives "fail|timeout&12.5".
        SendCustomVoraLog(id, $"{detail}{(extra.Length > 0 ? "|" : "")}{extra}&{seconds}");
    }

    public static void SendCustomVoraLog(PMLQ_ACT_ID id, string detail) => SendCustomVoraLog(id, GetActName(id), detail);

    public static void SendCustomVoraLog(PMLQ_ACT_ID id, string name, string detail)
    {
        var record = new JsonObject
        {
            ["roleLevel"] = PlayerInfo.Instance.GetPlayerLevel(),
            ["roleVipLevel"] = 0,
            ["actId"] = (int)id,
            ["actName"] = name,
            ["detail"] = detail,
        };
        PlatformSDK.Instance.SendVoraLog("1003", "role-act", record.ToJsonString(plain), send: true);
    }
}
