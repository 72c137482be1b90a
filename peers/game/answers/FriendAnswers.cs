/*
 * Handles friendships: asking, accepting, refusing, parting, shielding, and finding people to ask.
 * FriendRules decides and changes the circles of both farms; the asking visitor gets a reply, and
 * Tell passes the change on to players who are online. Ask can end in a friendship at once, either
 * because the other has asked already or because the other is a live neighbour, and both ways lead
 * through Befriend. People turns player ids into the records that the lists carry.
 */
using msg;
using Peers.Game.Neighbours;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Looking for friends, and having them.</summary>
public sealed class FriendAnswers
{
    private const int MostFound = 20, MostRecommended = 8;

    private readonly GameServer server;
    private readonly FriendRules rules;

    public FriendAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Friends;
        requests.On<CSFriendRequest>(Ask);
        requests.On<CSFriendAccept>(Accept);
        requests.On<CSFriendRefuse>((visitor, farm, request) => visitor.Tell(new SCFriendRefuse
        {
            RefuseId = request.RefuseId,
            IsSuccess = visitor.Granted(rules.Refuse(farm, request.RefuseId)),
        }));
        requests.On<CSFriendRemove>(Part);
        requests.On<CSFriendShield>(Shield);
        requests.On<CSFriendSearch>(Search);
        requests.On<CSFriendRecommend>((visitor, farm, request) => Recommend(visitor, farm));
        requests.On<CSFacebookFriendInfo>(FindPlatformFriends);
        // Says yes to any invitation and changes nothing.
        requests.On<CSFacebookInvite>((visitor, farm, request) => visitor.Tell(new SCFacebookInvite { Result = true }));
    }

    /// <summary>Friends and those who want to be, as they are when the player comes home.</summary>
    public static void ShowAll(GameServer server, Visitor visitor, Farm farm)
    {
        visitor.Tell(new SCFriendList { FriendlistList = People(server, farm, farm.Circle.Friends) });
        visitor.Tell(new SCFriendRequestList { FriendlistList = People(server, farm, farm.Circle.Requests) });
    }

    /// <summary>On the platform, players have no other friends than the neighbours.</summary>
    private void FindPlatformFriends(Visitor visitor, Farm farm, CSFacebookFriendInfo request) => visitor.Tell(new SCFacebookFriendInfo
    {
        InfosList =
        [
            .. from neighbour in Neighbour.All
               where request.FriendFbIdsList?.Contains(neighbour.PlatformId) == true
               from person in People(server, farm, [server.Store.FindPlayer(neighbour.Account) ?? 0])
               select new DFbFriendInfo { FbId = neighbour.PlatformId, Info = person },
        ],
    });

    private void Ask(Visitor visitor, Farm farm, CSFriendRequest request)
    {
        // Who asks somebody who has asked already says yes.
        if (farm.Circle.Requests.Contains(request.BeReqId))
        {
            // Accept gives nothing back, so success is read from the circle of friends afterwards.
            Accept(visitor, farm, new CSFriendAccept { ReqId = request.BeReqId });
            visitor.Tell(new SCFriendRequest { BeReqId = request.BeReqId, IsSuccess = farm.Circle.Friends.Contains(request.BeReqId) });
            return;
        }

        // A player without a farm makes this false before the rules or Granted are asked; the
        // visitor then learns it from the reply alone.
        bool granted = server.FarmOf(request.BeReqId) is { } other && visitor.Granted(rules.Ask(farm, other));
        visitor.Tell(new SCFriendRequest { BeReqId = request.BeReqId, IsSuccess = granted });
        if (!granted)
            return;

        // The player who was asked hears of the new request before a neighbour says yes to it, so
        // that Befriend has a request to take off the list.
        Tell(request.BeReqId, farm.Id, ERelationType.FRIENDREQUEST, ESyncType.ADD);
        // The neighbours are glad about everybody.
        if (server.Neighbours.Live(request.BeReqId))
            Befriend(server.FarmOf(request.BeReqId)!, farm);
    }

    private void Accept(Visitor visitor, Farm farm, CSFriendAccept request)
    {
        // The visitor gets no reply of its own here: the news of a new friend comes from Befriend,
        // and a refusal goes through Granted.
        if (server.FarmOf(request.ReqId) is { } other)
            visitor.Granted(Befriend(farm, other));
    }

    /// <summary>
    /// The first farm is the one that says yes, the second the one that asked. Ask therefore puts
    /// the neighbour's farm first when a neighbour accepts.
    /// </summary>
    private Refusal Befriend(Farm farm, Farm other)
    {
        Refusal refusal = rules.Accept(farm, other);
        if (refusal != Refusal.None)
            return refusal;

        // Only the one who said yes had the request in the list, so only there is it deleted. The
        // friend is then added on both sides.
        Tell(farm.Id, other.Id, ERelationType.FRIENDREQUEST, ESyncType.DEL);
        Tell(farm.Id, other.Id, ERelationType.FRIEND, ESyncType.ADD);
        Tell(other.Id, farm.Id, ERelationType.FRIEND, ESyncType.ADD);
        return refusal;
    }

    private void Part(Visitor visitor, Farm farm, CSFriendRemove request)
    {
        bool granted = server.FarmOf(request.HumanId) is { } other && visitor.Granted(rules.Part(farm, other));
        visitor.Tell(new SCFriendRemove { HumanId = request.HumanId, IsSuccess = granted });
        // Only the other player is told, since the reply already tells the one who parted.
        if (granted)
            Tell(request.HumanId, farm.Id, ERelationType.FRIEND, ESyncType.DEL);
    }

    /// <summary>
    /// Any number but 0 means that the shield is on. The reply repeats the number asked for even
    /// after a refusal, so Reult has to be looked at.
    /// </summary>
    private void Shield(Visitor visitor, Farm farm, CSFriendShield request) => visitor.Tell(new SCFriendShield
    {
        HumanId = request.HumanId,
        Shield = request.Shield,
        Reult = visitor.Granted(rules.Shield(farm, request.HumanId, request.Shield != 0)),
    });

    private void Search(Visitor visitor, Farm farm, CSFriendSearch request)
    {
        // The limit is applied before the player is taken out of the results, so a search that
        // also finds the searcher shows at most 19 others.
        IEnumerable<long> found = request.Search == "" ? [] : server.Store.Search(request.Search, MostFound).Select(player => player.Id).Where(player => player != farm.Id);
        visitor.Tell(new SCFriendSearch { InfoList = People(server, farm, found) });
    }

    private void Recommend(Visitor visitor, Farm farm)
    {
        // Asks for as many more as there are friends, because friends are struck out afterwards:
        // with 5 friends, 13 are fetched, at most 5 fall away, and 8 are left if the store has
        // that many.
        IEnumerable<long> strangers = server.Store.Others(farm.Id, MostRecommended + farm.Circle.Friends.Count).Except(farm.Circle.Friends).Take(MostRecommended);
        visitor.Tell(new SCFriendRecommandList { RecomlistList = People(server, farm, strangers) });
    }

    /// <summary>Tells a player, if online, what has happened with somebody.</summary>
    private void Tell(long player, long about, ERelationType list, ESyncType change)
    {
        // The record is made for the farm of the player who is told, not of the one who caused the
        // change. Players who are offline or have no farm open are passed over.
        if (server.VisitorOf(player) is { Farm: { } farm } visitor)
            visitor.Tell(new SCSyncFriendInfo { SyncType = change, Type = list, InfoList = People(server, farm, [about]) });
    }

    /// <summary>
    /// Ids for which no farm is found drop out, so the list may be shorter than the ids given. The
    /// last argument of the record says whether that player is online.
    /// </summary>
    private static List<DFriendInfo> People(GameServer server, Farm farm, IEnumerable<long> players) =>
        [.. players.Select(server.FarmOf).OfType<Farm>().Select(other => server.Records.Of(farm, other, server.VisitorOf(other.Id) is not null))];
}
