/*
 * Holds the hooks between the host's answers and the game. PlatformCallbackMessage raises them,
 * each for one type of answer, and SDKMod attaches its handlers to many of them in Start.
 * Listeners must accept null parameters, because an answer may consist of its type alone.
 */
using Utils;
using Parameters = System.Collections.Generic.Dictionary<string, string>;

namespace BrixGame.SDKFunctions;

/// <summary>What the publisher's SDK answers. The parameters are absent (null) when the answer has none.</summary>
[ForScripts]
public static class Velmora
{
    /// <summary>Every answer, before its own hook.</summary>
    public static SafeAction<Parameters?> OnEverySingleInfo;

    public static SafeAction<Parameters?> OnSDKInit;
    public static SafeAction<Parameters?> OnLogin;
    public static SafeAction<Parameters?> OnLogout;
    public static SafeAction<Parameters?> OnPay;
    /// <summary>
    /// Raised just before the game is ended.
    /// </summary>
    public static SafeAction<Parameters?> OnExitGame;
    public static SafeAction<Parameters?> OnGetVersion;
    public static SafeAction<Parameters?> OnUISet;
    public static SafeAction<Parameters?> OnGetChannelType;
    public static SafeAction<Parameters?> OnServerList;
    public static SafeAction<Parameters?> OnSwitchAccout;
    public static SafeAction<Parameters?> OngetChannelId;
    public static SafeAction<Parameters?> OnAppPause;
    public static SafeAction<Parameters?> OnUploadUserFile;
    /// <summary>
    /// SDKMod reads from "key" which store the download belongs to.
    /// </summary>
    public static SafeAction<Parameters?> OnDownloadUserFile;
    public static SafeAction<Parameters?> OnDeviceInfo;
    public static SafeAction<Parameters?> OnDeviceStatus;
    public static SafeAction<Parameters?> OnGiftExchange;
    public static SafeAction<Parameters?> OnServiceCode;
    public static SafeAction<Parameters?> OnPickPictureResult;
    /// <summary>
    /// Carries no parameters, unlike the other hooks here.
    /// </summary>
    public static SafeAction OnReceiveMemoryWarning;
    /// <summary>
    /// Answers to "share_social_result"; those to "fbshare_result" go to OnFBShareInfo.
    /// </summary>
    public static SafeAction<Parameters?> OnShareResult;
    public static SafeAction<Parameters?> OnFBShareInfo;
    public static SafeAction<Parameters?> OnFBFriendInvitation;
    public static SafeAction<Parameters?> OnFBGetFriendList;
    public static SafeAction<Parameters?> OnFBGetFriendListInvitable;
    /// <summary>
    /// The two page hooks do not say which list they continue; SDKMod goes by the list answered
    /// last.
    /// </summary>
    public static SafeAction<Parameters?> OnFBGetFriendListNext;
    public static SafeAction<Parameters?> OnFBGetFriendListPrevious;
    public static SafeAction<Parameters?> OnPaymentSkuDetails;
}
