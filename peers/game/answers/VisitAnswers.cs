/*
 * Takes a player to a farm, his own included, and sends what he sees there: the farm, its shop,
 * whether help is needed and the ship. The host's harbour, neighbours and orders are brought up to
 * date first, since the messages are a picture of that moment.
 */
using msg;
using Peers.Game.Rules;

namespace Peers.Game.Answers;

/// <summary>Visits to other farms, with a look into the shop there.</summary>
public sealed class VisitAnswers
{
    private readonly GameServer server;

    public VisitAnswers(GameServer server, Requests requests)
    {
        this.server = server;
        requests.On<CSVisitHuman>(Visit);
    }

    private void Visit(Visitor visitor, Farm farm, CSVisitHuman request)
    {
        // An unknown farm gets no answer, and the visitor stays where he was.
        if (server.FarmOf(request.OtherId) is not { } host)
            return;

        // Null stands for being at home.
        visitor.Host = host == farm ? null : host.Id;
        HarbourAnswers.Look(server, host, newcomer: visitor);
        server.Neighbours.Tend(host, server.Clock.Now);
        // The list returned is not needed; the call is made so that the orders are seen to before
        // the farm is described.
        server.Rules.Orders.Look(host, server.Clock.Now);
        visitor.Tell(new SCVisitHuman
        {
            Vtype = request.Vtype,
            HumanInfo = Records.Of(host),
            BuildingsList = [.. host.Buildings.Select(building => server.Records.OfVisited(host, building))],
            TreesList = [.. host.Player.Cleared],
            UnlocksList = [.. host.Player.Opened],
        });

        Building? shop = server.Rules.Shop.Shop(host);
        visitor.Tell(new SCVisitShop
        {
            HumanId = host.Id,
            CellNum = shop is null ? 0 : server.Rules.Shop.Cells(shop),
            InfosList = shop is null ? [] : server.Records.OffersOf(shop),
            Slogan = host.Stall.Slogan,
        });
        visitor.Tell(new SCVisitHelp { HumanId = host.Id, NeedHelp = server.Rules.NeedsHelp(host) });

        HarbourAnswers.TellOfShip(server, visitor, host, sailsNow: false);
        visitor.Tell(new SCShipHelpUpdate { Shiphelp = HarbourRules.NeedsHelp(host) });
        // Thefts are shown only to the owner himself.
        if (host == farm)
            TheftAnswers.TellOwner(server, farm);
    }
}
