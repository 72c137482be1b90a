/*
 * Turns the answers raised by the hooks of Velmora and Chat into account state, settings and game
 * events, once Start has attached the handlers. Handlers read an answer through Result, Text, Has
 * and TryNumber, which turn absent values into failures or empty texts. A good login stores the
 * account in PlatformSDK and then asks for the game connection; a failed one goes through
 * LoginAgain, which counts in loginAgainCount. The two friend lists set isLastFriendListOfPlayers,
 * which decides how the pages that follow are marked.
 */
using System.Globalization;
using System.Text.Json;
using BrixGame.Events;
using BrixGame.SDKFunctions;
using Stage;
using Parameters = System.Collections.Generic.Dictionary<string, string>;

namespace BrixGame;

/// <summary>Turns the answers of the publisher's SDK into the account's state and the game's events; tries a failed login again.</summary>
/// <remarks>An answer without a key that it needs, or with an unreadable number, counts as a failure and changes nothing.</remarks>
public sealed partial class SDKMod
{
    /// <summary>
    /// The two values of "result" that the handlers know. Result also gives FAILED when the number
    /// is absent or unreadable.
    /// </summary>
    public const int SUCCESS = 1;
    public const int FAILED = 0;

    /// <summary>
    /// Counts the repeats, not the first login: the sixth failure in a row brings the alert.
    /// </summary>
    private const int LoginAgainMaxCount = 5;
    /// <summary>
    /// Order for the login alert; GiveUp sets AlertOrder again before the game quits.
    /// </summary>
    private const int AlertOnTop = 9999;
    private const int AlertOrder = 8002;

    /// <summary>
    /// Repeats begun since the last good login, Forgive or GiveUp. Above zero, login answers are
    /// logged as SDK_Login_Again.
    /// </summary>
    private int loginAgainCount;
    /// <summary>
    /// Pages do not say which list they continue, so the last list answer is remembered here. Until
    /// one arrives, a page counts as players of the game.
    /// </summary>
    private bool isLastFriendListOfPlayers = true;

    private SDKMod()
    {
    }

    public static SDKMod Instance { get; } = new();

    /// <summary>
    /// Attaches each handler to its hook. Unsubscribing is not done here, so this belongs to a
    /// start that happens once.
    /// </summary>
    public void Start()
    {
        Velmora.OnSDKInit += OnInitResult;
        Velmora.OnLogin += OnLoginResult;
        Velmora.OnLogout += OnLogoutResult;
        Velmora.OnPay += OnPayResult;
        Velmora.OnSwitchAccout += OnSwitchResult;
        Velmora.OnUISet += OnUISet;
        Velmora.OnGetChannelType += OnChannelType;
        Velmora.OngetChannelId += onGotChannelId;
        Velmora.OnAppPause += OnAppPause;
        Velmora.OnDownloadUserFile += OnDownloadPlayerConfig;
        Velmora.OnDeviceInfo += OnDeveiceInfo;
        Velmora.OnPickPictureResult += OnPickPictureResult;
        SDKFunctions.Chat.OnGetChatTxt += onChatTxt;
        SDKFunctions.Chat.OnGetChatLevel += onChatLevel;
        SDKFunctions.Chat.StartBackVoice += onStartBackVoice;
        SDKFunctions.Chat.StopBackVoice += onStopBackVoice;
        Velmora.OnFBShareInfo += OnFBShareInfo;
        Velmora.OnFBFriendInvitation += OnFBFriendInvitation;
        Velmora.OnFBGetFriendList += OnFBGetFriendList;
        Velmora.OnFBGetFriendListInvitable += OnFBGetFriendListInvitable;
        Velmora.OnFBGetFriendListNext += OnFBGetFriendListNext;
        Velmora.OnFBGetFriendListPrevious += OnFBGetFriendListPrevious;
        Velmora.OnPaymentSkuDetails += OnPaymentSkuDetails;
    }

