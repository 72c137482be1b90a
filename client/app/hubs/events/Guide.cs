/*
 * Static hooks between the tutorial and the screens it covers: screens report operations through
 * actions, and ask through functions whether they take part or which items are waiting.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The tutorial.</summary>
[ForScripts]
public static class Guide
{
    public static SafeFunc<string, bool> UIIsInGuide;
    public static SafeAction<UILogicBase> UIOperate;
    [NativeOnly] public static SafeAction<string> BuildUIShow;
    public static SafeAction CloseGuideByGM;
    public static SafeAction<bool> GuideHandOperate;
    public static SafeAction RecordDone;
    /// <summary>
    /// A plain delegate, unlike its neighbours: it is null until assigned, so test it before
    /// calling, and test the returned name too.
    /// </summary>
    public static Func<string?>? GetNextEffectUIName;
    public static SafeAction PlayOrderShowupAnim;
    public static SafeAction HideOrderPlayer;
    public static SafeFunc<bool> HasUnFinishedItem;
    public static SafeFunc<bool> HasFinishedItem;
    public static SafeFunc<bool> HasWaitingNewGenerateOrder;
}
