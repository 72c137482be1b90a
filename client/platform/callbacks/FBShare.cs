using Utils;

namespace BrixGame.SDKFunctions;

/// <summary>Sharing with friends outside of the game.</summary>
[ForScripts]
public static class FBShare
{
    public static SafeFunc<bool> CheckIsOpenFBShareFun;

    /// <summary>Arguments: title, content, link address, picture address.</summary>
    public static SafeAction<string, string, string, string> Share;

    /// <summary>Arguments: whether it worked, the key of the text that says so.</summary>
    public static SafeAction<bool, string> ShareResult;

    /// <summary>Arguments: whether it worked, the key of the text that says so, the ids of the invited.</summary>
    public static SafeAction<bool, string, string> InviteResult;

    public static SafeAction OnActCheckCanFBShareExecute;
    public static SafeAction OnActSendFBShareResultMsg;
}
