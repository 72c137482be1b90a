/*
 * Answers the requests about achievements: collecting rewards, reporting a share and reading
 * another player's page. The constructor registers the three handlers, and AchievementRules
 * decides what may be taken. Collecting and sharing both end in SwitchButton, which turns the
 * book's button by way of HasNews.
 */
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
        requests.On<CSFaceShareSuccssd>(HasShared);
    }

    /// <summary>Which button the book shows: 1 the one that shares, 0 the one that collects.</summary>
    public static int ButtonOf(Farm farm) => farm.Deeds.HasNews ? 1 : 0;

    /// <summary>
    /// The change comes before the message, because ButtonOf and SharedAt are read from the farm
    /// afterwards.
    /// </summary>
    private static void SwitchButton(Visitor visitor, Farm farm, Action<Deeds> change)
    {
        farm.ChangePage(farm.Deeds, change);
        visitor.Tell(new SCSyncAchievementButton { Type = ButtonOf(farm), Time = farm.Deeds.SharedAt });
    }

    private void HasShared(Visitor visitor, Farm farm, CSFaceShareSuccssd report)
    {
        // Shares of any other type are ignored and leave the button as it is.
        if ((FB_SHARE_TYPE)report.Shareid is FB_SHARE_TYPE.AchievementValue or FB_SHARE_TYPE.AchievementPoint)
            SwitchButton(visitor, farm, deeds => (deeds.HasNews, deeds.SharedAt) = (false, server.Clock.Now));
    }

    /// <summary>Takes one reward, or all that wait when the request names none.</summary>
    private void TakeReward(Visitor visitor, Farm farm, CSAchievementGetReward request)
    {
        List<DAchievement> taken = [];
        foreach (ConfAchievementTerms terms in rules.Book(farm).Where(terms => request.Sn == 0 || terms.sn == request.Sn))
        {
            var deed = (AchievementKind)terms.sn;
            // Read before the reward is taken, so that the answer names the layer it was given
            // for; it is read again after each success.
            int layer = rules.Layer(farm, deed);
            // Runs until the rules refuse, so one achievement can yield several layers when the
            // request names none.
            while (rules.TakeReward(farm, deed, server.Clock.Now) == Refusal.None)
            {
                taken.Add(new DAchievement { Sn = terms.sn, Layer = layer, State = EAchievementState.FINISH, Time = server.Clock.Now });
                if (request.Sn != 0)
                    break;
                layer = rules.Layer(farm, deed);
            }
        }
        // Sent even when nothing was taken, with an empty list.
        visitor.Tell(new SCAchievementGetReward { RewardList = taken });
        if (taken.Count == 0)
            return;

        // Notices passes this reason on with the player's changed data.
        farm.Changes.Reason = EChangeReason.Achievement;
        // Only players bound to a platform account are offered the button that shares.
        if (farm.Player.PlatformId != "")
            SwitchButton(visitor, farm, deeds => deeds.HasNews = true);
    }

    private void ShowPage(Visitor visitor, Farm farm, CSAchievementFinishList request)
    {
        // A request for a farm that cannot be found gets no answer.
        if (server.FarmOf(request.HumanID) is not { } shown)
            return;

        // Lists only achievements with a reward already collected; those merely reached stay
        // hidden from others.
        visitor.Tell(new SCAchievementFinishList
        {
            Humanid = shown.Id,
            Level = shown.Player.Level,
            Name = shown.Player.Name,
            Nation = shown.Player.Nation,
            HeadSn = shown.Player.Portrait,
            AchievementList = [.. rules.Book(shown).Where(terms => shown.Deeds.Rewarded.ContainsKey((AchievementKind)terms.sn)).Select(terms => server.Records.Of(shown, terms))],
            Points = rules.Points(shown),
            FacebookUrl = shown.Player.Picture,
            Gender = shown.Player.Gender,
        });
    }
}
