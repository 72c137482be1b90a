using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Peers.Game;

namespace Peers;

/// <summary>
/// Stands in for the publisher's accounts: makes one for every new player, and gives whoever knows its secret a token
/// that the game server accepts.
/// </summary>
public sealed class LoginService(LoginTokens tokens)
{
    private const double AccountsPerSecond = 0.5, AccountsAtOnce = 60;

    private readonly Patience newcomers = new(AccountsPerSecond, AccountsAtOnce);

    /// <summary>POST "/login/account" makes an account; POST "/login" takes the same two values and answers with the token.</summary>
    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/login/account", NewAccount);
        routes.MapPost("/login", Login);
    }

    private IResult NewAccount()
    {
        lock (newcomers)
        {
            if (!newcomers.Spend(1))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
        }

        var account = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(8));
        return Results.Ok(new Credentials(account, tokens.SecretOf(account)));
    }

    private IResult Login(Credentials given)
    {
        if (given is not { Account: not null, Secret: not null })
            return Results.BadRequest();

        var secret = Encoding.UTF8.GetBytes(tokens.SecretOf(given.Account));
        return CryptographicOperations.FixedTimeEquals(secret, Encoding.UTF8.GetBytes(given.Secret))
            ? Results.Ok(new Ticket(tokens.Issue(given.Account)))
            : Results.Unauthorized();
    }

    /// <summary>What the player's device keeps.</summary>
    public sealed record Credentials(string Account, string Secret);

    /// <summary>What the game server wants to see.</summary>
    public sealed record Ticket(string Token);
}
