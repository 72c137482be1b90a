using Utils;
using Parameters = System.Collections.Generic.Dictionary<string, string>;

namespace BrixGame.SDKFunctions;

/// <summary>What the voice recorder answers.</summary>
[ForScripts]
public static class Chat
{
    public static SafeAction StopBackVoice;
    public static SafeAction StartBackVoice;
    public static SafeAction<Parameters?> OnGetChatTxt;
    public static SafeAction<Parameters?> OnGetChatLevel;

    /// <summary>Nothing could be recorded, or the recording did not arrive.</summary>
    public static SafeAction OnChatFail;
}
