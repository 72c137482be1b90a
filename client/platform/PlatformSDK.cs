/*
 * Passes the game's requests to the host through AndroidAgent and holds the account data that the
 * game server's login needs. Init puts up the listener for the host's callbacks, hands over the
 * keys, sets up crash reports and asks for the channel. The request methods return nothing; what
 * the host answers comes later, through the callback objects. Analytics has a state of its own:
 * OnForeGround and OnBackGround open and close a session, which needs ServiceId. LoginModScript
 * queues Login and, once connected, reads Uid, Token and DClientLocatConfig for its message to the
 * game server.
 */
using System.Globalization;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The game's one door to the publisher's SDK: the player's account, and an operation for every request. Answers come as callbacks.</summary>
[ForScripts]
public sealed class PlatformSDK
{
    public const string ENTER_GAME = "进入游戏";

    /// <summary>
    /// The value of ServerName that makes AnalyticsStart choose the app store's analytics id.
    /// </summary>
    private const string AppStore = "appstore";

    /// <summary>
    /// True while an analytics session is open; it keeps a repeated AnalyticsStart from opening a
    /// second one.
    /// </summary>
    private bool _bStart;

    private PlatformSDK()
    {
    }

    /// <summary>
    /// The private constructor leaves this as the one instance, so its account data outlasts a
    /// logout or a change of scene until somebody overwrites it.
    /// </summary>
    public static PlatformSDK Instance { get; } = new();

    public string ChannelId { get; set; } = "";

    /// <summary>
    /// While this is empty, AnalyticsStart does nothing.
    /// </summary>
    public string ServiceId { get; set; } = "";

    public string ServiceCode { get; set; } = "";

    public string OpId { get; set; } = "";

    public string LocaleId { get; set; } = "";

    /// <summary>The account's id; empty before the first login.</summary>
    public string Uid { get; set; } = "";

    /// <summary>What proves the account to the game server. Never logged.</summary>
    public string Token { get; set; } = "";

    public string UserName { get; set; } = "";

    /// <summary>The device and channel, as the login tells them to the game server.</summary>
    public DClientConfig DClientLocatConfig { get; } = new();

    public string ServerName { get; set; } = "";

    public bool ShowDeviceCallbackLog { get; set; }

    /// <summary>
    /// When false, SendVoraLog passes on only the entries whose caller insists with send.
    /// </summary>
    public bool UseVelmoraLog { get; set; }

    /// <summary>
    /// Stays Other until a login sets it; LoginModScript sets FB when the publisher has changed the
    /// account without a new login.
    /// </summary>
    public LOGIN_ACCOUNT_TYPE CurLoginAccountType { get; set; } = LOGIN_ACCOUNT_TYPE.Other;

    public bool IsLoginOk { get; set; }

    /// <summary>
    /// Null until AnalyticsSetPlayerId is called; each call puts a new account in its place.
    /// </summary>
    public AnalyticsAccount? AnalyticsAccount { get; private set; }

    /// <summary>The service that hears of errors; tests put their own here.</summary>
    internal ICrashReport CrashReport { get; set; } = new LocalCrashReport();

    /// <summary>Opens the way back from the host and asks it for the channel: the start of the game goes on with the answer.</summary>
    public void Init(string serverName)
    {
        ShowDeviceCallbackLog = false;
        ServerName = serverName;
        // Drops a token left from an earlier start, so that it cannot be sent for the next login.
        // Uid and UserName stay as they are.
        Token = "";

        // The listener must stand before GetChannelID asks, or the host's answer would find nobody
        // to take it.
        var listener = new SceneObject(HostActivity.Listener);
        listener.Add<AndroidAgent>();
        listener.Add<ChatCallbackMessage>();
        listener.Add<PlatformCallbackMessage>();
        listener.KeepAcrossScenes();

        initKey();
        initCrashReport();
        GetChannelID();
    }

