/*
 * Static hooks between the order data and the order board: actions announce changes or start
 * animations, while functions read delivery and dispatch state. The refresh and create flags are
 * reached through getter and setter pairs.
 */
using Utils;

namespace BrixGame.Events;

/// <summary>The order board.</summary>
[ForScripts]
public static class Order
{
    public static SafeFunc<float> GetReciveDataTime;
    public static SafeAction DOrderItemChgRefreshUI;
    /// <summary>
    /// The flag itself is not stored here, so the handlers of this getter and its setter must work
    /// on the same value.
    /// </summary>
    public static SafeFunc<bool> GetNeedRefreshOrderItem;
    public static SafeAction<bool> SetNeedRefreshOrderItem;
    public static SafeFunc<bool> GetNeedCreateOrderItem;
    public static SafeAction<bool> SetNeedCreateOrderItem;
    public static SafeFunc<bool> IsInOrderDeliverying;
    public static SafeAction<int> DispatchEndRefreshPage;
    public static SafeAction<List<ItemEx>, float> PlayOrderPlayerAni;
    public static SafeAction OrderDispatchStateChg;
    public static SafeFunc<bool> GetOrderDispatchState;
}
