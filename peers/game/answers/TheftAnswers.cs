/*
 * Lets a player send his dragon to other farms: it proposes victims, lists thieves or friends,
 * carries out the theft and tells the owner. TheftRules decides whom the dragon may visit and what
 * it takes. Farms are brought up to date before they are judged, since their state is read for the
 * test and for the record sent. TellOwner is also used when an owner enters his own farm.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>The dragon's raids on the plots of others.</summary>
public sealed class TheftAnswers
{
    private const int Revenge = 1, TargetsShown = 3, PlayersAsked = 20;

    private readonly GameServer server;
    private readonly TheftRules rules;

    public TheftAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Thefts;
        requests.On<CSBuildStealMatch>(FindTargets);
        requests.On<CSBuildStealListQuery>(ShowPeople);
        requests.On<CSBuildSteal>(Steal);
        requests.On<CSBuildStealCloseUI>((visitor, farm, request) => { });
    }

    /// <summary>Three farms: the one that the player has picked, if any, and others by chance. Workshops are safe from dragons.</summary>
    private void FindTargets(Visitor visitor, Farm farm, CSBuildStealMatch request)
    {
        long now = server.Clock.Now;
        List<DBuildStealHumanInfo> found = [];
        // The picked player is put first to be judged before the places fill up, and Distinct
        // drops him if the store names him again.
        foreach (long player in server.Store.Others(farm.Id, PlayersAsked).Prepend(request.HumanID).Distinct())
        {
            // For any building type but the farm the loop ends at once, and the list stays empty.
            if (found.Count == TargetsShown || request.BuildType != (int)EBuildStealType.BST_FARM)
                break;
            if (player == farm.Id || server.FarmOf(player) is not { } target)
                continue;

            // Harbour and neighbours are seen to before the test, so that the victim is judged and
            // described as of now.
            HarbourAnswers.Look(server, target);
            server.Neighbours.Tend(target, now);
            if (rules.IsTarget(target, now))
                found.Add(server.Records.OfVictim(farm, target));
        }
        // Whoever has picked somebody learns why he is offered others.
        if (request.HumanID > 0 && !found.Exists(target => target.HumanID == request.HumanID))
            visitor.Granted(Refusal.NothingToRaid);
        visitor.Tell(new SCBuildStealMatch { Num = rules.Left(farm, now), InfoList = found, BuildType = request.BuildType });
    }

    private void ShowPeople(Visitor visitor, Farm farm, CSBuildStealListQuery request)
    {
        // Any list type other than Revenge means friends; ids without a farm fall out through
        // OfType.
        IEnumerable<long> people = request.ListType == Revenge ? farm.Dragon.Thieves.Keys : farm.Circle.Friends;
        visitor.Tell(new SCBuildStealListQuery
        {
            ListType = request.ListType,
            BuildType = request.BuildType,
            InfoList = [.. people.Select(server.FarmOf).OfType<Farm>().Select(other => server.Records.OfVictim(farm, other))],
        });
    }

    private void Steal(Visitor visitor, Farm farm, CSBuildSteal request)
    {
        // Stays null when the owner is missing, as the rule is then not asked. The answer rests on
        // the loot itself: no loot means Result false and an empty list.
        Goods? loot = null;
        // The owner is told only after a granted theft, once the rule has run, because TellOwner
        // reads the thefts from the plots.
        if (server.FarmOf(request.HumanID) is { } owner && visitor.Granted(rules.Steal(farm, owner, server.Clock.Now, out loot)))
            TellOwner(server, owner);
        visitor.Tell(new SCBuildSteal { Result = loot is not null, BuildType = request.BuildType, ItemList = loot is { } goods ? [Records.Of(goods)] : [] });
    }

    /// <summary>Tells an owner who is online on which plots somebody's dragon was.</summary>
    public static void TellOwner(GameServer server, Farm owner)
    {
        // Lists every theft still recorded on the farm, not just the latest. A theft is left out
        // when the thief's farm cannot be found, as the record needs it.
        List<DBuildStealInfo> thefts =
        [
            .. from plot in owner.Buildings
               where plot.Theft is not null
               let thief = server.FarmOf(plot.Theft!.Thief)
               where thief is not null
               select server.Records.Of(plot, thief),
        ];
        // Nothing is sent for an empty list or to an owner who is offline; the latter can see it
        // on his next visit to his own farm if the theft is still recorded.
        if (thefts.Count > 0)
            server.VisitorOf(owner.Id)?.Tell(new SCSendBuildStealInfo { InfoList = thefts });
    }
}
