using Utils;

namespace BrixGame.Events;

/// <summary>Chat and voice messages.</summary>
[ForScripts]
public static class Chat
{
    /// <summary>The text that the publisher's SDK made of a voice message.</summary>
    [NativeOnly] public static SafeAction<string> SendChatMsgBySDK;

    /// <summary>The level of the running recording.</summary>
    [NativeOnly] public static SafeAction<float> ChatLevel;

    /// <summary>Argument: player id.</summary>
    public static SafeAction<long> PrivateChat;
}
