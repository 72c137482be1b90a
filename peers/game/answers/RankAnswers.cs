/*
 * Builds the world and nation rankings afresh for each request. Everybody gathers the asking
 * player's farm and a selection of others, and Rank sorts them by Score, cuts the list and numbers
 * the rows. The places therefore hold among the farms gathered, not among all that the store may
 * know.
 */
using BrixGame;
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Who is ahead: by level, by ships, by orders.</summary>
public sealed class RankAnswers
{
    private const int RowsShown = 50, PlayersAsked = 500;

    private readonly GameServer server;

    public RankAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        requests.On<CSWorldRankList>((visitor, farm, request) => visitor.Tell(new SCWorldRankList
        {
            Type = request.Type,
            RankList = Rank(request.Type, Everybody(farm)),
            IsOpen = true,
        }));
        // The nation filter comes before the cut in Rank, so up to 50 compatriots are shown, not
        // just those within the first 50 of the world.
        requests.On<CSNationRankList>((visitor, farm, request) => visitor.Tell(new SCNationRankList
        {
            Type = request.Type,
            RankList = Rank(request.Type, Everybody(farm).Where(other => other.Player.Nation == farm.Player.Nation)),
        }));
    }

    /// <summary>
    /// The asking player stands first, and the later sorting is stable, so he comes before others
    /// who equal him in both score and experience.
    /// </summary>
    private IEnumerable<Farm> Everybody(Farm farm) => server.Store.Others(farm.Id, PlayersAsked).Select(server.FarmOf).OfType<Farm>().Prepend(farm);

    /// <summary>
    /// Experience breaks ties in the score. The index counts from 0, hence the first row has Rank
    /// 1; a player beyond row 50 does not see himself.
    /// </summary>
    private static List<DRankList> Rank(ERankList type, IEnumerable<Farm> players) =>
        [.. players.OrderByDescending(player => Score(type, player)).ThenByDescending(player => player.Player.Exp).Take(RowsShown).Select((player, place) => new DRankList
        {
            HumanId = player.Id,
            Name = player.Player.Name,
            Param = Score(type, player),
            Nation = player.Player.Nation,
            Uptrend = 0,
            Head = player.Player.Portrait,
            Gender = player.Player.Gender,
            Rank = place + 1,
            Level = player.Player.Level,
        })];

    /// <summary>
    /// A deed never counted scores 0, and any type without a case of its own ranks by level.
    /// </summary>
    private static int Score(ERankList type, Farm player) => type switch
    {
        ERankList.RK_SHIP => player.Deeds.Counts.GetValueOrDefault(AchievementKind.ShipsSent),
        ERankList.RK_ORDER => player.Deeds.Counts.GetValueOrDefault(AchievementKind.OrdersDelivered),
        _ => player.Player.Level,
    };
}
