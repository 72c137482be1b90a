/*
 * Splits the host's text for the voice recorder through CallbackText and raises the matching hook
 * in SDKFunctions.Chat. Receive passes the text to ChatCallback, where the type before "::"
 * chooses the hook. SDKMod listens to four of the hooks once its Start has run.
 */
using Stage;

namespace BrixGame;

/// <summary>Receives the answers of the voice recorder and raises the hook of each.</summary>
public sealed class ChatCallbackMessage : Component, IHostListener
{
    /// <summary>
    /// The types are compared exactly, including case.
    /// </summary>
    public const string CHAT_TEXT = "chat_text";
    public const string CHAT_LEVET = "chat_level";
    public const string CHAT_STOP_VOICE = "chat_stop_voice";
    public const string CHAT_START_VOICE = "chat_start_voice";
    public const string CHAT_FAIL = "chat_fail";

    public string Method => "ChatCallback";

    public void Receive(string param) => ChatCallback(param);

    public void ChatCallback(string param)
    {
        // A malformed answer ends here, already logged by TryRead.
        if (!CallbackText.TryRead(param, out var type, out var parameters))
            return;

        SDKUtils.DebugCallback("Chat callback", type, parameters);
        // An unknown type raises nothing. Only text and level pass their parameters on, which may
        // be null.
        switch (type)
        {
            case CHAT_TEXT:
                SDKFunctions.Chat.OnGetChatTxt.SafeInvoke(parameters);
                break;
            case CHAT_LEVET:
                SDKFunctions.Chat.OnGetChatLevel.SafeInvoke(parameters);
                break;
            case CHAT_FAIL:
                SDKFunctions.Chat.OnChatFail.SafeInvoke();
                break;
            case CHAT_STOP_VOICE:
                SDKFunctions.Chat.StopBackVoice.SafeInvoke();
                break;
            case CHAT_START_VOICE:
                SDKFunctions.Chat.StartBackVoice.SafeInvoke();
                break;
        }
    }
}
