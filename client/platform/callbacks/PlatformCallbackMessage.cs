/*
 * Takes the host's texts for the publisher's SDK apart through CallbackText and raises the hook in
 * Velmora that belongs to the type. Receive passes a text to PlatformCallback, which first raises
 * OnEverySingleInfo and then looks the type up in hooks. For example,
 * "login_result::result=1$#userId=7" gives the type login_result with two parameters and calls the
 * listeners of Velmora.OnLogin, among them SDKMod once it has started.
 */
using BrixGame.SDKFunctions;
using Stage;
using Utils;
using Parameters = System.Collections.Generic.Dictionary<string, string>;

namespace BrixGame;

/// <summary>Receives the answers of the publisher's SDK and raises the hook of each.</summary>
public sealed class PlatformCallbackMessage : Component, IHostListener
{
    /// <summary>
    /// These texts are the keys of hooks and are compared exactly, including case. A new type needs
    /// a constant here, an entry in hooks and, as a rule, a field in Velmora.
    /// </summary>
    public const string CALL_BACK_TYPE_INIT = "init_result";
    public const string CALL_BACK_TYPE_LOGOUT = "logout_result";
    public const string CALL_BACK_TYPE_SWITCHACCOUNT = "switch_account_result";
    public const string CALL_BACK_TYPE_LOGIN = "login_result";
    public const string CALL_BACK_TYPE_PAY = "pay_result";
    /// <summary>
    /// The one type whose entry does more than raise a hook: it also ends the game.
    /// </summary>
    public const string CALL_BACK_TYPE_EXIT_GAME = "exit_game_result";
    public const string CALL_BACK_TYPE_GETCHANNELID = "channelid_result";
    public const string CALL_BACK_TYPE_VERSIONCODE = "versioncode";
    /// <summary>
    /// Has an entry that does nothing, so only OnEverySingleInfo tells of it.
    /// </summary>
    public const string CALL_BACK_TYPE_STOPVIDEO = "stopvideo";
    public const string CALL_BACK_TYPE_UISET = "android_uiset";
    /// <summary>
    /// The spelling is part of the match: a corrected text here would no longer find answers sent
    /// in this form.
    /// </summary>
    public const string CALL_BACK_TYPE_ANDROID_CHANNEL_TYPE = "android_chnnel_type";
    public const string CALL_BACK_TYPE_RECENT_LIST = "recent_list";
    public const string CALL_BACK_TYPE_APP_PAUSE = "app_pause";
    public const string CALL_BACK_TYPE_UPLOAD_FILE = "upload_file";
    public const string CALL_BACK_TYPE_DOWNLOAD_FILE = "download_file";
    public const string CALL_BACK_TYPE_DEVICEINFO = "device_info";
    public const string CALL_BACK_TYPE_DEVICE_STATUS = "device_status";
    public const string CALL_BACK_TYPE_GIFTEXCHANGE = "giftexchange";
    public const string CALL_BACK_TYPE_SERVUCECODE = "service_code";
    public const string CALL_BACK_TYPE_PICK_PICTURE = "pick_picture";
    /// <summary>
    /// Its hook takes no arguments, so parameters of such an answer reach only OnEverySingleInfo.
    /// </summary>
    public const string CALL_BACK_TYPE_RECV_WARING = "phoneReceiveMemoryWarning";
    public const string CALL_BACK_TYPE_SHARE_RESULT = "share_social_result";
    public const string CALL_BACK_TYPE_FB_SHARE = "fbshare_result";
    public const string CALL_BACK_TYPE_FB_Friend_Invitation = "Friend_Invitation";
    /// <summary>
    /// This list and the invitable one decide in SDKMod how friends of the next and previous pages
    /// are marked, so the order in which these answers arrive matters.
    /// </summary>
    public const string CALL_BACK_TYPE_FB_GetFriendList = "FB_GetFriendList";
    public const string CALL_BACK_TYPE_FB_GetFriendList_invitable = "FB_GetFriendList_invitable";
    public const string CALL_BACK_TYPE_FB_GetFriendList_next = "FB_GetFriendList_next";
    public const string CALL_BACK_TYPE_FB_GetFriendList_previous = "FB_GetFriendList_previous";
    public const string CALL_BACK_TYPE_Payment_SkuDetails = "Payment_SkuDetails";

