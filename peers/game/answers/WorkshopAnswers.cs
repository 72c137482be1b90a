/*
 * Handles what workshops make: starting a product, collecting it, speeding it up and buying
 * another place. ProductionRules decides and changes the farm, and each handler answers with the
 * workshop's id and the verdict, which visitor.Granted turns into a yes or no. The time comes from
 * the server's clock, not from the request.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>What the workshops make.</summary>
public sealed class WorkshopAnswers
{
    private readonly GameServer server;
    private readonly ProductionRules rules;

    public WorkshopAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Production;
        requests.On<CSManufacture>(Make);
        requests.On<CSManufactureItemChange>(Collect);
        requests.On<CSManufactureSpeed>(SpeedUp);
        requests.On<CSManufactureDeblock>(BuyPlace);
    }

    private void Make(Visitor visitor, Farm farm, CSManufacture request) => visitor.Tell(new SCManufactureResult
    {
        Id = request.Id,
        Sn = request.Sn,
        Result = visitor.Granted(rules.Start(farm, request.Id, request.Sn, server.Clock.Now)),
    });

    private void Collect(Visitor visitor, Farm farm, CSManufactureItemChange request)
    {
        var reply = new SCManufactureItemChangeResult { Id = request.Id, Type = request.Type };
        // The rule names the product collected through its out value, which must not be null when
        // it grants. After a refusal both lists stay as the reply was created, and just id and
        // type go back.
        if (visitor.Granted(rules.Collect(farm, request.Id, server.Clock.Now, out ConfManufacture? made)))
        {
            reply.DelList = [made!.Sn];
            // The goods handed over have their own number and amount, apart from the Sn of the
            // recipe in DelList.
            reply.ExtList = [new DItem { Id = made.CompoundSn, Num = made.CompoundNum }];
        }
        visitor.Tell(reply);
    }

    private void SpeedUp(Visitor visitor, Farm farm, CSManufactureSpeed request) =>
        visitor.Tell(new SCManufactureSpeedResult { Id = request.Id, Result = visitor.Granted(rules.Hurry(farm, request.Id, server.Clock.Now)) });

    private void BuyPlace(Visitor visitor, Farm farm, CSManufactureDeblock request)
    {
        bool granted = visitor.Granted(rules.BuyPlace(farm, request.Id));
        var reply = new SCManufactureDeblockResult { Id = request.Id, Result = granted, Num = 0 };
        // Read after the purchase: a granted one shows the new number of places and the price of
        // the next, a refused one the present values. Without such a building, Num stays 0.
        if (farm.Building(request.Id) is { } workshop)
            (reply.Num, reply.Diamond) = (ProductionRules.Places(workshop), ProductionRules.PlacePrice(workshop));
        visitor.Tell(reply);
    }
}
