/*
 * Answers requests about the animals in a pen: buying, feeding, buying a meal, collecting and
 * speeding up. Each handler runs its PenRules call first and then describes the animal through
 * Info, so the reply carries the state after the change. An animal is addressed by its building's
 * id and its place in that building.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Animals and what they give.</summary>
public sealed class PenAnswers
{
    private readonly GameServer server;
    private readonly PenRules rules;

    public PenAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Pens;
        requests.On<CSFeedCreate>(Buy);
        requests.On<CSFeedEat>(Feed);
        requests.On<CSFeedEatBuy>(BuyMeal);
        requests.On<CSFeedGrow>(Collect);
        requests.On<CSFeedSpeed>(SpeedUp);
    }

    private void Buy(Visitor visitor, Farm farm, CSFeedCreate request)
    {
        bool granted = visitor.Granted(rules.Buy(farm, request.BuildId));
        // Relies on a bought animal being the last in the list: with three animals after the
        // purchase, the new one has index 2. A refused purchase passes -1, which is no index of an
        // animal.
        int newest = granted ? farm.Building(request.BuildId)!.Animals.Count - 1 : -1;
        visitor.Tell(new SCFeedCreate { Result = granted, BuildId = request.BuildId, Info = Info(farm, request.BuildId, newest) });
    }

    private void Feed(Visitor visitor, Farm farm, CSFeedEat request)
    {
        Refusal refusal = rules.Feed(farm, request.BuildId, request.AnimalId, server.Clock.Now);
        // Result carries the refusal as a number rather than a yes or no, and the verdict does not
        // pass through visitor.Granted as it does in BuyMeal.
        visitor.Tell(new SCFeedEat { Result = (int)refusal, BuildId = request.BuildId, Info = Info(farm, request.BuildId, request.AnimalId) });
    }

    private void BuyMeal(Visitor visitor, Farm farm, CSFeedEatBuy request)
    {
        Refusal refusal = rules.BuyMeal(farm, request.BuildId, request.AnimalId, server.Clock.Now);
        visitor.Granted(refusal);
        visitor.Tell(new SCFeedEat { Result = (int)refusal, BuildId = request.BuildId, Info = Info(farm, request.BuildId, request.AnimalId) });
    }

    /// <summary>
    /// Initializers run in the order written, so Result, which does the collecting, has to stay
    /// above Info; swapped, the reply would describe the animal before the change. SpeedUp depends
    /// on the same order.
    /// </summary>
    private void Collect(Visitor visitor, Farm farm, CSFeedGrow request) => visitor.Tell(new SCFeedGrow
    {
        Result = visitor.Granted(rules.Collect(farm, request.BuildId, request.AnimalId, server.Clock.Now)),
        BuildId = request.BuildId,
        Info = Info(farm, request.BuildId, request.AnimalId),
    });

    private void SpeedUp(Visitor visitor, Farm farm, CSFeedSpeed request) => visitor.Tell(new SCFeedSpeed
    {
        Result = visitor.Granted(rules.Hurry(farm, request.BuildId, request.AnimalId, server.Clock.Now)),
        BuildId = request.BuildId,
        Info = Info(farm, request.BuildId, request.AnimalId),
    });

    /// <summary>
    /// Falls back to an empty record when the building or the animal's record is missing, so a
    /// reply's Info is not null.
    /// </summary>
    private DFeedInfo Info(Farm farm, long pen, int animal) =>
        farm.Building(pen) is { } building && server.Records.OfAnimal(building, animal) is { } info ? info : new DFeedInfo();
}
