/*
 * Handles changes to a player's own data (name, nation, portrait, flag, guide step) and the search
 * for others by name. Choices that can be refused go through PlayerRules, while the flag and the
 * guide step are written straight to the player with ChangePlayer. Only renaming and searching
 * send a reply of their own from here.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>What players say about themselves, and the search for others.</summary>
public sealed class PlayerAnswers
{
    private const int MostFound = 20;

    private readonly GameServer server;
    private readonly PlayerRules rules;

    public PlayerAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        rules = server.Rules.Players;
        requests.On<CSModHumanName>(Rename);
        requests.On<CSModifyNation>((visitor, farm, request) => visitor.Granted(rules.ChooseNation(farm, request.Nation)));
        requests.On<CSSetHumanHead>((visitor, farm, request) => visitor.Granted(rules.ChoosePortrait(farm, request.HeadSn)));
        requests.On<CSRaiseFlag>((visitor, farm, request) => farm.ChangePlayer(player => player.FlagRaised = true));
        requests.On<CSBeginnerGuide>((visitor, farm, request) => farm.ChangePlayer(player => player.GuideStep = request.Sn));
        requests.On<CSSearchSimilarHuman>(Search);
    }

    private void Rename(Visitor visitor, Farm farm, CSModHumanName request)
    {
        // Has to be read before the rule runs, since the farm's name is compared afterwards:
        // AnnounceName stays silent when both are equal, as after a refused rename.
        string before = farm.Player.Name;
        // The player's own farm is left out of the check, so his present name does not count as
        // taken by somebody else.
        visitor.Tell(new SCModHumanName { Result = visitor.Granted(rules.Rename(farm, request.Name, name => server.Store.IsNameTaken(name, except: farm.Id))) });
        server.Talk.AnnounceName(visitor, before, farm.Player.Name);
    }

    private void Search(Visitor visitor, Farm farm, CSSearchSimilarHuman request)
    {
        // An empty prefix gets no reply at all, not even an empty list.
        if (request.Prefix == "")
            return;

        visitor.Tell(new SCSearchSimilarHumanResult
        {
            InfoList = [.. server.Store.Search(request.Prefix, MostFound).Select(found => new DHumanPart { Id = found.Id, Name = found.Name, Level = found.Level, Flag = 0 })],
        });
    }
}
