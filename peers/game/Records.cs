/*
 * Translates farms, buildings, orders, ships, letters and players into the message records sent to
 * clients. The overloads of Of build on each other: a building's record takes in those of its
 * orders, animals or stored items, and a crate's those of its goods. Nothing here changes a farm.
 * Moments kept by the rules as absolute times mostly go out as milliseconds left, which Left works
 * out from the shared game clock. The static methods need neither rules nor clock, so they can be
 * called without an instance.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;
using static BrixGame.BuildingType;
using Building = Peers.Game.Rules.Building;

namespace Peers.Game;

/// <summary>Puts what belongs to a farm into the records that the client reads.</summary>
public sealed class Records(FarmRules rules, GameClock clock)
{
    /// <summary>A building by its id. Of one that does not exist the client learns only that.</summary>
    public DBuildingInfo Of(Farm farm, long id) => farm.Building(id) is { } building ? Of(farm, building) : new DBuildingInfo { Id = id };

    /// <summary>
    /// Fills in what all buildings share, then adds the one part that belongs to the building's
    /// function. The building's Sn must have a row in ConfBuildingBasics, or the lookup ends in a
    /// null reference.
    /// </summary>
    public DBuildingInfo Of(Farm farm, Building building)
    {
        var record = new DBuildingInfo
        {
            Id = building.Id,
            Sn = building.Sn,
            Pos = new DVector2 { X = building.X, Y = building.Y },
            IsDir = building.Turned,
            DoneTime = building.DoneAt,
        };

        // Functions that are not listed here send the shared fields alone.
        switch ((BuildingFunctionEnum)ConfBuildingBasics.Get(building.Sn)!.FunctionType)
        {
            case BuildingFunctionEnum.Block:
                // An empty plot goes out as crop 0 with no time left, because Left turns the
                // missing ripening time 0 into 0.
                record.Farm = new DFarm { FarmerId = building.Crop?.Sn ?? 0, Time = Left(building.Crop?.RipeAt ?? 0) };
                break;
            case BuildingFunctionEnum.Granary or BuildingFunctionEnum.Goods:
                // The stock belongs to the farm, not to the building, so it is picked out by the
                // kind of depot.
                record.Depot = new DDepot { Level = building.DepotLevel, ItemList = Contents(farm, (BuildingTypeEnum)building.Sn) };
                break;
            case BuildingFunctionEnum.Production:
                record.Manu = OfWorkshop(building);
                break;
            case BuildingFunctionEnum.Incubation:
                // The position in the list serves as the animal's id. OfAnimal gives null only for
                // positions outside the list, which cannot occur here.
                record.Feed = new DFeed { InfosList = [.. building.Animals.Select((_, animal) => OfAnimal(building, animal)!)] };
                break;
            // Without a tree the case does not match, and the record goes out with no Tree part.
            case BuildingFunctionEnum.FruitTree when building.Tree is { } tree:
                record.Tree = new DTree { Time = Left(tree.RipeAt), Phase = tree.Picked, State = (int)tree.Care };
                break;
            case BuildingFunctionEnum.OrderPanel:
                record.Order = new DOrder { InfoList = [.. building.Orders.Select(Of)], IsReward = rules.Orders.HasBonus(building) };
                break;
            case BuildingFunctionEnum.VoiceHouse:
                // A house without a voice message sends an empty text instead of null.
                record.Spker = new DSpker { Msg = building.Voice ?? "" };
                break;
        }
        return record;
    }

    /// <summary>A building as others see it: what lies in the depots is nobody else's business.</summary>
    public DBuildingInfo OfVisited(Farm farm, Building building)
    {
        // Of makes a new record at each call, so emptying it below leaves the farm's own stock
        // untouched. The level of the depot stays visible.
        DBuildingInfo record = Of(farm, building);
        if (record.HasDepot)
            record.Depot!.ItemList = null;
        return record;
    }

    /// <summary>Another player, as the lists of this one show people.</summary>
    public DFriendInfo Of(Farm farm, Farm other, bool isOnline) => new()
    {
        HumanId = other.Id,
        HumanName = other.Player.Name,
        Level = other.Player.Level,
        ModSn = other.Player.Portrait,
        NationFlag = other.Player.Nation,
        ChatSn = rules.Friends.Relation(farm, other.Id, BondKind.Chat),
        BuySn = rules.Friends.Relation(farm, other.Id, BondKind.Trade),
        HelpSn = rules.Friends.Relation(farm, other.Id, BondKind.Help),
        IsHelp = rules.NeedsHelp(other),
        IsShield = farm.Circle.Shielded.Contains(other.Id),
        IsOnline = isOnline,
        LoginOut = other.Player.SeenAt,
        FacebookUrl = other.Player.Picture,
        Gender = other.Player.Gender,
    };

    /// <summary>
    /// The helper's details come from the helper's farm, while SoilId is the id of the tree that
    /// was helped.
    /// </summary>
    public static DTreeHelpRecord OfHelper(Farm helper, long tree) => new()
    {
        Name = helper.Player.Name,
        Level = helper.Player.Level,
        FacebookUrl = helper.Player.Picture,
        Headsn = helper.Player.Portrait,
        Sex = helper.Player.Gender,
        Nation = helper.Player.Nation,
        HumanId = helper.Id,
        SoilId = tree,
    };

    /// <summary>An animal of a pen, or null if there is none. Its time is what is left until it gives something; below 0 it is hungry.</summary>
    public DFeedInfo? OfAnimal(Building pen, int animal) => animal < 0 || animal >= pen.Animals.Count ? null : new DFeedInfo
    {
        AnimalId = animal,
        GrowTime = pen.Animals[animal] == PenRules.Hungry ? -1 : Left(pen.Animals[animal]),
    };

    /// <summary>An order. After one that was turned down, its time is what is left until the next customer comes.</summary>
    public DOrderInfo Of(Order order) => new()
    {
        State = order.OpenAt > clock.Now ? EOrderState.DEl : EOrderState.COMMON,
        OrderId = order.Id,
        Name = order.Customer,
        Icon = order.Portrait,
        Money = order.Coins,
        Exp = order.Experience,
        ItemList = [.. order.Wanted.Select(goods => Of(goods))],
        SurTime = Left(order.OpenAt),
        AllTime = GameTables.Number("ORDER_WAIT_SECONDS") * 1000L,
    };

    public static DItem Of(Goods goods) => new() { Id = goods.Item, Num = goods.Amount };

    /// <summary>A box of a ship.</summary>
    public DShipBox Of(Farm owner, Crate crate, Func<long, Farm?> farmOf)
    {
        // The order of the cases matters: the first takes the crates filled by somebody else, so
        // the next two can only mean the owner. For owner 5, a full crate filled by 7 is
        // HELP_FINISH whether or not help was asked for; filled by 5 it is HELP_UNFINISH_ME_FINISH
        // if help was asked for and ME_FINISH if not. A crate that is not full depends on AskedAt
        // alone.
        var box = new DShipBox
        {
            BoxId = crate.Id,
            State = (crate.IsFull, crate.AskedAt > 0) switch
            {
                (true, _) when crate.FilledBy != owner.Id => EShipBoxState.HELP_FINISH,
                (true, true) => EShipBoxState.HELP_UNFINISH_ME_FINISH,
                (true, false) => EShipBoxState.ME_FINISH,
                (false, true) => EShipBoxState.HELP_UNFINISH,
                _ => EShipBoxState.ME_UNFINISH,
            },
            Item = Of(crate.Wanted),
            RewardList = [Of(new Goods(Money.Experience, crate.Experience))],
        };
        // If the helper's farm cannot be found, the box keeps its state HELP_FINISH but names
        // nobody.
        if (box.State == EShipBoxState.HELP_FINISH && farmOf(crate.FilledBy) is { } helper)
        {
            (box.HelperID, box.HelperName, box.HelpModSn) = (helper.Id, helper.Player.Name, helper.Player.Portrait);
            (box.HelperLevel, box.HelperNation, box.Gender) = (helper.Player.Level, helper.Player.Nation, helper.Player.Gender);
            box.FacebookUrl = helper.Player.Picture;
        }
        return box;
    }

    /// <summary>One of a ship's frigates, as the owner or somebody else sees it.</summary>
    public static DShipGuardInfo OfGuard(Farm owner, int slot, Farm viewer, Func<long, Farm?> farmOf)
    {
        // Both must be found, the guard in this slot and the farm of its player. Otherwise the
        // slot is shown as empty by the code below.
        if (owner.Harbour.Guards.Find(guard => guard.Slot == slot) is { } guard && farmOf(guard.Player) is { } helper)
        {
            return new DShipGuardInfo
            {
                GuardIdx = slot,
                HumanId = helper.Id,
                HumanName = helper.Player.Name,
                ModSn = helper.Player.Portrait,
                FacebookUrl = helper.Player.Picture,
                Nation = helper.Player.Nation,
                IsFlag = guard.IsThanked,
                State = DShipGuardState.EFFECT_GUARD,
            };
        }

        // The owner sees an empty slot as merely without effect. Anybody else may take it, unless
        // already guarding this ship in any of its slots: one player can hold only one.
        DShipGuardState state = owner == viewer ? DShipGuardState.NOEFFECT_GUARD
            : owner.Harbour.Guards.Exists(other => other.Player == viewer.Id) ? DShipGuardState.NOCAN_GUARD : DShipGuardState.CAN_GUARD;
        return new DShipGuardInfo { GuardIdx = slot, HumanId = 0, State = state };
    }

    /// <summary>Another player, as raiders see the owner of a ship.</summary>
    public DShipStealInfo OfTarget(Farm farm, Farm other) => new()
    {
        HumanID = other.Id,
        HumanName = other.Player.Name,
        NationFlag = other.Player.Nation,
        Level = other.Player.Level,
        ModSn = other.Player.Portrait,
        ChatSn = rules.Friends.Relation(farm, other.Id, BondKind.Chat),
        BuySn = rules.Friends.Relation(farm, other.Id, BondKind.Trade),
        HelpSn = rules.Friends.Relation(farm, other.Id, BondKind.Help),
        AttackCount = farm.Harbour.Raiders.GetValueOrDefault(other.Id),
        FacebookUrl = other.Player.Picture,
        Gender = other.Player.Gender,
    };

    /// <summary>Another player, as the dragon's list shows people.</summary>
    public DBuildStealHumanInfo OfVictim(Farm farm, Farm other) => new()
    {
        HumanID = other.Id,
        HumanName = other.Player.Name,
        Nation = other.Player.Nation,
        Level = other.Player.Level,
        ModSn = other.Player.Portrait,
        ChatSn = rules.Friends.Relation(farm, other.Id, BondKind.Chat),
        BuySn = rules.Friends.Relation(farm, other.Id, BondKind.Trade),
        HelpSn = rules.Friends.Relation(farm, other.Id, BondKind.Help),
        StealCount = farm.Dragon.Thieves.GetValueOrDefault(other.Id),
        FacebookUrl = other.Player.Picture,
        Gender = other.Player.Gender,
    };

    /// <summary>Who was on a plot, and what is missing there.</summary>
    public DBuildStealInfo Of(Building plot, Farm thief) => new()
    {
        Buildid = plot.Id,
        Index = 0,
        HumanID = thief.Id,
        HumanName = thief.Player.Name,
        Nation = thief.Player.Nation,
        Level = thief.Player.Level,
        ModSn = thief.Player.Portrait,
        Gender = thief.Player.Gender,
        FacebookUrl = thief.Player.Picture,
        Result = plot.Theft!.Item != 0,
        ItemList = plot.Theft.Item != 0 ? [Of(new Goods(plot.Theft.Item, 1))] : [],
    };

    /// <summary>How far a player has come with an achievement.</summary>
    public DAchievement Of(Farm farm, ConfAchievementTerms terms)
    {
        // The number of the terms is also the key under which the farm keeps its counts and
        // rewards.
        var deed = (AchievementKind)terms.sn;
        // The state is decided from the top down: finished first, then reached with a reward still
        // waiting, else under way. Progress is 0 for a deed that was never counted. Time is the
        // last entry in the deed's list of rewards, or 0 if it has no list; a list that exists
        // must hold at least one entry, since [^1] fails on an empty one.
        return new DAchievement
        {
            Sn = terms.sn,
            Progress = farm.Deeds.Counts.GetValueOrDefault(deed),
            Layer = rules.Achievements.Layer(farm, deed),
            State = rules.Achievements.IsFinished(farm, deed) ? EAchievementState.FINISH
                : rules.Achievements.IsReached(farm, terms) ? EAchievementState.UNRECEIVED : EAchievementState.UNDERWAY,
            Time = farm.Deeds.Rewarded.GetValueOrDefault(deed)?[^1] ?? 0,
        };
    }

    /// <summary>A letter. The client knows its text by the number of its content.</summary>
    public static DMail Of(Letter letter) => new()
    {
        Id = letter.Id,
        MailSn = letter.Content,
        SendSn = ConfMailContent.Get(letter.Content)!.Addresser,
        Timestamp = letter.SentAt,
        Read = letter.IsRead,
        Pickup = letter.IsEmptied,
        ItemList = [.. letter.Gifts.Select(Of)],
    };

    /// <summary>What lies in a cell of a shop.</summary>
    public DShopGoods Of(Offer offer) => new()
    {
        CellIdx = offer.Cell,
        ItemSn = offer.Goods.Item,
        ItemNum = offer.Goods.Amount,
        SellPrice = offer.Price,
        IsAds = offer.IsAdvertised,
        IsSold = offer.SoldAt <= clock.Now,
        BuyerName = offer.Buyer ?? "",
    };

    /// <summary>
    /// Keeps the order in which the shop holds its offers; whether each one is sold is judged by
    /// the clock at the time of the call.
    /// </summary>
    public List<DShopGoods> OffersOf(Building shop) => [.. shop.Offers.Select(Of)];

    /// <summary>
    /// A new snapshot at each call, which is why Notices can keep it in visitor.Told and compare
    /// later ones with it. Coins and diamonds are counted from the farm's items, the rest comes
    /// from the player.
    /// </summary>
    public static DHumanInfo Of(Farm farm) => new()
    {
        Id = farm.Id,
        Name = farm.Player.Name,
        Level = farm.Player.Level,
        Exp = farm.Player.Exp,
        Coin = farm.Count(Money.Coins),
        Diamond = farm.Count(Money.Diamonds),
        Nation = farm.Player.Nation,
        Raiseflag = farm.Player.FlagRaised,
        Beginner = farm.Player.GuideStep,
        HeadSn = farm.Player.Portrait,
        Gender = farm.Player.Gender,
        FacebookId = farm.Player.PlatformId,
        FacebookName = farm.Player.PlatformName,
        Facebookurl = farm.Player.Picture,
    };

    /// <summary>The fields of a player that are no longer what they were.</summary>
    public static DHumanInfo Difference(DHumanInfo before, DHumanInfo now)
    {
        // Starts empty and sets only what differs, so a field left unset means no change. If coins
        // go from 100 to 80 and nothing else moves, Coin = 80 is the only field set. The Id is not
        // carried over. A field added to the snapshot above needs its own comparison here, or its
        // changes are not reported.
        var changed = new DHumanInfo();
        if (now.Name != before.Name)
            changed.Name = now.Name;
        if (now.Level != before.Level)
            changed.Level = now.Level;
        if (now.Exp != before.Exp)
            changed.Exp = now.Exp;
        if (now.Coin != before.Coin)
            changed.Coin = now.Coin;
        if (now.Diamond != before.Diamond)
            changed.Diamond = now.Diamond;
        if (now.Nation != before.Nation)
            changed.Nation = now.Nation;
        if (now.Raiseflag != before.Raiseflag)
            changed.Raiseflag = now.Raiseflag;
        if (now.Beginner != before.Beginner)
            changed.Beginner = now.Beginner;
        // The gender travels with the portrait and is not compared by itself.
        if (now.HeadSn != before.HeadSn)
            (changed.HeadSn, changed.Gender) = (now.HeadSn, now.Gender);
        // These three go together, and the platform's id alone decides whether they are sent.
        if (now.FacebookId != before.FacebookId)
            (changed.FacebookId, changed.FacebookName, changed.Facebookurl) = (now.FacebookId, now.FacebookName, now.Facebookurl);
        return changed;
    }

    /// <summary>
    /// Notices sends this after a change of the stock or of the depot building, so that the client
    /// has both the filling and the limit.
    /// </summary>
    public SCDepotNumberChange FillingOf(Farm farm, BuildingTypeEnum depot) => new()
    {
        BuildSn = (int)depot,
        CurrNum = rules.Depots.Filling(farm, depot),
        MaxNum = rules.Depots.Capacity(farm, depot),
    };

    /// <summary>
    /// Splits the jobs into finished and unfinished by comparing their end with the clock, so no
    /// stored state has to be updated when a job ends.
    /// </summary>
    private DManufacture OfWorkshop(Building workshop)
    {
        // A lookup gives an empty sequence for a missing key and keeps the order of the jobs, so
        // neither half needs a check.
        ILookup<bool, Job> jobs = workshop.Jobs.ToLookup(job => job.DoneAt <= clock.Now);
        // Time belongs to the first unfinished job in the list, and is 0 if there is none. At
        // 1000, jobs ending at 900, 1500 and 2500 give one finished recipe, two in the making and
        // a Time of 500.
        return new DManufacture
        {
            AlreadySnList = [.. jobs[true].Select(job => job.Recipe)],
            IngSnList = [.. jobs[false].Select(job => job.Recipe)],
            Num = ProductionRules.Places(workshop),
            Diamind = ProductionRules.PlacePrice(workshop),
            Time = Left(jobs[false].FirstOrDefault()?.DoneAt ?? 0),
        };
    }

    /// <summary>The milliseconds until then.</summary>
    public long Left(long end) => Math.Max(0, end - clock.Now);

    /// <summary>
    /// Goes through all items of the farm and keeps those that the depot rules assign to this kind
    /// of depot.
    /// </summary>
    private List<DItem> Contents(Farm farm, BuildingTypeEnum depot) =>
        [.. farm.Items.Where(item => rules.Depots.DepotOf(item.Key) == depot).Select(item => new DItem { Id = item.Key, Num = item.Value })];
}
