using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>The book of achievements, and the page of it that others may read.</summary>
public sealed class AchievementAnswers
{
    private readonly GameServer server;
    private readonly AchievementRules rules;

    public AchievementAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Achievements;
        requests.On<CSAchievementGetReward>(TakeReward);
        requests.On<CSAchievementFinishList>(ShowPage);
    }

    /// <summary>Takes one reward, or all that wait when the request names none.</summary>
    private void TakeReward(Visitor visitor, Farm farm, CSAchievementGetReward request)
    {
        List<DAchievement> taken = [];
        foreach (ConfAchievementTerms terms in rules.Book(farm).Where(terms => request.Sn == 0 || terms.sn == request.Sn))
        {
            var deed = (AchievementKind)terms.sn;
            int layer = rules.Layer(farm, deed);
            while (rules.TakeReward(farm, deed, server.Clock.Now) == Refusal.None)
            {
                taken.Add(new DAchievement { Sn = terms.sn, Layer = layer, State = EAchievementState.FINISH, Time = server.Clock.Now });
                if (request.Sn != 0)
                    break;
                layer = rules.Layer(farm, deed);
            }
        }
        visitor.Tell(new SCAchievementGetReward { RewardList = taken });
    }

    private void ShowPage(Visitor visitor, Farm farm, CSAchievementFinishList request)
    {
        if (server.FarmOf(request.HumanID) is not { } shown)
            return;

        visitor.Tell(new SCAchievementFinishList
        {
            Humanid = shown.Id,
            Level = shown.Player.Level,
            Name = shown.Player.Name,
            Nation = shown.Player.Nation,
            HeadSn = shown.Player.Portrait,
            AchievementList = [.. rules.Book(shown).Where(terms => shown.Deeds.Rewarded.ContainsKey((AchievementKind)terms.sn)).Select(terms => server.Records.Of(shown, terms))],
            Points = rules.Points(shown),
            FacebookUrl = "",
            Gender = 0,
        });
    }
}
