/*
 * Turns static calls from the game into named calls on the host that was current when this
 * component was created. A call returns nothing; where there is an answer, it comes later through
 * HostActivity.SendMessage. The receiver picks its branch by the name, and HostServices also by
 * the number, order and types of the arguments, so a change here must be matched there. Several
 * names at the host differ from the method's own.
 */
using Stage;

namespace BrixGame;

/// <summary>The calls to the host, each by its name there. Without a host they do nothing. Answers come as callbacks.</summary>
public sealed class AndroidAgent : Component
{
    /// <summary>
    /// Static, so that the calls need no instance. It is null until OnCreate has run, and calls
    /// made before then are dropped without a word.
    /// </summary>
    private static IHostActivity? m_activity;

    protected override void OnCreate()
    {
        // Read once: a host that is set later is not noticed until such a component is created
        // again.
        m_activity = HostActivity.Current;
        if (m_activity is null)
            Log.Warn("The game has no host: neither logins nor purchases are possible.");
    }

    public static void InitSDK() => m_activity?.Call("InitSDK");

    public static void SetClientGameInfo(string storageHost, string listBucket, string chatBucket, string crashReportId, string dataFolder, string analyticsId) =>
        m_activity?.Call("SetClientGameInfo", storageHost, listBucket, chatBucket, crashReportId, dataFolder, analyticsId);

    public static void Login() => m_activity?.Call("login");

    /// <summary>
    /// HostServices reads these by position: price, currency, name and id come first, and
    /// deliverUrl is seventh. Price and currency are joined for display, so "5" and "EUR" become "5
    /// EUR". The other arguments are passed on but not read there.
    /// </summary>
    public static void SetPurchaseInfo(
        string price, string currencyType, string name, string id, string count, string description, string deliverUrl,
        string extra, string roleLevel, string roleVip) =>
        m_activity?.Call("setPurchaseInfo", price, currencyType, name, id, count, description, deliverUrl, extra, roleLevel, roleVip);

    public static void SwitchAccount() => m_activity?.Call("switchAccount");

    public static void userLogout() => m_activity?.Call("userLogout");

    /// <summary>
    /// HostServices answers this with the account page, where the player can bind, change or leave
    /// the account.
    /// </summary>
    public static void userAccount() => m_activity?.Call("userAccount");

    /// <summary>
    /// HostServices stops a voice that is playing before it records, and does not read the time.
    /// </summary>
    public static void StartRecordVoice(string user, string time) => m_activity?.Call("StartRecordVoice", user, time);

    /// <summary>
    /// The number goes as text because HostServices matches a string here; a bare int would match
    /// no branch. "0" becomes false for the recorder's End, and other texts become true, so 1 gives
    /// true.
    /// </summary>
    public static void EndRecordVoice(int cancel) => m_activity?.Call("EndRecordVoice", Text(cancel));

    public static void exitGame() => m_activity?.Call("exitGame");

    /// <summary>
    /// Goes by another name at the host, "ExitFromGame", and is a separate call from exitGame.
    /// </summary>
    public static void killGame() => m_activity?.Call("ExitFromGame");

    /// <summary>
    /// HostServices takes roleId, the fifth argument, as the player's number, and the recovery key
    /// is built from it. Until this call has come, that number is empty there.
    /// </summary>
    public static void SetGameInfo(string type, string serverName, string serverId, string roleName, string roleId, string roleLevel, string roleVip) =>
        m_activity?.Call("setGameInfo", type, serverName, serverId, roleName, roleId, roleLevel, roleVip);

    public static void GetChannelID() => m_activity?.Call("GetChannelID");

    /// <summary>
    /// HostServices shows the help page with the recovery key, so SetGameInfo should have told the
    /// role before.
    /// </summary>
    public static void OpenServiceQuestion() => m_activity?.Call("ServiceQuestion");

    public static void YingyongbaoLogin(string type) => m_activity?.Call("SetLoginType", type);

    public static void PlayVoice(string key) => m_activity?.Call("PlayVoice", key);

    public static void StopVoice() => m_activity?.Call("StopVoice");

    public static void SetIsSynVolume(bool flag) => m_activity?.Call("SetIsSynVolume", flag);

    /// <summary>
    /// In HostServices this sets the volume of the voice player, not of the recorder. The value
    /// must stay a float, as the branch matches that type.
    /// </summary>
    public static void SetRecordVolume(float volume) => m_activity?.Call("SetRecordVolume", volume);

    public static void EndVideo() => m_activity?.Call("EndVideo");

    public static void GetBatteryLevel() => m_activity?.Call("GetBatteryLevel");

    public static void GetDeviceInfo() => m_activity?.Call("GetDeviceInfo");

    public static void GetDeviceNetStatus() => m_activity?.Call("GetDeviceNetStatus");

    public static void RestartGame() => m_activity?.Call("restartApplication");

    public static void SendVoraLog(string id, string key, string json) => m_activity?.Call("SendVoraLog", id, key, json);

