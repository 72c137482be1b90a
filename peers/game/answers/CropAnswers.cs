/*
 * Answers requests to sow a field, hurry its crop and harvest it. CropRules decides and changes
 * the farm, and the reply then carries the record of the soil as it stands afterwards. A harvest
 * request of one special type goes to the rules for thefts instead and brings in nothing.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Sowing, waiting and harvesting.</summary>
public sealed class CropAnswers
{
    /// <summary>The kind of harvest that only takes note of a thief.</summary>
    private const int TakeNote = 2;

    private readonly GameServer server;
    private readonly CropRules rules;

    public CropAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Crops;
        requests.On<CSSoilPlant>(Sow);
        requests.On<CSSoilPlantSpeed>(SpeedUp);
        requests.On<CSSoilPlantMature>(Harvest);
    }

    /// <summary>
    /// Result is worked out before Info, so the record already shows what has been sown. Swapping
    /// the two would send the soil as it was before.
    /// </summary>
    private void Sow(Visitor visitor, Farm farm, CSSoilPlant request) => visitor.Tell(new SCSoilPlantResult
    {
        Result = visitor.Granted(rules.Sow(farm, request.SoilId, request.FarmerId, server.Clock.Now)),
        Info = server.Records.Of(farm, request.SoilId),
    });

    private void SpeedUp(Visitor visitor, Farm farm, CSSoilPlantSpeed request) => visitor.Tell(new SCSoilPlantSpeedResult
    {
        Result = visitor.Granted(rules.Hurry(farm, request.SoilId, server.Clock.Now)),
        Info = server.Records.Of(farm, request.SoilId),
    });

    private void Harvest(Visitor visitor, Farm farm, CSSoilPlantMature request)
    {
        // A note leaves by its own return, so CropRules.Harvest is not called and amount,
        // experience and item stay unset in the reply.
        if (request.Type == TakeNote)
        {
            bool noted = visitor.Granted(server.Rules.Thefts.TakeNote(farm, request.SoilId));
            visitor.Tell(new SCSoilPlantMatureResult { Result = noted, Info = server.Records.Of(farm, request.SoilId), Type = request.Type });
            return;
        }

        bool granted = visitor.Granted(rules.Harvest(farm, request.SoilId, server.Clock.Now, out Harvest harvest));
        var reply = new SCSoilPlantMatureResult { Result = granted, Info = server.Records.Of(farm, request.SoilId), Type = request.Type };
        // Only a granted harvest marks the farm's changes as coming from farming and fills in
        // amount and experience. After a refusal the reply still goes out, with the soil's record
        // and the type.
        if (granted)
        {
            farm.Changes.Reason = EChangeReason.Farm;
            reply.Num = harvest.Amount;
            reply.Exp = harvest.Experience;
        }
        // Extra is the id of an item that came along with the harvest, one piece of it; without
        // one, Item stays unset.
        if (harvest.Extra is { } extra)
            reply.Item = new DItem { Id = extra, Num = 1 };
        visitor.Tell(reply);
    }
}
