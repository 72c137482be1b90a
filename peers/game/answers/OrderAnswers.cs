/*
 * Answers what players ask of their order board: delivering, turning down, hurrying or viewing an
 * order, and taking a bonus. The constructor ties each handler to its request type. A handler lets
 * OrderRules decide and act, turns the verdict into a yes or no through visitor.Granted, and only
 * then reads the order again with Find, so that replies show the board as the request left it.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>The order board.</summary>
public sealed class OrderAnswers
{
    private readonly GameServer server;
    private readonly OrderRules rules;

    public OrderAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Orders;
        requests.On<CSOrderDispatch>(Deliver);
        requests.On<CSOrderDel>(TurnDown);
        requests.On<CSOrderDelSpeed>(SpeedUp);
        requests.On<CSOrderGetReward>(TakeBonus);
        requests.On<CSOrderReqNewOrder>((visitor, farm, request) => Show(visitor, farm, request.Id));
    }

    private void Deliver(Visitor visitor, Farm farm, CSOrderDispatch request)
    {
        // The rule has to run before Find: the order sent back is whatever stands under the same
        // id afterwards, and Info stays unset when there is none.
        var reply = new SCOrderDispatchResult { Result = visitor.Granted(rules.Deliver(farm, request.OrderId, server.Clock.Now)) };
        if (Find(farm, request.OrderId) is { } next)
            reply.Info = next;
        visitor.Tell(reply);
        if (reply.Result && farm.Buildings.Any(rules.HasBonus))
            visitor.Tell(new SCOrderNewReward());
    }

    private void TakeBonus(Visitor visitor, Farm farm, CSOrderGetReward request)
    {
        var reply = new SCOrderGetRewardResult { Result = visitor.Granted(rules.TakeBonus(farm, out Bonus bonus)) };
        if (reply.Result)
            (reply.Coin, reply.Exp, reply.Item) = (bonus.Coins, bonus.Experience, new DItem { Id = bonus.Item, Num = 1 });
        visitor.Tell(reply);
        // Taking one bonus may leave another in some building, so the notice is repeated as long
        // as any is left.
        if (reply.Result && farm.Buildings.Any(rules.HasBonus))
            visitor.Tell(new SCOrderNewReward());
    }

    private void TurnDown(Visitor visitor, Farm farm, CSOrderDel request)
    {
        // The verdict does not steer the reply: after a refusal, too, the player gets the order as
        // it now stands.
        visitor.Granted(rules.TurnDown(farm, request.OrderId, server.Clock.Now));
        if (Find(farm, request.OrderId) is { } next)
            visitor.Tell(new SCOrderDelResult { Info = next });
    }

    private void SpeedUp(Visitor visitor, Farm farm, CSOrderDelSpeed request)
    {
        visitor.Granted(rules.Hurry(farm, request.OrderId, server.Clock.Now));
        Show(visitor, farm, request.OrderId);
    }

    private void Show(Visitor visitor, Farm farm, int id)
    {
        if (Find(farm, id) is { } order)
            visitor.Tell(new SCOrderReqNewOrderResult { Info = order });
    }

    /// <summary>
    /// Null when the board holds no such id; callers then leave Info out or send nothing at all.
    /// </summary>
    private DOrderInfo? Find(Farm farm, int id) =>
        rules.Look(farm, server.Clock.Now).FirstOrDefault(order => order.Id == id) is { } order ? server.Records.Of(order) : null;
}
