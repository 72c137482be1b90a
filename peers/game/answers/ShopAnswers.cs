/*
 * Runs the players' shops: filling, emptying and enlarging one's own, advertising offers,
 * decorating with slogans and emojis, and buying from others. Each handler asks ShopRules first
 * and then sends the cell, price or waiting time as it stands afterwards. Cell and Pause supply
 * that state for most replies. ShowAdverts and Purchase also reach into other players' farms,
 * which may be missing or have no shop.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>The players' roadside shops, and the newspaper that advertises them.</summary>
public sealed class ShopAnswers
{
    /// <summary>
    /// Thirty sellers are asked for twelve places, since some have no farm, no shop or nothing
    /// advertised.
    /// </summary>
    private const int MostAdverts = 12, SellersAsked = 30;
    /// <summary>
    /// Goes to the player as RefreshTime in milliseconds (300,000), whereas AdsCdTime is sent in
    /// seconds.
    /// </summary>
    private const long NewspaperMilliseconds = 5 * 60_000;

    private readonly GameServer server;
    private readonly ShopRules rules;

    public ShopAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Shop;
        requests.On<CSShopGoodsInfo>((visitor, farm, request) => ShowOwn(visitor, farm));
        requests.On<CSShopGoodsOn>(Offer);
        requests.On<CSShopGoodsOff>(TakeBack);
        requests.On<CSShopGetReward>(Collect);
        requests.On<CSShopGoodsAds>(Advertise);
        requests.On<CSShopBuyAds>(BuyAdvert);
        requests.On<CSShopUnlockCell>(BuyCell);
        requests.On<CSShopSloganMod>(Praise);
        requests.On<CSShopEmojiBuy>(BuyEmoji);
        requests.On<CSShopAdsInfo>((visitor, farm, request) => ShowAdverts(visitor, farm));
        requests.On<CSShopAdsOpen>((visitor, farm, request) => { });
        requests.On<CSShopAdsClose>((visitor, farm, request) => { });
        requests.On<CSShopPurchase>(Purchase);
    }

    private void ShowOwn(Visitor visitor, Farm farm)
    {
        // Slogan, emojis and waiting time belong to the stall and are sent even to a farm without
        // a shop, which then shows 0 cells.
        var reply = new SCShopGoodsInfo
        {
            CellNum = 0,
            Slogan = farm.Stall.Slogan,
            EmojiSnsList = [.. farm.Stall.Emojis],
            AdsCdTime = Pause(farm),
        };
        if (rules.Shop(farm) is { } shop)
        {
            (reply.CellNum, reply.DiamondNum) = (rules.Cells(shop), rules.CellPrice(shop));
            reply.InfosList = server.Records.OffersOf(shop);
        }
        visitor.Tell(reply);
    }

    private void Offer(Visitor visitor, Farm farm, CSShopGoodsOn request)
    {
        bool granted = visitor.Granted(rules.Offer(farm, request.CellIdx, new Goods(request.ItemSn, request.ItemNum), request.SellPrice, server.Clock.Now));
        // The advert is tried only once the goods are on offer. If it is refused, the offer still
        // stands and Result below stays true.
        if (granted && request.IsAds && visitor.Granted(rules.Advertise(farm, request.CellIdx, server.Clock.Now)))
            visitor.Tell(new SCShopAdsTime { AdsCdTime = Pause(farm) });
        // Read after the advert, so the cell shows whether the offer is advertised.
        visitor.Tell(new SCShopGoodsOn { Result = granted, Info = Cell(farm, request.CellIdx) });
    }

    /// <summary>
    /// Result comes before Info because initializers run in the order written: the cell must be
    /// read after the rule has changed it. Collect keeps the same order.
    /// </summary>
    private void TakeBack(Visitor visitor, Farm farm, CSShopGoodsOff request) =>
        visitor.Tell(new SCShopGoodsOff { Result = visitor.Granted(rules.TakeBack(farm, request.CellIdx, server.Clock.Now)), Info = Cell(farm, request.CellIdx) });

    private void Collect(Visitor visitor, Farm farm, CSShopGetReward request) =>
        visitor.Tell(new SCShopGetRewardResult { Result = visitor.Granted(rules.Collect(farm, request.CellIdx, server.Clock.Now)), Info = Cell(farm, request.CellIdx) });

    private void Advertise(Visitor visitor, Farm farm, CSShopGoodsAds request)
    {
        bool granted = visitor.Granted(rules.Advertise(farm, request.CellIdx, server.Clock.Now));
        visitor.Tell(new SCShopGoodsAds { Result = granted, Info = Cell(farm, request.CellIdx) });
        // Sent after a refusal as well, so the player sees how long he has to wait. Pause rounds
        // up: 1,500 milliseconds left become 2 seconds, and a moment already past becomes 0.
        visitor.Tell(new SCShopAdsTime { AdsCdTime = Pause(farm) });
    }

    private void BuyAdvert(Visitor visitor, Farm farm, CSShopBuyAds request)
    {
        visitor.Tell(new SCShopBuyAds { Result = visitor.Granted(rules.HurryAdvert(farm, server.Clock.Now)) });
        visitor.Tell(new SCShopAdsTime { AdsCdTime = Pause(farm) });
    }

    private void BuyCell(Visitor visitor, Farm farm, CSShopUnlockCell request)
    {
        var reply = new SCShopUnlockCell { Result = visitor.Granted(rules.BuyCell(farm)) };
        // Read after the purchase, so a granted one reports the new number of cells and the price
        // of the next; a refused one reports the unchanged values.
        if (rules.Shop(farm) is { } shop)
            (reply.CellNum, reply.DiamondNum) = (rules.Cells(shop), rules.CellPrice(shop));
        visitor.Tell(reply);
    }

    /// <summary>
    /// The slogan is read back from the stall, so a refused change returns the one still in force.
    /// </summary>
    private void Praise(Visitor visitor, Farm farm, CSShopSloganMod request) =>
        visitor.Tell(new SCShopSloganMod { Result = visitor.Granted(rules.Praise(farm, request.Slogan)), Slogan = farm.Stall.Slogan });

    private void BuyEmoji(Visitor visitor, Farm farm, CSShopEmojiBuy request) =>
        visitor.Tell(new SCShopEmojiBuy { Result = visitor.Granted(rules.BuyEmoji(farm, request.EmojiSn)), EmojiSn = request.EmojiSn });

    private void ShowAdverts(Visitor visitor, Farm farm)
    {
        var adverts = new List<DShopAds>();
        foreach (long player in server.Store.Others(farm.Id, SellersAsked))
        {
            if (adverts.Count == MostAdverts)
                break;
            if (server.FarmOf(player) is not { } seller)
                continue;

            // The seller's farm is brought up to date first, as its offers are judged right after.
            server.Neighbours.Tend(seller, server.Clock.Now);
            // SoldAt lies in the future for an offer still to be had; one whose time has come is
            // passed over. Find stops at the first match, so a seller gets one advert at most.
            if (rules.Shop(seller) is not { } shop || shop.Offers.Find(offer => offer.IsAdvertised && offer.SoldAt > server.Clock.Now) is not { } offer)
                continue;

            adverts.Add(new DShopAds
            {
                SellerId = seller.Id,
                SellerName = seller.Player.Name,
                SellerSlogan = seller.Stall.Slogan,
                ItemSn = offer.Goods.Item,
                ItemNum = offer.Goods.Amount,
                SellPrice = offer.Price,
                NeedHelp = server.Rules.NeedsHelp(seller),
            });
        }
        visitor.Tell(new SCShopAdsInfo { InfosList = adverts, RefreshTime = NewspaperMilliseconds });
    }

    private void Purchase(Visitor visitor, Farm farm, CSShopPurchase request)
    {
        // When the seller's farm is missing, the rule is not asked and visitor.Granted is not
        // called, so the buyer gets just the failed result.
        bool granted = server.FarmOf(request.HumanId) is { } seller && visitor.Granted(rules.Purchase(farm, seller, request.CellIdx, server.Clock.Now));
        visitor.Tell(new SCShopPurchaseResult { Result = granted, CellIdx = request.CellIdx });
        if (!granted)
            return;

        // The pattern variable above is not certain to be set here, so the farm is fetched again;
        // it was found a moment ago, or nothing would have been granted.
        Farm from = server.FarmOf(request.HumanId)!;
        server.Rules.Friends.Bond(farm, from, BondKind.Trade);
        // The buyer sees the seller's cell as the purchase left it.
        visitor.Tell(new SCShopGoodsUpdate { HumanId = from.Id, Info = Cell(from, request.CellIdx) });
    }

    /// <summary>
    /// Without a shop or an offer in that cell, a blank record with just the cell's number is sent.
    /// </summary>
    private DShopGoods Cell(Farm farm, int cell) =>
        rules.Shop(farm)?.Offers.Find(offer => offer.Cell == cell) is { } offer ? server.Records.Of(offer) : new DShopGoods { CellIdx = cell };

    /// <summary>The seconds until the next free advert.</summary>
    private int Pause(Farm farm) => (int)Math.Ceiling(Math.Max(0, farm.Stall.NextAdvertAt - server.Clock.Now) / 1000.0);
}