    /// <summary>Tells the host which storage, crash reports and analytics are this game's.</summary>
    public void initKey() => AndroidAgent.SetClientGameInfo(
        SDKConfig.ALi_HostName, SDKConfig.ALi_BucketListName, SDKConfig.ALi_BucketChatName, SDKConfig.CrashReport_ID_Android, Folders.Data, SDKConfig.Analytics_androidID);

    public void initCrashReport()
    {
        // The mode, the lowest level to report and the behaviour after an exception are set before
        // Init starts the service; the handler for exceptions is switched on last, when there is a
        // service to report to.
        CrashReport.SetDebugMode(false);
        CrashReport.ReportLogFrom(LogLevel.Error);
        CrashReport.SetQuitsAfterException(false);
        CrashReport.Init(SDKConfig.CrashReport_ID_Android);
        CrashReport.EnableExceptionHandler();
    }

    public void GetChannelID() => AndroidAgent.GetChannelID();

    public void OnForeGround() => AnalyticsStart();

    public void OnBackGround() => AnalyticsEnd();

    public void AnalyticsStart()
    {
        // Without a ServiceId no session is opened and _bStart stays false, so a later call, made
        // once the id is known, can still open it.
        if (ServiceId.Length == 0)
            return;

        if (!_bStart)
        {
            // A ServerName of exactly "appstore" takes the app store's id; any other, the empty
            // one included, takes the Android id.
            Analytics.Start(ServerName == AppStore ? SDKConfig.Analytics_appstoreID : SDKConfig.Analytics_androidID, ServiceId);
            // Comes after Start so that the event falls into the new session. It is sent once for
            // each session, not once for each run of the game.
            AnalyticsOnEnterGameEvent("初始化", "开始");
        }
        _bStart = true;
    }

    public void AnalyticsEnd()
    {
        // Clearing the flag lets the next OnForeGround open a new session, which reports the enter
        // event again.
        _bStart = false;
        Analytics.End();
    }

    /// <summary>
    /// The event's name is fixed to ENTER_GAME; id and value become its single parameter, as "初始化"
    /// with "开始" does in AnalyticsStart.
    /// </summary>
    public void AnalyticsOnEnterGameEvent(string id, string value) => AnalyticsOnEvent(ENTER_GAME, new Dictionary<string, object> { [id] = value });

    public void AnalyticsSetPlayerId(long id) =>
        AnalyticsAccount = new AnalyticsAccount(id.ToString(CultureInfo.InvariantCulture)) { Type = AnalyticsAccount.Kind.Registered };

    public void AnalyticsOnEvent(string actionId, Dictionary<string, object> parameters) => Analytics.Tell(actionId, parameters);

    public void Login() => AndroidAgent.Login();

    public void YingyongbaoLogin(string type) => AndroidAgent.YingyongbaoLogin(type);

    public void Logout() => AndroidAgent.userLogout();

    public void SwitchAccount() => AndroidAgent.SwitchAccount();

    public void OpenPlatCenter() => AndroidAgent.userAccount();

    public void OpenServiceQuestion() => AndroidAgent.OpenServiceQuestion();

    /// <summary>Tells the publisher who plays. Types: 1 a new player, 2 a login.</summary>
    public void SetGameInfo(int type, string roleName, string userId, string userLv, string userVipLv, string serverId, string serverName)
    {
        // Converted first, so that the log and the host get the same form of the name.
        roleName = SDKUtils.GetUtf8String(roleName);
        SDKUtils.SDKDebug("SDK.SetGameInfo", $"type:{type}_玩家名:{roleName}_Id:{userId}_等级:{userLv}_ServerId:{serverId}_ServerName:{serverName}");
        AndroidAgent.SetGameInfo(type.ToString(CultureInfo.InvariantCulture), serverName, serverId, roleName, userId, userLv, userVipLv);
        // From here on, crash reports carry the player whom the host was told of.
        CrashReport.SetUserId(userId);
        // Only types 1 and 2 count for advertising; any other type still reaches the host and the
        // crash reports.
        if (type == 2)
            AdUtil.LogLogin();
        else if (type == 1)
            AdUtil.LogRegist("");
    }

