using Utils;

namespace BrixGame.Events;

/// <summary>Store prices and purchases.</summary>
[ForScripts]
public static class GamePay
{
    public static SafeFunc<ConfPayCharge, PaymentSkuDetails?> GetPaymentSkuDetails;

    /// <summary>Raised once for each product of the store's price list.</summary>
    public static SafeAction<PaymentSkuDetails> OnActAddSkuDetails;

    public static SafeAction<ConfPayCharge> OnActPurchaseInfo;
    [NativeOnly] public static SafeAction<int> OnActFristChange2Normal;
}
