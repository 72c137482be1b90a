namespace BrixGame;

/// <summary>Says something in passing.</summary>
internal static class Tips
{
    public static void Say(string key, params object?[] values) => Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString(key, values));
}
