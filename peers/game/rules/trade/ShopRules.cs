using BrixGame;

namespace Peers.Game.Rules;

/// <summary>Trade between players, for which the game has no screen. Whatever nobody else wants, the villagers buy: the cheaper, the sooner.</summary>
public sealed class ShopRules(DepotRules depots)
{
    /// <summary>So much of one item fits into a cell.</summary>
    public const int MostInCell = 10;

    /// <summary>What neighbours offer waits for its buyer up to two hours; a player's dearest goods are gone before.</summary>
    public const long LongestSale = 2 * 60 * 60_000;

    private const int LongestSlogan = 60;

    private readonly int firstCells = GameTables.Number("SHOP_CELLS");
    private readonly int cellPrice = GameTables.Number("SHOP_CELL_DIAMONDS");
    private readonly int mostPercent = GameTables.Number("SHOP_MAX_PRICE_PERCENT");
    private readonly int saleSeconds = GameTables.Number("SHOP_SALE_SECONDS");
    private readonly int emojiPrice = GameTables.Number("SHOP_EMOJI_DIAMONDS");
    private readonly Diamonds diamonds = new();

    /// <summary>From one free advert to the next.</summary>
    public long AdvertPause { get; } = GameTables.Number("SHOP_ADVERT_SECONDS") * 1000L;

    /// <summary>The building that keeps a farm's offers, from the shop's level on: its news stand.</summary>
    public Building? Shop(Farm farm) => GameTables.IsOpen(FunctionKind.Shop, farm.Player.Level)
        ? farm.Buildings.FirstOrDefault(building => ConfBuildingBasics.Get(building.Sn)?.FunctionType == (int)BuildingType.BuildingFunctionEnum.AdsHouse)
        : null;

    public int Cells(Building shop) => Math.Min(firstCells + shop.BoughtPlaces, ConfBoothLattice.array.Count);

    /// <summary>Puts goods into an empty cell.</summary>
    public Refusal Offer(Farm farm, int cell, Goods goods, int price, long now)
    {
        if (Shop(farm) is not { } shop || cell < 1 || cell > Cells(shop) || shop.Offers.Exists(offer => offer.Cell == cell)
            || goods.Amount is < 1 or > MostInCell || depots.DepotOf(goods.Item) is null || ConfItem.Get(goods.Item) is not { } item)
            return Refusal.Impossible;
        if (price < item.minimumValue * goods.Amount || price > Dearest(item) * goods.Amount)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (goods.Item, goods.Amount));
        if (refusal != Refusal.None)
            return refusal;

        // Twice the usual price takes sixteen times as long.
        double dear = (double)price / (item.price * goods.Amount);
        long soldAt = now + (long)(saleSeconds * 1000.0 * Math.Pow(dear, 4));
        farm.Change(shop, fuller => fuller.Offers.Add(new Offer(cell, goods, price, soldAt)));
        return Refusal.None;
    }

    /// <summary>The most that can be asked for one.</summary>
    public int Dearest(ConfItem item) => item.price * mostPercent / 100;

    /// <summary>Takes back what nobody has bought.</summary>
    public Refusal TakeBack(Farm farm, int cell, long now)
    {
        if (Find(farm, cell) is not ({ } shop, { } offer) || offer.SoldAt <= now)
            return Refusal.Impossible;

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
        farm.Note(AchievementKind.CoinsEarned, offer.Price);
        return Refusal.None;
    }

    /// <summary>Buys what lies in a cell of another player's shop.</summary>
    public Refusal Purchase(Farm buyer, Farm seller, int cell, long now)
    {
        if (buyer == seller || Find(seller, cell) is not ({ } shop, { } offer) || offer.SoldAt <= now)
            return Refusal.Impossible;

        Refusal refusal = depots.RoomFor(buyer, offer.Goods.Item, offer.Goods.Amount);
        if (refusal == Refusal.None)
            refusal = depots.Pay(buyer, (Money.Coins, offer.Price));
        if (refusal != Refusal.None)
            return refusal;

        buyer.Give(offer.Goods.Item, offer.Goods.Amount);
        Replace(seller, shop, offer, offer with { SoldAt = now, Buyer = buyer.Player.Name });
        return Refusal.None;
    }

    /// <summary>What has been sold since this was last asked.</summary>
    public List<Offer> NewlySold(Farm farm, long now)
    {
        if (Shop(farm) is not { } shop || !shop.Offers.Exists(IsNews))
            return [];

        List<Offer> sold = shop.Offers.FindAll(IsNews);
        foreach (Offer offer in sold)
            Replace(farm, shop, offer, offer with { IsTold = true });
        return sold;

        bool IsNews(Offer offer) => offer.SoldAt <= now && !offer.IsTold;
    }

    /// <summary>Puts an offer into the newspaper. Every now and then that is free.</summary>
    public Refusal Advertise(Farm farm, int cell, long now)
    {
        if (Find(farm, cell) is not ({ } shop, { } offer) || offer.IsAdvertised || offer.SoldAt <= now)
            return Refusal.Impossible;
        if (farm.Stall.NextAdvertAt > now)
            return Refusal.NotReady;

        // Villagers read the newspaper, too.
        Replace(farm, shop, offer, offer with { IsAdvertised = true, SoldAt = now + ((offer.SoldAt - now) / 2) });
        farm.ChangePage(farm.Stall, stall => stall.NextAdvertAt = now + AdvertPause);
        return Refusal.None;
    }

    /// <summary>Makes the next advert possible at once, for diamonds.</summary>
    public Refusal HurryAdvert(Farm farm, long now)
    {
        if (Shop(farm) is null || farm.Stall.NextAdvertAt <= now)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(farm.Stall.NextAdvertAt - now)));
        if (refusal == Refusal.None)
            farm.ChangePage(farm.Stall, stall => stall.NextAdvertAt = now);
        return refusal;
    }

    public Refusal Praise(Farm farm, string slogan)
    {
        if (slogan.Length > LongestSlogan || !Texts.IsReadable(slogan))
            return Refusal.BadName;

        farm.ChangePage(farm.Stall, stall => stall.Slogan = slogan);
        return Refusal.None;
    }

    /// <summary>Buys an emoji for the shop's slogan.</summary>
    public Refusal BuyEmoji(Farm farm, int emoji)
    {
        if (ConfEmoji.Get(emoji) is null || farm.Stall.Emojis.Contains(emoji))
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, emojiPrice));
        if (refusal == Refusal.None)
            farm.ChangePage(farm.Stall, stall => stall.Emojis.Add(emoji));
        return refusal;
    }

    /// <summary>The diamonds that the next cell costs, or 0 when there is none.</summary>
    public int CellPrice(Building shop) => Cells(shop) < ConfBoothLattice.array.Count ? cellPrice * (shop.BoughtPlaces + 1) : 0;

    /// <summary>Adds a cell, for diamonds.</summary>
    public Refusal BuyCell(Farm farm)
    {
        if (Shop(farm) is not { } shop)
            return Refusal.Impossible;
        if (Cells(shop) == ConfBoothLattice.array.Count)
            return Refusal.TooMany;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, CellPrice(shop)));
        if (refusal == Refusal.None)
            farm.Change(shop, wider => wider.BoughtPlaces++);
        return refusal;
    }

    private static void Replace(Farm farm, Building shop, Offer old, Offer changed) =>
        farm.Change(shop, edited => edited.Offers[edited.Offers.IndexOf(old)] = changed);

    private (Building Shop, Offer Offer)? Find(Farm farm, int cell) =>
        Shop(farm) is { } shop && shop.Offers.Find(offer => offer.Cell == cell) is { } offer ? (shop, offer) : null;
}
