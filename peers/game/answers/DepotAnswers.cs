/*
 * Answers requests to enlarge a depot, to buy what is missing for that with diamonds, and to buy
 * goods. DepotRules decides and changes the farm, and the replies repeat the ids asked for.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>The growth of the depots, and goods for diamonds.</summary>
public sealed class DepotAnswers
{
    private readonly DepotRules rules;

    public DepotAnswers(GameServer server, Requests requests)
    {
        rules = server.Rules.Depots;
        requests.On<CSDepotUpGrade>(Upgrade);
        requests.On<CSDepotDiamondBuyState>(BuyMissing);
        requests.On<CSBuyItem>(Buy);
    }

    /// <summary>
    /// Level is read after the upgrade has been tried, so a granted request reports the new level.
    /// It is 0 if no building has this id or it has no depot level.
    /// </summary>
    private void Upgrade(Visitor visitor, Farm farm, CSDepotUpGrade request) => visitor.Tell(new SCDepotUpGradeResult
    {
        Id = request.Id,
        Result = visitor.Granted(rules.Upgrade(farm, request.Id)),
        Level = farm.Building(request.Id)?.DepotLevel ?? 0,
    });

    private void BuyMissing(Visitor visitor, Farm farm, CSDepotDiamondBuyState request) => visitor.Tell(new SCDepotDiamondBuyStateResult
    {
        Id = request.Id,
        Sn = request.Sn,
        Result = visitor.Granted(rules.BuyMissing(farm, request.Id, request.Sn)),
    });

    /// <summary>
    /// A request that names no number buys one piece.
    /// </summary>
    private void Buy(Visitor visitor, Farm farm, CSBuyItem request) =>
        visitor.Tell(new SCBuyItemResult { Id = request.Id, Result = visitor.Granted(rules.Buy(farm, request.Id, request.HasNum ? request.Num : 1)) });
}
