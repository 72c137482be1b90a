using BrixGame;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Peers.Game;

namespace Peers.Publishing;

/// <summary>
/// Stands in for all that the publisher offers beside the login. What lies below "/publisher/" is for players who show
/// their token; portraits, translations and the game server's till have their own rules.
/// </summary>
public sealed class PublisherServices
{
    private const string Scheme = "Bearer ", AccountItem = "account";

    private readonly GameLink game = new();
    private readonly LoginTokens tokens;
    private readonly Portraits portraits;
    private readonly FriendsPlatform platform;
    private readonly Voices voices;
    private readonly Translations translations;
    private readonly Till till;
    private readonly Payments payments;

    /// <param name="folder">Where portraits, recordings and receipts are kept.</param>
    public PublisherServices(LoginTokens tokens, string folder)
    {
        this.tokens = tokens;
        portraits = new Portraits(Path.Combine(folder, "portraits"));
        platform = new FriendsPlatform(game, tokens, portraits);
        voices = new Voices(tokens, Path.Combine(folder, "voices"));
        translations = new Translations(tokens);
        till = new Till(game, tokens, Path.Combine(folder, "receipts"));
        payments = new Payments(game, tokens);
    }

    /// <summary>Where the services are reached, with a "/" behind it.</summary>
    public string WebAddress { get => game.WebAddress; set => game.WebAddress = value; }

    public static string AccountOf(HttpContext context) => (string)context.Items[AccountItem]!;

    /// <summary>Works with a game server from now on, which gets the receipts that have waited for one.</summary>
    public void Connect(GameServer server)
    {
        (server.WebAddress, server.Accounts.RecoverySecretOf) = (WebAddress, RecoverySecretOf);
        game.Server = server;
        till.DeliverWaiting();
    }

    public void Map(IEndpointRouteBuilder routes)
    {
        portraits.Map(routes);
        translations.Map(routes);
        till.Map(routes);

        RouteGroupBuilder players = routes.MapGroup("/publisher").AddEndpointFilter(LetPlayersIn);
        players.MapGet("/account", (HttpRequest request) => Describe(AccountOf(request.HttpContext)));
        platform.Map(players);
        voices.Map(players);
        payments.Map(players);
    }

    private ValueTask<object?> LetPlayersIn(EndpointFilterInvocationContext call, EndpointFilterDelegate next)
    {
        string proof = call.HttpContext.Request.Headers.Authorization.ToString();
        if (!proof.StartsWith(Scheme, StringComparison.Ordinal) || tokens.AccountOf(proof[Scheme.Length..]) is not { } account)
            return ValueTask.FromResult<object?>(Results.Unauthorized());

        call.HttpContext.Items[AccountItem] = account;
        return next(call);
    }

    private PublisherAccount Describe(string account) => new(platform.Confirm(account), RecoverySecretOf(account), translations.SettingsAt(game.WebAddress));

    private string RecoverySecretOf(string account) => tokens.Code("recovery of", account, length: 32);
}
