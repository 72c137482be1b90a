using System.Globalization;
using msg;

namespace BrixGame;

/// <summary>Sends the player to the publisher's till. The goods come from the game server alone, once the publisher has told it.</summary>
public sealed class Purchases : BrixModule
{
    private const int Thanks = 10602;

    private readonly Dictionary<string, PaymentSkuDetails> prices = [];
    private string deliverUrl = "";

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void Start()
    {
        Events.GamePay.OnActPurchaseInfo += Buy;
        Events.GamePay.OnActAddSkuDetails += details => prices[details.PId] = details;
        Events.GamePay.GetPaymentSkuDetails += product => prices.GetValueOrDefault(Player.GetPayPId(product));
        Events.Game.OnActPayResult += HasPaid;
        Server.On<SCChargeCallbackUrl>(OpenStore);
        Server.On<SCChargeSuccess>(static _ => Events.UITips.ShowTextTipsinCenter.SafeInvoke(ConfStr.Get(Thanks)!.strContent));
    }

    private static string PriceOf(ConfPayCharge product) => product.rmb.ToString(CultureInfo.InvariantCulture);

    private static string CurrencyOf(ConfPayCharge product) => ConfPayCurrency.Get(product.currencyType)?.name ?? "";

    private static void HasPaid(bool isPaid, ConfPayCharge? product)
    {
        if (!isPaid)
            Tips.Say("StoreNothingBought");
        else if (product is not null)
            AdUtil.LogPurchase(PriceOf(product), CurrencyOf(product));
    }

    private void OpenStore(SCChargeCallbackUrl till)
    {
        // The publisher is told on which server the player is.
        (GameConfig.serverID, GameConfig.serverName) = (till.ServerId, till.ServerName);

        // Nothing proves that this message is the server's: an address anywhere else would get the receipts.
        deliverUrl = LaunchOptions.IsOwnServer(till.ChargeUrl) ? till.ChargeUrl : "";
        if (prices.Count == 0)
            PlatformSDK.Instance.Payment_SkuDetails(string.Join(",", ConfPayCharge.array.Select(static product => Player.GetPayPId(product))));
    }

    private void Buy(ConfPayCharge product)
    {
        if (deliverUrl.Length == 0)
        {
            Tips.Say("StoreClosed");
            return;
        }

        var level = Player.GetPlayerLevel().ToString(CultureInfo.InvariantCulture);
        PlatformSDK.Instance.PurchaseInfo(PriceOf(product), CurrencyOf(product), product.name, Player.GetPayPId(product), "1", product.name, deliverUrl, "", level, "0");
    }
}
