/*
 * Maps web routes onto the server's Troubles, its clock and its visitors. The PUT routes set a
 * value that stays until it is set again; the POST routes act once on the players who are there.
 */
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Routing;

namespace Peers.Game;

/// <summary>Lets another process make trouble for the players, or the farms grow faster: PUT "/game/loss/20".</summary>
public sealed class TroubleDesk(GameServer server)
{
    private const string Route = "/game";

    public void Map(IEndpointRouteBuilder routes)
    {
        Troubles troubles = server.Troubles;
        routes.MapPut(Route + "/loss/{percent}", (int percent) => troubles.LossPercent = percent);
        routes.MapPut(Route + "/doubles/{percent}", (int percent) => troubles.DoublePercent = percent);
        routes.MapPut(Route + "/delay/{milliseconds}", (int milliseconds) => troubles.DelayMilliseconds = milliseconds);
        routes.MapPut(Route + "/silence/{silent}", (bool silent) => troubles.Silent = silent);
        // Without "quit" in the query it becomes false, so an earlier true does not linger.
        routes.MapPut(Route + "/refusal/{text}", (int text, bool? quit) => (troubles.RefuseLogin, troubles.RefusedMustQuit) = (text, quit ?? false));
        routes.MapPut(Route + "/speed/{factor}", (double factor) => server.Clock.Speed = factor);
        // Handed to server.Post, because a web request does not run on the server's own thread.
        routes.MapPost(Route + "/kick/{text}", (int text) => server.Post(() => server.SendAllAway(text)));
        routes.MapPost(Route + "/relogin", () => server.Post(server.AskAllToLogIn));
    }
}
