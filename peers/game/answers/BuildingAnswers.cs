/*
 * Answers what a player asks of the buildings on the farm. The constructor hands its handlers to
 * Requests, so creating the object is enough to put them to work. A handler passes the request to
 * BuildingRules, which decides and changes the farm, and then tells the visitor the outcome as the
 * farm now stands; Speak alone sends no reply of its own. Visitor.Granted turns a Refusal into the
 * yes or no that most replies carry.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Placing buildings and everything that happens to them.</summary>
public sealed class BuildingAnswers
{
    private readonly GameServer server;
    private readonly BuildingRules rules;

    public BuildingAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Buildings;
        requests.On<CSBuildingCreate>(Create);
        requests.On<CSBuildingDrag>(Drag);
        requests.On<CSBuildingRotate>(Rotate);
        requests.On<CSBuildingRecycle>(Recycle);
        requests.On<CSBuildingDone>(Done);
        requests.On<CSBuildingSpeedUp>(SpeedUp);
        requests.On<CSBuildingRepair>(Repair);
        requests.On<CSSpker>(Speak);
    }

    private void Create(Visitor visitor, Farm farm, CSBuildingCreate request)
    {
        // A request without a position counts as one for 0, 0. The reply carries the number of the
        // refusal itself, not a yes or no, so Granted is not asked here.
        Refusal refusal = rules.Create(farm, request.Sn, request.Pos?.X ?? 0, request.Pos?.Y ?? 0, request.IsRecycle, server.Clock.Now, out Building? building);
        var reply = new SCBuildingCreate { Result = (int)refusal };
        if (building is not null)
            reply.Info = server.Records.Of(farm, building);
        visitor.Tell(reply);
    }

    private void Drag(Visitor visitor, Farm farm, CSBuildingDrag request)
    {
        // The answer of Granted is dropped, and the place is read from the building only after the
        // rules have run. An id without a building gets no SCBuildingDrag.
        visitor.Granted(rules.Move(farm, request.Id, request.Pos?.X ?? 0, request.Pos?.Y ?? 0));
        // There is no room for a refusal in the reply: it says where the building stands.
        if (farm.Building(request.Id) is { } building)
            visitor.Tell(new SCBuildingDrag { Id = building.Id, Pos = new DVector2 { X = building.X, Y = building.Y } });
    }

    private void Rotate(Visitor visitor, Farm farm, CSBuildingRotate request)
    {
        visitor.Granted(rules.Turn(farm, request.Id));
        visitor.Tell(new SCBuildingRotate { Info = server.Records.Of(farm, request.Id) });
    }

    private void Recycle(Visitor visitor, Farm farm, CSBuildingRecycle request) =>
        visitor.Tell(new SCBuildingRecycle { Result = visitor.Granted(rules.Store(farm, request.Id)), Id = request.Id });

    private void Done(Visitor visitor, Farm farm, CSBuildingDone request) =>
        visitor.Tell(new SCBuildingDone { Result = visitor.Granted(rules.Finish(farm, request.Id, server.Clock.Now)), Info = server.Records.Of(farm, request.Id) });

    /// <summary>
    /// Initializers run from top to bottom: Hurry has to come before DoneTime, or the reply would
    /// carry the old time. Without such a building the time is 0.
    /// </summary>
    private void SpeedUp(Visitor visitor, Farm farm, CSBuildingSpeedUp request) => visitor.Tell(new SCBuildingSpeedUp
    {
        Result = visitor.Granted(rules.Hurry(farm, request.Id, server.Clock.Now)),
        Id = request.Id,
        DoneTime = farm.Building(request.Id)?.DoneAt ?? 0,
    });

    private void Repair(Visitor visitor, Farm farm, CSBuildingRepair request)
    {
        visitor.Tell(new SCBuildingRepair { Result = visitor.Granted(rules.Repair(farm, request.Id)), Info = server.Records.Of(farm, request.Id) });
        // Asked after every repair, granted or not. The reply about the building goes out before
        // the news of the ship.
        if (server.Rules.Harbour.Open(farm, server.Clock.Now))
            HarbourAnswers.TellOfShip(server, farm, sailsNow: false);
    }

    private void Speak(Visitor visitor, Farm farm, CSSpker request) => visitor.Granted(rules.Speak(farm, request.Id, request.Msg));
}
