/*
 * Serves fruit trees: speeding up, picking and felling one's own, asking for care, and caring for
 * those of others. The care runs in steps across two players: the owner asks, a helper cares, the
 * owner accepts and may send thanks. TreeRules decides on each step, and replies with a tree's
 * record are built after it. Caring and thanking also strengthen the bond between the two.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Fruit trees, the own ones and those of others.</summary>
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
        requests.On<CSTreeAskHelp>(AskForCare);
        requests.On<CSTreeHelp>(CareFor);
        requests.On<CSAcceptTreeHelp>(AcceptCare);
        requests.On<CSSendThankYouNote>(Thank);
    }

    /// <summary>
    /// Result runs the rule and has to stay above Info, as initializers run in the order written
    /// and the record should show the tree after the change. AskForCare and AcceptCare rely on this
    /// too.
    /// </summary>
    private void SpeedUp(Visitor visitor, Farm farm, CSTreeSpeed request) => visitor.Tell(new SCTreeSpeedResult
    {
        Result = visitor.Granted(rules.Hurry(farm, request.SoilId, server.Clock.Now)),
        Info = server.Records.Of(farm, request.SoilId),
    });

    private void Pick(Visitor visitor, Farm farm, CSTreeMature request)
    {
        // Taken before the rule runs, as it is the index of the harvest being picked. A missing
        // building or tree gives 0, which is not used unless the pick is granted.
        int picked = farm.Building(request.SoilId)?.Tree?.Picked ?? 0;
        bool granted = visitor.Granted(rules.Pick(farm, request.SoilId, server.Clock.Now));
        var reply = new SCTreeMatureResult { Result = granted, Info = server.Records.Of(farm, request.SoilId) };
        if (granted)
        {
            // The building has to exist still after a granted pick, since its kind is looked up
            // here.
            ConfTree kind = ConfTree.Get(farm.Building(request.SoilId)!.Sn)!;
            (reply.Num, reply.Exp) = (kind.HarvestNumber[picked], kind.HarvestExp[picked]);
        }
        visitor.Tell(reply);
    }

    private void Fell(Visitor visitor, Farm farm, CSTreeClear request) =>
        visitor.Tell(new SCTreeClearResult { SoilId = request.SoilId, Result = visitor.Granted(rules.Fell(farm, request.SoilId)) });

    private void AskForCare(Visitor visitor, Farm farm, CSTreeAskHelp request) => visitor.Tell(new SCTreeAskHelpResult
    {
        SoilId = request.SoilId,
        Result = visitor.Granted(rules.AskForCare(farm, request.SoilId, server.Clock.Now)),
        Info = server.Records.Of(farm, request.SoilId),
    });

    private void CareFor(Visitor visitor, Farm farm, CSTreeHelp request)
    {
        // If the owner's farm is missing, the rule is not asked and the helper gets just a failed
        // result.
        bool granted = server.FarmOf(request.BeHelpId) is { } owner && visitor.Granted(rules.CareFor(farm, owner, request.SoilId));
        visitor.Tell(new SCTreeHelpResult { SoilId = request.SoilId, Result = granted });
        if (!granted)
            return;

        server.Rules.Friends.Bond(farm, server.FarmOf(request.BeHelpId)!, BondKind.Help);
        // Only an owner who is online hears of the helper at once.
        server.VisitorOf(request.BeHelpId)?.Tell(new SCBeHelpUpdate { HelperInfo = Records.OfHelper(farm, request.SoilId) });
    }

    private void AcceptCare(Visitor visitor, Farm farm, CSAcceptTreeHelp request) => visitor.Tell(new SCAcceptTreeHelpResult
    {
        SoilId = request.SoilId,
        Result = visitor.Granted(rules.AcceptCare(farm, request.SoilId, server.Clock.Now)),
        Info = server.Records.Of(farm, request.SoilId),
    });

    private void Thank(Visitor visitor, Farm farm, CSSendThankYouNote request)
    {
        // The id of the player thanked comes from the rule and is used only when it has granted
        // the note.
        bool granted = visitor.Granted(rules.Thank(farm, request.BuildId, out long thanked));
        // A helper whose farm is missing brings no bond, yet the note still counts as sent.
        if (granted && server.FarmOf(thanked) is { } helper)
            server.Rules.Friends.Bond(farm, helper, BondKind.Help);
        visitor.Tell(new SCSendThankYouNote { Result = granted, Num = granted ? 1 : 0 });
    }
}
