/*
 * Runs a farm's shop without any timer: Offer works out at once when the villagers will buy, and a
 * sale is simply that moment having passed. Until then TakeBack can return the goods to the
 * depots; from then on Collect pays out the coins. Each method looks up the shop first, and checks
 * everything, payment included, before it changes an offer or a cell.
 */
using BrixGame;

namespace Peers.Game.Rules;

/// <summary>The roadside shop. Whatever nobody else wants, the villagers buy: the cheaper, the sooner.</summary>
public sealed class ShopRules(DepotRules depots)
{
    /// <summary>So much of one item fits into a cell.</summary>
    public const int MostInCell = 10;

    private readonly int firstCells = GameTables.Number("SHOP_CELLS");
    private readonly int cellPrice = GameTables.Number("SHOP_CELL_DIAMONDS");
    private readonly int mostPercent = GameTables.Number("SHOP_MAX_PRICE_PERCENT");
    private readonly int saleSeconds = GameTables.Number("SHOP_SALE_SECONDS");

    /// <summary>
    /// Bought cells come on top of the first ones, but never more than the lattice table has rows.
    /// </summary>
    public int Cells(Building shop) => Math.Min(firstCells + shop.BoughtPlaces, ConfBoothLattice.array.Count);

    /// <summary>Puts goods into an empty cell.</summary>
    public Refusal Offer(Farm farm, int cell, Goods goods, int price, long now)
    {
        if (Shop(farm) is not { } shop || cell < 1 || cell > Cells(shop) || shop.Offers.Exists(offer => offer.Cell == cell)
            || goods.Amount is < 1 or > MostInCell || depots.DepotOf(goods.Item) is null || ConfItem.Get(goods.Item) is not { } item)
            return Refusal.Impossible;
        // The price is for the whole cell, so both limits are multiplied by the amount.
        if (price < item.minimumValue * goods.Amount || price > Dearest(item) * goods.Amount)
            return Refusal.Impossible;

        // The goods themselves are the payment: they leave the depot now, and the offer holds them
        // from here on.
        Refusal refusal = depots.Pay(farm, (goods.Item, goods.Amount));
        if (refusal != Refusal.None)
            return refusal;

        // Twice the usual price takes sixteen times as long.
        double dear = (double)price / (item.price * goods.Amount);
        // The usual price sells after saleSeconds, half of it after a sixteenth of that time.
        long soldAt = now + (long)(saleSeconds * 1000.0 * Math.Pow(dear, 4));
        farm.Change(shop, fuller => fuller.Offers.Add(new Offer(cell, goods, price, soldAt)));
        return Refusal.None;
    }

    /// <summary>The most that can be asked for one.</summary>
    public int Dearest(ConfItem item) => item.price * mostPercent / 100;

    /// <summary>Takes back what nobody has bought.</summary>
    public Refusal TakeBack(Farm farm, int cell, long now)
    {
        // Once SoldAt is reached the goods belong to the villagers, and only Collect can empty the
        // cell.
        if (Find(farm, cell) is not ({ } shop, { } offer) || offer.SoldAt <= now)
            return Refusal.Impossible;

        // Room is checked before the offer goes, so that a full depot leaves the goods in the
        // shop.
        Refusal refusal = depots.RoomFor(farm, offer.Goods.Item, offer.Goods.Amount);
        if (refusal != Refusal.None)
            return refusal;

        farm.Change(shop, emptier => emptier.Offers.Remove(offer));
        farm.Give(offer.Goods.Item, offer.Goods.Amount);
        return Refusal.None;
    }

    /// <summary>Takes the coins for what is sold.</summary>
    public Refusal Collect(Farm farm, int cell, long now)
    {
        if (Find(farm, cell) is not ({ } shop, { } offer))
            return Refusal.Impossible;
        if (offer.SoldAt > now)
            return Refusal.NotReady;

        farm.Change(shop, emptier => emptier.Offers.Remove(offer));
        farm.Give(Money.Coins, offer.Price);
        return Refusal.None;
    }

    /// <summary>Adds a cell, for diamonds.</summary>
    public Refusal BuyCell(Farm farm)
    {
        if (Shop(farm) is not { } shop)
            return Refusal.Impossible;
        if (Cells(shop) == ConfBoothLattice.array.Count)
            return Refusal.TooMany;

        // Each further cell costs more: the first cellPrice, the third three times as much.
        Refusal refusal = depots.Pay(farm, (Money.Diamonds, cellPrice * (shop.BoughtPlaces + 1)));
        if (refusal == Refusal.None)
            farm.Change(shop, wider => wider.BoughtPlaces++);
        return refusal;
    }

    /// <summary>
    /// Null while the player's level is below that at which the shop opens, even if it already
    /// stands on the farm.
    /// </summary>
    private static Building? Shop(Farm farm) => farm.Buildings.FirstOrDefault(building =>
        ConfBuildingBasics.Get(building.Sn)?.FunctionType == (int)BuildingType.BuildingFunctionEnum.ShopHouse && ConfBuildingLimit.Get(building.Sn)!.OpenClass <= farm.Player.Level);

    /// <summary>
    /// Null both without an open shop and for an empty cell; callers answer either with Impossible.
    /// </summary>
    private static (Building Shop, Offer Offer)? Find(Farm farm, int cell) =>
        Shop(farm) is { } shop && shop.Offers.Find(offer => offer.Cell == cell) is { } offer ? (shop, offer) : null;
}
