/*
 * Answers requests to clear a place and to open a piece of land. LandRules decides and changes the
 * farm, and the reply repeats the place or piece asked for.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Clearing trees away and opening land.</summary>
public sealed class LandAnswers
{
    private readonly LandRules rules;

    public LandAnswers(GameServer server, Requests requests)
    {
        rules = server.Rules.Land;
        requests.On<CSMapClear>(Clear);
        requests.On<CSMapUnlock>(Open);
        // No grass grows wild here.
        requests.On<CSMapClearGrass>((visitor, farm, request) => visitor.Tell(new SCMapClearGrassResult { Id = request.Id, Result = false }));
    }

    private void Clear(Visitor visitor, Farm farm, CSMapClear request)
    {
        // Without a position an empty one is used, so the rules and the reply get the same place.
        DVector2 place = request.Pos ?? new DVector2();
        visitor.Tell(new SCMapClear { Result = visitor.Granted(rules.Clear(farm, place.X, place.Y)), Pos = place });
    }

    private void Open(Visitor visitor, Farm farm, CSMapUnlock request)
    {
        DRectangle piece = request.Rect ?? new DRectangle();
        // Only the corner X, Y goes to the rules; the rectangle's other values are merely sent
        // back.
        visitor.Tell(new SCMapUnlock { Result = visitor.Granted(rules.Open(farm, piece.X, piece.Y)), Rect = piece });
    }
}
