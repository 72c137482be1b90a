namespace BrixGame;

/// <summary>Says something in passing.</summary>
internal static class Tips
{
    public static void Say(string key, params object?[] values) => Events.UITips.ShowTextTipsinCenter.SafeInvoke(LocaleMod.GetString(key, values));

    /// <summary>Tells what a thing is called, and where it comes from.</summary>
    public static void Introduce(int item)
    {
        if (ConfItem.Get(item) is { } row)
            Say("TipsSource", row.name, row.wap);
    }
}
