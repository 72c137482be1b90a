using Utils;

namespace BrixGame.Events;

/// <summary>The speed-up page of a building.</summary>
[ForScripts]
public static class AcceleratePage
{
    /// <summary>A plot with a growing crop was tapped.</summary>
    public static SafeAction<BrixGame.Building> EntryAccPageMod;

    public static SafeAction<long> ClickAccPageBtn;
    [NativeOnly] public static SafeAction ClickAccPageBtnAnimal;
}