    public static void SendVoraSpecAttr(string json) => m_activity?.Call("SendSpecAttr", json);

    public static void SaveRecentList(string user, string list) => m_activity?.Call("SaveRecentList", user, list);

    public static void RequestRecentList(string user) => m_activity?.Call("RequestRecentList", user);

    /// <summary>
    /// The times go as ints, which HostServices matches by type. It passes on title, message and
    /// both times, but neither sound nor vibrate.
    /// </summary>
    public static void AddNotification(string title, string message, int seconds, int repeatSeconds, bool sound, bool vibrate) =>
        m_activity?.Call("AddNotification", title, message, seconds, repeatSeconds, sound, vibrate);

    public static void ClearNotification() => m_activity?.Call("ClearNotification");

    public static void GiftExchange(string code, string deliverUrl, string extra) => m_activity?.Call("GiftExchange", code, deliverUrl, extra);

    /// <summary>
    /// HostServices ignores the bucket and files by key alone, so the same key in two buckets is
    /// one file there. With append the bytes go behind what is kept, otherwise they replace it. The
    /// answer is "upload_file" with the key and "1" or "0".
    /// </summary>
    public static void UploadUserFile(string bucket, string key, string path, bool append) => m_activity?.Call("UploadUserFile", bucket, key, path, append);

    /// <summary>
    /// The answer is "download_file" with the same key, by which the caller can tell several
    /// downloads apart.
    /// </summary>
    public static void DownloadUserFile(string bucket, string key, string path) => m_activity?.Call("DownloadUserFile", bucket, key, path);

    public static void GetUserDevicePhoto(int type, int aspectX, int aspectY, int outputX, int outputY) =>
        m_activity?.Call("GetUserDevicePhoto", type, aspectX, aspectY, outputX, outputY);

    public static void GetServiceCode(string resourceVersion) => m_activity?.Call("GetServiceCode", resourceVersion);

    public static void CopyTextToClipboard(string text) => m_activity?.Call("copyTextToClipboard", text);

    public static void PlaySystemSound() => m_activity?.Call("Vibrate500");

    public static void SetSystemBrightness(bool isDark) => m_activity?.Call("ChangeLight", isDark);

    public static void SetPhoneBrightness(float brightness) => m_activity?.Call("SetScreenLight", brightness);

    public static void SaveImageToGallery(string path) => m_activity?.Call("SaveImageToGallery", path);

    public static void OnAnalyticsPay(string order, int amount, string payType) => m_activity?.Call("OnAnalyticsPay", order, amount, payType);

    public static void OnAnalyticsCreateRole(string roleName) => m_activity?.Call("OnAnalyticsCreateRole", roleName);

    /// <summary>
    /// The picture is a path; HostServices shares only its file name as the text, so "a/b.png"
    /// gives "b.png".
    /// </summary>
    public static void FBShareInfo(string picture) => m_activity?.Call("FBPhotoShare", picture);

    /// <summary>
    /// HostServices reads the title and content only; link and picture are passed on but unused
    /// there.
    /// </summary>
    public static void FBTextShare(string title, string content, string link, string picture) => m_activity?.Call("FBTextShare", title, content, link, picture);

    public static void FB_Authorize() => m_activity?.Call("FB_Authorize");

    public static void FB_Logout() => m_activity?.Call("FB_Logout");

    /// <summary>
    /// Shares a branch in HostServices with FB_GetFriendList_invitable; the name alone decides
    /// whether friends who play are asked for.
    /// </summary>
    public static void FB_GetFriendList() => m_activity?.Call("FB_GetFriendList");

    public static void FB_GetFriendList_invitable() => m_activity?.Call("FB_GetFriendList_invitable");

    /// <summary>
    /// HostServices answers this and FB_GetFriendList_previous with an empty list.
    /// </summary>
    public static void FB_GetFriendList_next() => m_activity?.Call("FB_GetFriendList_next");

    public static void FB_GetFriendList_previous() => m_activity?.Call("FB_GetFriendList_previous");

    /// <summary>
    /// The ids are one text joined by commas, as "11,12", and the name at the host lacks the FB
    /// prefix.
    /// </summary>
    public static void FB_Friend_Invitation(string title, string message, string ids) => m_activity?.Call("Friend_Invitation", title, message, ids);

    public static void Payment_SkuDetails(string productIds) => m_activity?.Call("Payment_SkuDetails", productIds);

    public static void Ad_Registration() => m_activity?.Call("Ad_Registration");

    public static void Ad_Login() => m_activity?.Call("Ad_Login");

    public static void Ad_TutorialComplete() => m_activity?.Call("Ad_TutorialComplete");

    public static void Ad_Purchase(string price, string currency) => m_activity?.Call("Ad_Purchase", price, currency);

    public static void Ad_Update() => m_activity?.Call("Ad_Update");

    public static void Ad_Level(string level) => m_activity?.Call("Ad_Level", level);

    /// <summary>
    /// Invariant, so that the host gets the same text whatever the language of the device.
    /// </summary>
    private static string Text(int number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
}