    /// <summary>
    /// Only the item's name and description go through GetUtf8String; the price, ids, numbers and
    /// URL are passed on as given.
    /// </summary>
    public void PurchaseInfo(
        string price, string currencyType, string propName, string propId, string propNum, string propDescribe,
        string deliverUrl, string extendParams, string roleLvl, string roleVip) =>
        AndroidAgent.SetPurchaseInfo(
            price, currencyType, SDKUtils.GetUtf8String(propName), propId, propNum, SDKUtils.GetUtf8String(propDescribe),
            deliverUrl, extendParams, roleLvl, roleVip);

    public void Payment_SkuDetails(string productIds) => AndroidAgent.Payment_SkuDetails(productIds);

    public void GiftExchange(string giftCode, string deliverUrl, string extendParams) => AndroidAgent.GiftExchange(giftCode, deliverUrl, extendParams);

    public void StartRecordVoice(long usrId)
    {
        var now = Time.Calendar.GetLocalNow();
        // The second argument is the local time without leading zeros or a date: 09:05:07 gives
        // "9_5_7". The invariant culture keeps the digits alike on every device.
        AndroidAgent.StartRecordVoice(SDKUtils.Convert10To32(usrId), string.Create(CultureInfo.InvariantCulture, $"{now.Hour}_{now.Minute}_{now.Second}"));
    }

    /// <param name="cancel">1 throws the recording away, 0 uploads it.</param>
    public void EndRecordVoice(int cancel) => AndroidAgent.EndRecordVoice(cancel);

    public void PlayVoice(string key) => AndroidAgent.PlayVoice(key);

    public void StopPlayingVoice() => AndroidAgent.StopVoice();

    public void SetIsSynVolume(bool flag) => AndroidAgent.SetIsSynVolume(flag);

    public void SetRecordVolume(float value) => AndroidAgent.SetRecordVolume(value);

    public void GetBatteryLevel() => AndroidAgent.GetBatteryLevel();

    public void GetDeviceInfo() => AndroidAgent.GetDeviceInfo();

    public void GetDeviceNetStatus() => AndroidAgent.GetDeviceNetStatus();

    public void CopyTextToClipboard(string copyText) => AndroidAgent.CopyTextToClipboard(copyText);

    public void PlaySystemSound() => AndroidAgent.PlaySystemSound();

    public void SetSystemBrightness(bool isDark) => AndroidAgent.SetSystemBrightness(isDark);

    public void SetPhoneBrightness(float value) => AndroidAgent.SetPhoneBrightness(value);

    public void SaveImageToGallery(string path) => AndroidAgent.SaveImageToGallery(path);

    public void GetUserDevicePhoto(int type, int aspectX, int aspectY, int outputX, int outputY) => AndroidAgent.GetUserDevicePhoto(type, aspectX, aspectY, outputX, outputY);

    /// <summary>
    /// Asks the host only for a restart, whatever the name suggests; the ways out are EndGame and
    /// KillGame.
    /// </summary>
    public void EndOrRestartGame() => AndroidAgent.RestartGame();

    /// <summary>Asks the player whether to leave; the host answers when it is so.</summary>
    public void EndGame() => AndroidAgent.exitGame();

    public void KillGame() => AndroidAgent.killGame();

    public void SendVoraLog(string logid, string logkey, string logvaljson, bool send)
    {
        // An entry is dropped only when both flags are false, and then it does not reach the debug
        // log either.
        if (!UseVelmoraLog && !send)
            return;

        SDKUtils.SDKDebug("SendVoraLog", $"{logid}_{logkey}_{logvaljson}");
        AndroidAgent.SendVoraLog(logid, logkey, logvaljson);
    }

    public void SendVoraSpecAttr(string valjson) => AndroidAgent.SendVoraSpecAttr(valjson);

