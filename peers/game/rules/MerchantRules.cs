using BrixGame;

namespace Peers.Game.Rules;

/// <summary>The travelling merchant sells what is hard to come by for coins, and never leaves a farm without seeds.</summary>
public sealed class MerchantRules(DepotRules depots)
{
    private readonly int pricePercent = GameTables.Number("MERCHANT_PRICE_PERCENT");

    /// <summary>The price of one.</summary>
    public int Price(ConfItem item) => (item.price * pricePercent + 99) / 100;

    /// <summary>Sells an item that the merchant has at the player's level.</summary>
    public Refusal Buy(Farm farm, int item, int amount)
    {
        if (amount is < 1 or > 100 || ConfNPCShop.Get(item) is not { } offer || ConfItem.Get(item) is not { } kind)
            return Refusal.Impossible;
        if (farm.Player.Level < offer.openLevel)
            return Refusal.LevelTooLow;

        Refusal refusal = depots.RoomFor(farm, item, amount);
        if (refusal == Refusal.None && !IsGift(farm, kind, amount))
            refusal = depots.Pay(farm, (Money.Coins, Price(kind) * amount));
        if (refusal == Refusal.None)
            farm.Give(item, amount);
        return refusal;
    }

    /// <summary>Whoever has neither seeds nor crops nor the coins for them gets a handful of the first crop.</summary>
    private bool IsGift(Farm farm, ConfItem item, int amount) =>
        amount == 1 && item.openLevel == 1 && item.Subclass == (int)ItemKind.Crop && farm.Count(Money.Coins) < Price(item)
        && !ConfBotany.array.Exists(crop => farm.Count(crop.HarvesID) > 0) && !farm.Buildings.Any(plot => plot.Crop is not null);
}
