using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Fruit trees. Helping with those of others comes with the neighbours.</summary>
public sealed class TreeAnswers
{
    private readonly GameServer server;
    private readonly TreeRules rules;

    public TreeAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Trees;
        requests.On<CSTreeSpeed>(SpeedUp);
        requests.On<CSTreeMature>(Pick);
        requests.On<CSTreeClear>(Fell);
    }

    private void SpeedUp(Visitor visitor, Farm farm, CSTreeSpeed request) => visitor.Tell(new SCTreeSpeedResult
    {
        Result = visitor.Granted(rules.Hurry(farm, request.SoilId, server.Clock.Now)),
        Info = server.Records.Of(farm, request.SoilId),
    });

    private void Pick(Visitor visitor, Farm farm, CSTreeMature request)
    {
        int picked = farm.Building(request.SoilId)?.Tree?.Picked ?? 0;
        bool granted = visitor.Granted(rules.Pick(farm, request.SoilId, server.Clock.Now));
        var reply = new SCTreeMatureResult { Result = granted, Info = server.Records.Of(farm, request.SoilId) };
        if (granted)
        {
            ConfTree kind = ConfTree.Get(farm.Building(request.SoilId)!.Sn)!;
            (reply.Num, reply.Exp) = (kind.HarvestNumber[picked], kind.HarvestExp[picked]);
        }
        visitor.Tell(reply);
    }

    private void Fell(Visitor visitor, Farm farm, CSTreeClear request) =>
        visitor.Tell(new SCTreeClearResult { SoilId = request.SoilId, Result = visitor.Granted(rules.Fell(farm, request.SoilId)) });
}