    public void RequestRecentList(string uid)
    {
        // Uid is empty before the first login, and a list without an owner is not asked for; no
        // callback follows then. SaveRecentList keeps the same rule.
        if (uid.Length > 0)
            AndroidAgent.RequestRecentList(uid);
    }

    public void SaveRecentList(string uid, string list)
    {
        if (uid.Length > 0)
            AndroidAgent.SaveRecentList(uid, list);
    }

    public void UploadUserFile(string bucketName, string fileKey, string filePath, bool append) => AndroidAgent.UploadUserFile(bucketName, fileKey, filePath, append);

    public void DownloadUserFile(string bucketName, string fileKey, string localFilePath) => AndroidAgent.DownloadUserFile(bucketName, fileKey, localFilePath);

    public void FBShareInfo(string imgPath)
    {
        SDKUtils.SDKDebug("FB", nameof(FBShareInfo));
        AndroidAgent.FBShareInfo(imgPath);
    }

    public void FBTextShare(string title, string content, string linkUrl, string pictureUrl)
    {
        SDKUtils.SDKDebug("FB", nameof(FBTextShare));
        AndroidAgent.FBTextShare(title, content, linkUrl, pictureUrl);
    }

    public void FB_GetFriendList()
    {
        SDKUtils.SDKDebug("FB", nameof(FB_GetFriendList));
        AndroidAgent.FB_GetFriendList();
    }

    public void FB_GetFriendList_invitable()
    {
        SDKUtils.SDKDebug("FB", nameof(FB_GetFriendList_invitable));
        AndroidAgent.FB_GetFriendList_invitable();
    }

    /// <summary>
    /// No position is passed, so the place in the list is kept on the other side of AndroidAgent;
    /// this class cannot tell whether a further page exists.
    /// </summary>
    public void FB_GetFriendList_next()
    {
        SDKUtils.SDKDebug("FB", nameof(FB_GetFriendList_next));
        AndroidAgent.FB_GetFriendList_next();
    }

    public void FB_GetFriendList_previous()
    {
        SDKUtils.SDKDebug("FB", nameof(FB_GetFriendList_previous));
        AndroidAgent.FB_GetFriendList_previous();
    }

    /// <param name="fbId">One id, or several with commas between.</param>
    public void FB_Friend_Invitation(string title, string msg, string fbId)
    {
        // Only the method's name is logged, not the invited ids or the text.
        SDKUtils.SDKDebug("FB", nameof(FB_Friend_Invitation));
        AndroidAgent.FB_Friend_Invitation(title, msg, fbId);
    }

    public void AnalyticsAppCpaOnPay(string orderid, int total, string name) => AndroidAgent.OnAnalyticsPay(orderid, total, "android");

    public void AnalyticsAppCpaOnCreateRole(string heroName) => AndroidAgent.OnAnalyticsCreateRole(heroName);

    public void Ad_Registration() => AndroidAgent.Ad_Registration();

    public void Ad_Login() => AndroidAgent.Ad_Login();

    public void Ad_TutorialComplete() => AndroidAgent.Ad_TutorialComplete();

    public void Ad_Update() => AndroidAgent.Ad_Update();

    public void Ad_Purchase(string price, string currency) => AndroidAgent.Ad_Purchase(price, currency);

    /// <summary>
    /// Accepts a bare number or a finished name: "12" becomes "level12", while "level12" stays as
    /// it is. The comparison is ordinal, so case counts and "Level12" would get the prefix as well.
    /// </summary>
    public void Ad_Level(string level) => AndroidAgent.Ad_Level(level.StartsWith("level", StringComparison.Ordinal) ? level : "level" + level);

    public void ShareSocialContent(string titleTxt, string shareTxt, string imgUrl, string titleUrl, string siteUrl)
    {
    }

    public void GetServiceCode(string gameResVersion)
    {
    }

    public void WriteReview(string appID)
    {
    }
}
