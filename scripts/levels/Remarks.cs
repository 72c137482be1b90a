namespace BrixGame;

/// <summary>What a level tells a developer whose word it cannot obey. Like the console's help, it is English only.</summary>
internal static class Remarks
{
    public static void Say(string text) => Events.UITips.ShowTextTipsinCenter.SafeInvoke(text);

    public static void NoSuchThing() => Say("This level has no such thing.");

    /// <summary>The word's place among the choices. Without one it is -1, and the choices are named.</summary>
    public static int Choose(string word, string[] choices)
    {
        var place = Array.IndexOf(choices, word);
        if (place < 0)
            Say($"Choose one of: {string.Join(", ", choices)}.");

        return place;
    }
}
