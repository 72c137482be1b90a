using BrixGame;

namespace Peers.Game.Rules;

/// <summary>The order board: customers ask for what the farm can bring forth, and pay more than it is worth.</summary>
public sealed class OrderRules(DepotRules depots, LevelRules levels, Random dice)
{
    private readonly int count = GameTables.Number("ORDER_COUNT");
    private readonly int mostKinds = GameTables.Number("ORDER_MAX_KINDS");
    private readonly int coinPercent = GameTables.Number("ORDER_COIN_PERCENT");
    private readonly int experiencePercent = GameTables.Number("ORDER_EXP_PERCENT");
    private readonly int bonusEvery = GameTables.Number("ORDER_REWARD_EVERY");
    private readonly int crowdedPercent = GameTables.Number("ORDER_CROWDED_PERCENT");
    private readonly Diamonds diamonds = new();
    private readonly Demand demand = new(dice);

    /// <summary>How long the next customer takes to come after an order was turned down.</summary>
    public long Wait { get; } = GameTables.Number("ORDER_WAIT_SECONDS") * 1000L;

    /// <summary>The orders on the board; free places are filled first.</summary>
    public IReadOnlyList<Order> Look(Farm farm, long now)
    {
        if (Board(farm) is not { } board)
            return [];

        for (int id = 1; id <= count; id++)
        {
            if (!board.Orders.Exists(order => order.Id == id))
                Write(farm, board, id, now);
        }
        return board.Orders;
    }

    public Refusal Deliver(Farm farm, int id, long now)
    {
        if (Find(farm, id) is not ({ } board, { } order))
            return Refusal.Impossible;
        if (order.OpenAt > now)
            return Refusal.NotReady;

        Refusal refusal = depots.Pay(farm, order.Wanted.Select(goods => (goods.Item, goods.Amount)));
        if (refusal != Refusal.None)
            return refusal;

        farm.Change(board, cleared =>
        {
            cleared.Orders.Remove(order);
            cleared.Deliveries++;
        });
        farm.Give(Money.Coins, order.Coins);
        farm.Note(AchievementKind.OrdersDelivered);
        farm.Note(AchievementKind.CoinsEarned, order.Coins);
        levels.Reward(farm, Money.Experience, order.Experience);
        Write(farm, board, id, now);
        return Refusal.None;
    }

    /// <summary>Whether the village owes a bonus: there is one for every so many deliveries.</summary>
    public bool HasBonus(Building board) => board.Deliveries / bonusEvery > board.Bonuses;

    /// <summary>Takes the bonus: coins, experience and something useful.</summary>
    public Refusal TakeBonus(Farm farm, out Bonus bonus)
    {
        bonus = default;
        if (Board(farm) is not { } board || !HasBonus(board))
            return Refusal.Impossible;

        int worth = (int)Demand.Worth(farm);
        bonus = new Bonus(worth, Math.Max(1, worth * experiencePercent / 100), ConfExtraRewards.array[dice.Next(ConfExtraRewards.array.Count)].sn);
        farm.Change(board, thanked => thanked.Bonuses++);
        farm.Give(Money.Coins, bonus.Coins);
        farm.Give(bonus.Item, 1);
        farm.Note(AchievementKind.CoinsEarned, bonus.Coins);
        levels.Reward(farm, Money.Experience, bonus.Experience);
        return Refusal.None;
    }

    /// <summary>Turns an order down. The next customer takes a while to come.</summary>
    public Refusal TurnDown(Farm farm, int id, long now)
    {
        if (Find(farm, id) is not ({ } board, { } order))
            return Refusal.Impossible;
        if (order.OpenAt > now)
            return Refusal.NotReady;

        farm.Change(board, cleared => cleared.Orders.Remove(order));
        Write(farm, board, id, now + Wait);
        return Refusal.None;
    }

    /// <summary>Calls the next customer at once, for diamonds.</summary>
    public Refusal Hurry(Farm farm, int id, long now)
    {
        if (Find(farm, id) is not ({ } board, { } order) || order.OpenAt <= now)
            return Refusal.Impossible;

        Refusal refusal = depots.Pay(farm, (Money.Diamonds, diamonds.ForWait(order.OpenAt - now)));
        if (refusal == Refusal.None)
            farm.Change(board, hurried => hurried.Orders[hurried.Orders.IndexOf(order)] = order with { OpenAt = now });
        return refusal;
    }

    private void Write(Farm farm, Building board, int id, long openAt)
    {
        List<Goods> wanted = Surplus(farm, board) is { } surplus ? [surplus] : Wishes(farm);
        if (wanted.Count == 0)
            return;

        int value = wanted.Sum(goods => ConfItem.Get(goods.Item)!.price * goods.Amount);
        ConfRoleName customer = ConfRoleName.array[dice.Next(ConfRoleName.array.Count)];
        // Women have odd numbers, men even ones.
        List<ConfOrderPortrait> faces = ConfOrderPortrait.array.FindAll(face => face.sn % 2 == customer.sn % 2);
        // Whoever comes again has the same face.
        string face = faces[customer.sn / 2 % faces.Count].Icon;
        var order = new Order(id, customer.EngName, face, wanted, value * coinPercent / 100, Math.Max(1, value * experiencePercent / 100), openAt);
        farm.Change(board, written => written.Orders.Add(order));
    }

    private List<Goods> Wishes(Farm farm)
    {
        List<ConfItem> known = demand.For(farm);

        // Orders grow with the farm; a customer who wants little pays little.
        double worth = Demand.Worth(farm) * (0.6 + 0.8 * dice.NextDouble());
        int kinds = Math.Min(1 + dice.Next(Math.Min(mostKinds, 1 + farm.Player.Level / 3)), known.Count);
        List<Goods> wanted = [];
        for (int i = 0; i < kinds; i++)
            wanted.Add(Demand.Portion(farm, demand.Take(known), worth / kinds));
        return wanted;
    }

    /// <summary>
    /// What a depot that is nearly full has most of, unless a customer asks for just that already. Orders are the only way to be rid
    /// of things, and nobody else wants feed or materials.
    /// </summary>
    private Goods? Surplus(Farm farm, Building board)
    {
        foreach (var depot in DepotRules.Kinds.Where(depot => depots.Filling(farm, depot) * 100 > depots.Capacity(farm, depot) * crowdedPercent))
        {
            (int item, int held) = farm.Items.Where(item => depots.DepotOf(item.Key) == depot).MaxBy(item => item.Value);
            if (!board.Orders.Exists(order => order.Wanted is [var only] && only.Item == item && only.Amount <= held))
                return new Goods(item, Math.Clamp(held / 2, 1, Demand.MostOfOne(farm)));
        }
        return null;
    }

    private static Building? Board(Farm farm) =>
        farm.Buildings.FirstOrDefault(building => ConfBuildingBasics.Get(building.Sn)?.FunctionType == (int)BuildingType.BuildingFunctionEnum.OrderPanel);

    private static (Building Board, Order Order)? Find(Farm farm, int id) =>
        Board(farm) is { } board && board.Orders.Find(order => order.Id == id) is { } order ? (board, order) : null;
}
