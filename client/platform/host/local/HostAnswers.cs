namespace BrixGame;

/// <summary>How the host answers the game, and how it tells the player something in passing.</summary>
internal static class HostAnswers
{
    public static void Answer(string type, params ReadOnlySpan<(string Key, string Value)> parameters) =>
        HostActivity.SendMessage("PlatformCallback", CallbackText.Write(type, parameters));

    public static void AnswerOfVoice(string type, params ReadOnlySpan<(string Key, string Value)> parameters) =>
        HostActivity.SendMessage("ChatCallback", CallbackText.Write(type, parameters));

    public static (string, string) Result(bool isGood) => ("result", isGood ? "1" : "0");

    public static void Tip(string key) => Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString(key));
}
