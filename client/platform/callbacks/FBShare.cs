using Stage;
using Utils;

namespace BrixGame.SDKFunctions;

/// <summary>Sharing with friends outside of the game.</summary>
[ForScripts]
public static class FBShare
{
    /// <summary>Whether something is worth telling. Arguments: its kind, the level or the points.</summary>
    public static SafeFunc<FB_SHARE_TYPE, int, bool> CheckIsOpenFBShareFun;

    /// <summary>Arguments: what is told, the button that was tapped, its screen, what is to happen afterwards.</summary>
    public static SafeAction<FB_SHARE_TYPE, Transform, UILogicBase, Action?> Share;

    /// <summary>Arguments: whether it worked, the key of the text that says so.</summary>
    public static SafeAction<bool, string> ShareResult;

    /// <summary>Arguments: whether it worked, the key of the text that says so, the ids of the invited.</summary>
    public static SafeAction<bool, string, string> InviteResult;

    public static SafeAction OnActCheckCanFBShareExecute;
    public static SafeAction OnActSendFBShareResultMsg;
}