    /// <summary>What each type raises. The hooks are read at the moment of the call: their holders change with every listener.</summary>
    private static readonly Dictionary<string, Action<Parameters?>> hooks = new()
    {
        [CALL_BACK_TYPE_INIT] = static p => Velmora.OnSDKInit.SafeInvoke(p),
        [CALL_BACK_TYPE_LOGOUT] = static p => Velmora.OnLogout.SafeInvoke(p),
        [CALL_BACK_TYPE_SWITCHACCOUNT] = static p => Velmora.OnSwitchAccout.SafeInvoke(p),
        [CALL_BACK_TYPE_LOGIN] = static p => Velmora.OnLogin.SafeInvoke(p),
        [CALL_BACK_TYPE_PAY] = static p => Velmora.OnPay.SafeInvoke(p),
        [CALL_BACK_TYPE_EXIT_GAME] = static p =>
        {
            // Listeners run before KillGame, their last chance to act while the game still runs.
            Velmora.OnExitGame.SafeInvoke(p);
            PlatformSDK.Instance.KillGame();
        },
        [CALL_BACK_TYPE_GETCHANNELID] = static p => Velmora.OngetChannelId.SafeInvoke(p),
        [CALL_BACK_TYPE_VERSIONCODE] = static p => Velmora.OnGetVersion.SafeInvoke(p),
        [CALL_BACK_TYPE_STOPVIDEO] = static _ => { },
        [CALL_BACK_TYPE_UISET] = static p => Velmora.OnUISet.SafeInvoke(p),
        [CALL_BACK_TYPE_ANDROID_CHANNEL_TYPE] = static p => Velmora.OnGetChannelType.SafeInvoke(p),
        [CALL_BACK_TYPE_RECENT_LIST] = static p => Velmora.OnServerList.SafeInvoke(p),
        [CALL_BACK_TYPE_UPLOAD_FILE] = static p => Velmora.OnUploadUserFile.SafeInvoke(p),
        [CALL_BACK_TYPE_DOWNLOAD_FILE] = static p => Velmora.OnDownloadUserFile.SafeInvoke(p),
        [CALL_BACK_TYPE_APP_PAUSE] = static p => Velmora.OnAppPause.SafeInvoke(p),
        [CALL_BACK_TYPE_DEVICEINFO] = static p => Velmora.OnDeviceInfo.SafeInvoke(p),
        [CALL_BACK_TYPE_DEVICE_STATUS] = static p => Velmora.OnDeviceStatus.SafeInvoke(p),
        [CALL_BACK_TYPE_GIFTEXCHANGE] = static p => Velmora.OnGiftExchange.SafeInvoke(p),
        [CALL_BACK_TYPE_SERVUCECODE] = static p => Velmora.OnServiceCode.SafeInvoke(p),
        [CALL_BACK_TYPE_PICK_PICTURE] = static p => Velmora.OnPickPictureResult.SafeInvoke(p),
        [CALL_BACK_TYPE_RECV_WARING] = static _ => Velmora.OnReceiveMemoryWarning.SafeInvoke(),
        [CALL_BACK_TYPE_SHARE_RESULT] = static p => Velmora.OnShareResult.SafeInvoke(p),
        [CALL_BACK_TYPE_FB_SHARE] = static p => Velmora.OnFBShareInfo.SafeInvoke(p),
        [CALL_BACK_TYPE_FB_Friend_Invitation] = static p => Velmora.OnFBFriendInvitation.SafeInvoke(p),
        [CALL_BACK_TYPE_FB_GetFriendList] = static p => Velmora.OnFBGetFriendList.SafeInvoke(p),
        [CALL_BACK_TYPE_FB_GetFriendList_invitable] = static p => Velmora.OnFBGetFriendListInvitable.SafeInvoke(p),
        [CALL_BACK_TYPE_FB_GetFriendList_next] = static p => Velmora.OnFBGetFriendListNext.SafeInvoke(p),
        [CALL_BACK_TYPE_FB_GetFriendList_previous] = static p => Velmora.OnFBGetFriendListPrevious.SafeInvoke(p),
        [CALL_BACK_TYPE_Payment_SkuDetails] = static p => Velmora.OnPaymentSkuDetails.SafeInvoke(p),
    };

    /// <summary>
    /// The host must use this name to reach the component; ChatCallbackMessage has its own.
    /// </summary>
    public string Method => "PlatformCallback";

    public void Receive(string param) => PlatformCallback(param);

    public void PlatformCallback(string param)
    {
        // A malformed answer raises nothing at all, not even OnEverySingleInfo. A type alone, such
        // as "logout_result" or "logout_result::", is well formed and goes on with null
        // parameters.
        if (!CallbackText.TryRead(param, out var type, out var parameters))
            return;

        // Before the hooks, so that the debug log names the answer ahead of whatever its listeners
        // log.
        SDKUtils.DebugCallback("SDK callback", type, parameters);
        // Raised for unknown types as well. Listeners get the parameters but not the type.
        Velmora.OnEverySingleInfo.SafeInvoke(parameters);
        // A type without an entry is dropped silently after the general hook.
        if (hooks.TryGetValue(type, out var raise))
            raise(parameters);
    }
}
