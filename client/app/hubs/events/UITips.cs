/*
 * Static hooks to show and hide tips; text and item tips have separate hide actions, so close each
 * kind with its own.
 */
using System.Numerics;
using Utils;

namespace BrixGame.Events;

/// <summary>Text and item tips.</summary>
[ForScripts]
public static class UITips
{
    public static SafeAction<Vector3, string> ShowTextTips;
    public static SafeAction HideTextTips;
    public static SafeAction<string> ShowTextTipsinCenter;
    /// <summary>
    /// Takes a two-part position, while ShowItemTipsExpand takes a Vector3.
    /// </summary>
    public static SafeAction<Vector2, ConfItem> ShowItemTips;
    public static SafeAction<UILogicBase, GameUIComponent, Vector3, ConfItem> ShowItemTipsExpand;
    public static SafeAction HideItemTips;
}
