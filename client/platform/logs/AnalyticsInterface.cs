/*
 * Turns calls about items, missions and money into named events for Analytics.Tell, with the
 * arguments in a dictionary. Tell keeps just the name, in a queue of at most 200, so the values
 * are not kept there. Account_SetAccount sends no event.
 */
namespace BrixGame;

/// <summary>Tells the analytics service of items, missions and money.</summary>
[ForScripts]
public static class AnalyticsInterface
{
    /// <summary>
    /// Nothing here holds on to the account: the caller must keep it. It starts as Anonymous, at
    /// level 0 and with an empty server.
    /// </summary>
    public static AnalyticsAccount Account_SetAccount(string accountId) => new(accountId);

    /// <summary>
    /// Event and keys come from the identifiers, so renaming the method or a parameter changes what
    /// is told. Three seeds at 1.5 give Item_OnPurchase with count 3 and price 1.5.
    /// </summary>
    public static void Item_OnPurchase(string item, int count, double price) =>
        Analytics.Tell(nameof(Item_OnPurchase), new() { [nameof(item)] = item, [nameof(count)] = count, [nameof(price)] = price });

    public static void Item_OnUse(string item, int count) =>
        Analytics.Tell(nameof(Item_OnUse), new() { [nameof(item)] = item, [nameof(count)] = count });

    public static void Mission_OnBegin(string mission, string missionId) =>
        Analytics.Tell(nameof(Mission_OnBegin), new() { [nameof(mission)] = mission, [nameof(missionId)] = missionId });

    public static void Mission_OnCompleted(string mission, string missionId) =>
        Analytics.Tell(nameof(Mission_OnCompleted), new() { [nameof(mission)] = mission, [nameof(missionId)] = missionId });

    public static void Mission_OnFailed(string mission, string cause, string missionId) =>
        Analytics.Tell(nameof(Mission_OnFailed), new() { [nameof(mission)] = mission, [nameof(cause)] = cause, [nameof(missionId)] = missionId });

    public static void VirtualCurrency_OnChargeRequest(string orderId, string productId, double amount, string currency, double virtualAmount, string paymentType) =>
        Analytics.Tell(nameof(VirtualCurrency_OnChargeRequest), new()
        {
            [nameof(orderId)] = orderId,
            [nameof(productId)] = productId,
            [nameof(amount)] = amount,
            [nameof(currency)] = currency,
            [nameof(virtualAmount)] = virtualAmount,
            [nameof(paymentType)] = paymentType,
        });

    /// <summary>
    /// Carries only the order's id; product and amount were told by the request with the same id.
    /// </summary>
    public static void VirtualCurrency_OnChargeSuccess(string orderId) =>
        Analytics.Tell(nameof(VirtualCurrency_OnChargeSuccess), new() { [nameof(orderId)] = orderId });

    /// <summary>
    /// Has no order id, so it cannot be matched to a charge.
    /// </summary>
    public static void VirtualCurrency_OnReward(double virtualAmount, string reason) =>
        Analytics.Tell(nameof(VirtualCurrency_OnReward), new() { [nameof(virtualAmount)] = virtualAmount, [nameof(reason)] = reason });

    /// <summary>This edition tells nothing of single products.</summary>
    public static void ChargeBySn(int sn)
    {
    }
}