    private static void onGotChannelId(Parameters? answer)
    {
        // All four keys must be there before anything is stored, so the ids do not mix old and new
        // values. Empty values pass.
        if (!Has(answer, "serviceID", "channelID", "serviceCode", "localeID"))
            return;

        var sdk = PlatformSDK.Instance;
        sdk.ServiceId = Text(answer, "serviceID");
        sdk.ChannelId = Text(answer, "channelID");
        sdk.ServiceCode = Text(answer, "serviceCode");
        sdk.LocaleId = Text(answer, "localeID");
        sdk.DClientLocatConfig.ServiceId = sdk.ServiceId;
        sdk.DClientLocatConfig.ChannelId = sdk.ChannelId;
        sdk.DClientLocatConfig.ServiceCode = sdk.ServiceCode;
        // Analytics and the listeners of OnChannnelId come after the ids are stored, so that they
        // can read the new ones.
        sdk.AnalyticsStart();
        GameConfig.channelID = sdk.ServiceId;
        Config.OnChannnelId.SafeInvoke();
    }

    private static void OnInitResult(Parameters? answer)
    {
        // A number other than 0 or 1 leaves no record. An answer without a readable result is
        // recorded as failed, with an empty code if that is absent too.
        if (Result(answer) == SUCCESS)
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.SDK_INIT_RESULT, "成功");
        else if (Result(answer) == FAILED)
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.SDK_INIT_RESULT, "失败=" + Text(answer, "code"));
    }

    private void OnLoginResult(Parameters? answer)
    {
        var result = Result(answer);
        // A success without user id or token becomes a failure here, so it is logged and repeated
        // like one.
        if (result == SUCCESS && !NamesAccount(answer))
            result = FAILED;
        // Must come before LoginAgain raises the count: the first answer is logged as SDK_Login,
        // and only answers to repeats as SDK_Login_Again.
        PmlqUtils.SendCustomVoraLog(
            loginAgainCount > 0 ? PMLQ_ACT_ID.SDK_Login_Again : PMLQ_ACT_ID.SDK_Login, result == SUCCESS ? PMLQ_DETAIL.end : PMLQ_DETAIL.fail, "");
        // Another number, such as 2, is logged as a failure but neither repeats the login nor
        // completes it. On success the answer cannot be null, because its result was read from it.
        if (result == FAILED)
            LoginAgain(Text(answer, "code"));
        else if (result == SUCCESS)
            LoggedIn(answer!);
    }

    private void LoginAgain(string code)
    {
        // Failures one to five raise the count from 0 to 5 and each begin a login. The count then
        // stays at 5, so a later failure shows the alert instead of another attempt.
        if (loginAgainCount < LoginAgainMaxCount)
        {
            loginAgainCount++;
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.SDK_Login_Again, $"快登失败-再次快登_code:<{code}>_次数:{loginAgainCount}", "begin");
            AndroidAgent.Login();
            return;
        }

        // The order is set before Show, so that it is in force when the alert appears.
        Alert.SetAlertOrder(AlertOnTop);
        Alert.Show(LocaleMod.GetString("SDKLoginFailed"), GiveUp, true, "", "UI-Alert");
    }

    /// <summary>The game server has let the player in all the same: no login has failed.</summary>
    internal void Forgive()
    {
        loginAgainCount = 0;
        // GiveUp identifies the alert: LoginAgain handed the same method to Show.
        Alert.Withdraw(GiveUp);
    }

    /// <summary>The player has read that no login succeeds.</summary>
    private void GiveUp()
    {
        loginAgainCount = 0;
        Alert.SetAlertOrder(AlertOrder);
        Main.QuitGame();
    }

    private void LoggedIn(Parameters answer)
    {
        var sdk = PlatformSDK.Instance;
        sdk.Token = Text(answer, "tokenId");
        sdk.Uid = Text(answer, "userId");
        sdk.UserName = Text(answer, "userName");
        // The text must match exactly. An absent or unknown platform id gives Other and does not
        // fail the login.
        sdk.CurLoginAccountType = Text(answer, "userPlatformId") switch
        {
            "0231" => LOGIN_ACCOUNT_TYPE.FB,
            "0330" => LOGIN_ACCOUNT_TYPE.Google,
            _ => LOGIN_ACCOUNT_TYPE.Other,
        };
        // Gives the next login its full five repeats and its own log id again.
        loginAgainCount = 0;
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.Net_Connect, PMLQ_DETAIL.begin, "");
        // Comes last, so that whoever connects finds token and user id in place.
        GameNet.OnConnect.SafeInvoke(GameConfig.serverIP, GameConfig.serverPort);
    }

    /// <summary>
    /// The answer is not looked at: a logout answer with any result clears the token and asks for a
    /// new login. Uid keeps its value.
    /// </summary>
    private static void OnLogoutResult(Parameters? answer)
    {
        PlatformSDK.Instance.Token = "";
        PlatformSDK.Instance.IsLoginOk = false;
        Game.onActSDKAgainLogin.SafeInvoke();
    }

    private static void OnSwitchResult(Parameters? answer)
    {
        // The same test as for a login, but without repeats: a failure shows a tip, and the
        // current account stays.
        var isGood = Result(answer) == SUCCESS && NamesAccount(answer);
        SDKUtils.SDKDebug("切换账号", $"是否成功:{isGood}");
        if (!isGood)
        {
            UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString("AccountNotChanged"));
            return;
        }

        // Only token and user id are replaced, before the event, so that its listeners see the new
        // account.
        PlatformSDK.Instance.Token = Text(answer, "tokenId");
        PlatformSDK.Instance.Uid = Text(answer, "userId");
        Game.OnActSDKSwitchAccount.SafeInvoke();
    }

    private static void OnPayResult(Parameters? answer)
    {
        var isPaid = Result(answer) == SUCCESS;
        var id = Text(answer, "pId");
        // The pack type chooses the column in which the product id is looked up. Anything but
        // exactly "Android", even an absent type, uses "ios_pid".
        ConfPayCharge.GetConfig(Text(answer, "packType") == "Android" ? "android_pid" : "ios_pid", id, out var product);
        var currency = product is null ? null : ConfPayCurrency.Get(product.currencyType);
        // Listeners hear of failed payments too, and before any logging. The product can be null
        // here despite the "!", when the id has no configuration.
        Game.OnActPayResult.SafeInvoke(isPaid, product!);
        if (!isPaid)
        {
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.SDK_PAY_CALL_RESULT, PMLQ_DETAIL.fail, "");
            return;
        }
        // A paid product without its configuration or currency has been announced above, but is
        // not logged as a charge.
        if (product is null || currency is null)
            return;

        // The invariant culture keeps the logged numbers alike whatever the language of the
        // device.
        AdUtil.LogOpenCharge(id, product.name, product.currencyType.ToString(CultureInfo.InvariantCulture), product.rmb.ToString(CultureInfo.InvariantCulture));
        var price = GamePay.GetPaymentSkuDetails.SafeInvoke(product)?.Price ?? "无本地价格";
        PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.SDK_PAY_CALL_RESULT, $"{id} =  {price}");
    }

    private static void OnUISet(Parameters? answer)
    {
        // All three numbers are read before any is assigned, so a bad one leaves all three
        // switches as they were. Any number but 0 switches on.
        if (TryNumber(answer, "center", out var center) && TryNumber(answer, "logout", out var logout) && TryNumber(answer, "switch", out var change))
            (GameConfig.bShowGameCenter, GameConfig.bShowLogou, GameConfig.bShowSwitch) = (center != 0, logout != 0, change != 0);
    }

    /// <summary>
    /// Once true, the flag stays true through later answers, since |= only adds.
    /// </summary>
    private static void OnChannelType(Parameters? answer) => GameConfig.bTencent |= Text(answer, "Type") == "tencent";

    private static void OnAppPause(Parameters? answer)
    {
        // The store is chosen by user id, so before a login there is nothing to save.
        if (PlatformSDK.Instance.Uid is { Length: > 0 } uid)
            GamePrefs.GetInstance(uid).SaveToCloud();
    }

    private static void OnDownloadPlayerConfig(Parameters? answer)
    {
        // The key names the store to fill. An absent key is logged, while an empty one is dropped
        // silently.
        if (!Has(answer, "key") || Text(answer, "key") is not { Length: > 0 } key)
            return;

        var store = GamePrefs.GetInstance(key);
        var isThere = Result(answer) == SUCCESS;
        if (isThere)
            store.Read(isFromCloud: true);
        // Set after the read, and on failure too: a failed download forbids the upload even if an
        // earlier answer had allowed it.
        store.AllowedUpload = isThere;
    }

    private static void OnDeveiceInfo(Parameters? answer)
    {
        // One missing key leaves all five fields unchanged; empty values are taken over.
        if (!Has(answer, "device", "osVersion", "macaddr", "idfa", "companyStr"))
            return;

        var device = PlatformSDK.Instance.DClientLocatConfig;
        device.DeviceDesc = Text(answer, "device");
        device.OsVersion = Text(answer, "osVersion");
        device.Mac = Text(answer, "macaddr");
        device.Idfa = Text(answer, "idfa");
        device.Company = Text(answer, "companyStr");
    }

    /// <summary>
    /// This result is a word, not a number, so Result would read it as a failure.
    /// </summary>
    private static void OnPickPictureResult(Parameters? answer) => Common.OnPickPictureResult.SafeInvoke(Text(answer, "result") == "success");

    private static void onChatTxt(Parameters? answer)
    {
        if (Has(answer, "text"))
            Events.Chat.SendChatMsgBySDK.SafeInvoke(Text(answer, "text"));
    }

    private static void onChatLevel(Parameters? answer)
    {
        // Reads "0.5" the same way on every device; "0,5" is refused, and then no level is raised.
        if (Has(answer, "value") && float.TryParse(Text(answer, "value"), NumberStyles.Float, CultureInfo.InvariantCulture, out var level))
            Events.Chat.ChatLevel.SafeInvoke(level);
    }

    private static void onStopBackVoice() => SetUpUtils.LogicBGMusic(false);

    /// <summary>
    /// Obeys the music setting as it is at this moment, so music that is switched off there stays
    /// off.
    /// </summary>
    private static void onStartBackVoice() => SetUpUtils.LogicBGMusic(SetUpUtils.IsOpenMusic());

    private static void OnFBShareInfo(Parameters? answer)
    {
        // The tip appears for success and failure alike. Listeners receive the key of the message,
        // not its translation.
        Tip(answer);
        FBShare.ShareResult.SafeInvoke(Result(answer) == SUCCESS, Text(answer, "msg"));
    }

    private static void OnFBFriendInvitation(Parameters? answer)
    {
        Tip(answer);
        FBShare.InviteResult.SafeInvoke(Result(answer) == SUCCESS, Text(answer, "msg"), Text(answer, "fbId"));
        // Each invitation answers the one caller that waits for it.
        FBShare.InviteResult.Dispose();
    }

    private void OnFBGetFriendList(Parameters? answer)
    {
        Tip(answer);
        // Set before the result is checked, so even a failed answer decides how later pages are
        // marked.
        isLastFriendListOfPlayers = true;
        // The event follows only a fully read list. Friends added before a break stay, without an
        // event.
        if (Result(answer) == SUCCESS && ParsePlatformFriendJsonData(Text(answer, "datalist"), true))
            PlatformFriendsMod.Instance.OnActPlatformGameFriends.SafeInvoke();
    }

    private void OnFBGetFriendListInvitable(Parameters? answer)
    {
        Tip(answer);
        // A "next" page after this answer is added with IsGameFriend false, until
        // OnFBGetFriendList sets the field again.
        isLastFriendListOfPlayers = false;
        if (Result(answer) == SUCCESS && ParsePlatformFriendJsonData(Text(answer, "datalist"), false))
            PlatformFriendsMod.Instance.OnActPlatformNoGameFriends.SafeInvoke();
    }

    private void OnFBGetFriendListNext(Parameters? answer) => AddPage(answer);

    private void OnFBGetFriendListPrevious(Parameters? answer) => AddPage(answer);

    // A page belongs to the list that was asked for last.
    private void AddPage(Parameters? answer)
    {
        // Unlike the two lists, a page shows no tip and raises no event; its friends are only
        // added.
        if (Result(answer) == SUCCESS)
            ParsePlatformFriendJsonData(Text(answer, "datalist"), isLastFriendListOfPlayers);
    }

    private static void OnPaymentSkuDetails(Parameters? answer)
    {
        if (Result(answer) != SUCCESS || !TryJson(Text(answer, "datalist"), JsonValueKind.Array, out var products))
            return;

        SDKUtils.SDKDebug("计费信息数据", "count:" + products.GetArrayLength());
        foreach (var product in products.EnumerateArray())
        {
            // A product that is no object is skipped and the rest are still read, whereas a bad
            // friend ends its list.
            if (product.ValueKind != JsonValueKind.Object)
                continue;

            var details = new PaymentSkuDetails
            {
                PId = Member(product, "productId") ?? "",
                Price = Member(product, "price") ?? "",
                Title = Member(product, "title") ?? "",
                Description = Member(product, "description") ?? "",
            };
            GamePay.OnActAddSkuDetails.SafeInvoke(details);
            // The stored mark lets one product through to the log. If the first answer holds
            // three, all three reach the listeners, but only the first is logged.
            if (Preferences.GetInt("isCollectData") != 0)
                continue;
            Preferences.Set("isCollectData", 1);
            PmlqUtils.SendCustomVoraLog(PMLQ_ACT_ID.GATHER_PAY_INFO, $"{details.PId} =  {details.Price}");
        }
    }

    /// <summary>
    /// "msg" is a key for LocaleMod, not the text to show.
    /// </summary>
    private static void Tip(Parameters? answer) => UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString(Text(answer, "msg")));

    /// <summary>
    /// A null answer, an absent key and a null value all give the empty text, without a log entry.
    /// Callers that must tell them apart ask Has first.
    /// </summary>
    private static string Text(Parameters? answer, string key) => answer?.GetValueOrDefault(key) ?? "";

    /// <summary>Whether an answer has all of these keys; the first that it lacks is logged.</summary>
    private static bool Has(Parameters? answer, params ReadOnlySpan<string> keys)
    {
        // Only presence counts, so a key with an empty value passes. A null answer already fails
        // at the first key.
        foreach (var key in keys)
        {
            if (answer?.ContainsKey(key) == true)
                continue;

            Log.Warn($"The host's answer has no \"{key}\".");
            return false;
        }

        return true;
    }

    /// <summary>Nobody can play without an account and its token: a success that lacks one is a failure.</summary>
    private static bool NamesAccount(Parameters? answer) =>
        Has(answer, "userId", "tokenId") && Text(answer, "userId").Length > 0 && Text(answer, "tokenId").Length > 0;

    private static bool TryNumber(Parameters? answer, string key, out int number)
    {
        // Takes a sign and surrounding spaces. Empty text, "1.5" and numbers beyond the range of
        // int are refused, and number is then 0.
        if (int.TryParse(Text(answer, key), NumberStyles.Integer, CultureInfo.InvariantCulture, out number))
            return true;

        Log.Warn($"The host's answer has no number \"{key}\".");
        return false;
    }

    /// <summary>
    /// An unreadable result and a real 0 look the same to callers; only the warning in the log
    /// differs.
    /// </summary>
    private static int Result(Parameters? answer) => TryNumber(answer, "result", out var result) ? result : FAILED;
}
