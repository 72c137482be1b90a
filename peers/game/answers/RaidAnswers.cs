/*
 * Serves raids on other players' ships: it offers targets, lists raiders or friends, tells whether
 * a ship is guarded and carries out attacks. RaidRules decides, while this class gathers the
 * farms, brings their harbours up to date and informs both sides. A player id whose farm cannot be
 * found is passed over or answered as a failure.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Raids of the flying pig: finding ships, and attacking them.</summary>
public sealed class RaidAnswers
{
    private const int Revenge = 1, TargetsShown = 3, PlayersAsked = 20;

    private readonly GameServer server;
    private readonly RaidRules rules;

    public RaidAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Raids;
        requests.On<CSShipSteal>(FindTargets);
        requests.On<CSShipHumanListQuery>(ShowPeople);
        requests.On<CSShipAttachCheckGuard>((visitor, farm, request) => visitor.Tell(new SCShipAttachCheckGuard
        {
            Humanid = request.Humanid,
            IsGuard = server.FarmOf(request.Humanid) is { } target && rules.IsGuarded(target),
        }));
        requests.On<CSShipAttack>(Attack);
        requests.On<CSShipAttachUIClose>((visitor, farm, request) => { });
    }

    /// <summary>Three ships: the one that the player has picked, if any, and others by chance.</summary>
    private void FindTargets(Visitor visitor, Farm farm, CSShipSteal request)
    {
        long now = server.Clock.Now;
        List<DShipStealInfo> found = [];
        // The picked player goes first so that he gets one of the three places if he qualifies.
        // Distinct keeps the first occurrence, so he is not offered twice when the store names him
        // too.
        foreach (long player in server.Store.Others(farm.Id, PlayersAsked).Prepend(request.HumanID).Distinct())
        {
            // The count is tested first, so once three targets are found no more farms are fetched
            // for the remaining ids.
            if (found.Count < TargetsShown && player != farm.Id && server.FarmOf(player) is { } target)
            {
                // The harbour is looked after before the test, because IsTarget and the record
                // sent should see it as of now.
                HarbourAnswers.Look(server, target);
                if (rules.IsTarget(target, now))
                    found.Add(server.Records.OfTarget(farm, target));
            }
        }
        // Whoever has picked somebody learns why he is offered others.
        if (request.HumanID > 0 && !found.Exists(target => target.HumanID == request.HumanID))
            visitor.Granted(Refusal.NothingToRaid);
        visitor.Tell(new SCShipSteal { Num = rules.Left(farm, now), InfoList = found });
    }

    private void ShowPeople(Visitor visitor, Farm farm, CSShipHumanListQuery request)
    {
        // Any type other than Revenge lists friends. OfType below drops the ids for which FarmOf
        // gives null.
        IEnumerable<long> people = request.Type == Revenge ? farm.Harbour.Raiders.Keys : farm.Circle.Friends;
        visitor.Tell(new SCShipHumanListQuery
        {
            Type = request.Type,
            InfoList = [.. people.Select(server.FarmOf).OfType<Farm>().Select(other => server.Records.OfTarget(farm, other))],
        });
    }

    private void Attack(Visitor visitor, Farm farm, CSShipAttack request)
    {
        bool granted = false;
        int coins = 0;
        if (server.FarmOf(request.HumanID) is { } target)
        {
            // Read before the attack, so that onlookers are told of the guard as it stood when the
            // raider came.
            bool guarded = rules.IsGuarded(target);
            granted = visitor.Granted(rules.Attack(farm, target, server.Clock.Now, out coins));
            foreach (Visitor onlooker in granted ? server.Onlookers(target) : [])
                onlooker.Tell(new SCShipBeAttachHint { AttachId = farm.Id, Name = farm.Player.Name, Guard = guarded });
        }
        // A granted attack can still yield nothing, and that is reported as guarded: 40 coins give
        // Result true and IsGuard false, 0 coins give Result false and IsGuard true. Without a
        // target both are false.
        visitor.Tell(new SCShipAttack { Result = coins > 0, Cion = coins, IsGuard = granted && coins == 0 });
    }
}
