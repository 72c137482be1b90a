/*
 * Static hooks that tell the shop screens to redraw after goods, advertisements or slogans change.
 * Separate refresh actions let a caller update one part, and purchases and rewards pass a number
 * to their handlers.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The player shop.</summary>
[ForScripts]
public static class Shop
{
    public static SafeAction<bool> Refresh;
    public static SafeAction RefreshAds;
    public static SafeAction RefreshAdsPaper;
    public static SafeAction RefreshEmojiPanel;
    public static SafeAction OnAddAdsToItemSuccess;
    public static SafeAction OnGoodsDelete;
    public static SafeAction OnSloganCreate;
    public static SafeAction CloseAdsUI;
    public static SafeAction<int> OnPurchaseItem;
    public static SafeAction<int> OnGetReward;
}
