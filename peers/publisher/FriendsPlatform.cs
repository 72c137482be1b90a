using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Peers.Game;
using Peers.Game.Neighbours;

namespace Peers.Publishing;

/// <summary>The platform to which accounts are bound. Whoever is on it has the neighbours as friends, and some people who do not play.</summary>
public sealed class FriendsPlatform(GameLink game, LoginTokens tokens, Portraits portraits)
{
    private static readonly string[] others =
    [
        "Aiko", "Amara", "Ben", "Camille", "Chen Jing", "Diego", "Elif", "Emma", "Farid", "Finn", "Hana", "Ingrid", "Isabel", "Jonas", "Kofi",
        "Lena", "Li Wei", "Lucas", "Maya", "Min-jun", "Nadia", "Noah", "Olga", "Pablo", "Priya", "Rosa", "Sam", "Tomas", "Yara", "Zoe",
    ];

    public void Map(IEndpointRouteBuilder players)
    {
        players.MapPost("/bind", (HttpRequest request) => Bind(PublisherServices.AccountOf(request.HttpContext)));
        players.MapGet("/friends/playing", (HttpRequest request) => List(request, Neighbour.All.Select(neighbour => (neighbour.PlatformId, neighbour.Name))));
        players.MapGet("/friends/invitable", (HttpRequest request) => List(request, others.Select((name, i) => ($"friend{i}", name))));
    }

    /// <summary>Whether an account is bound. If so, the game server hears it once more: it may have missed it.</summary>
    public bool Confirm(string account)
    {
        if (!IsBound(account))
            return false;

        string person = PersonOf(account);
        game.Server?.Accounts.Bind(account, person, others[person.Sum(letter => letter) % others.Length]);
        return true;
    }

    // Whoever has a picture is on the platform.
    private bool IsBound(string account) => portraits.Has(PersonOf(account));

    private string PersonOf(string account) => tokens.Code("person of", account, length: 16);

    private void Bind(string account)
    {
        portraits.Make(PersonOf(account));
        Confirm(account);
    }

    private IResult List(HttpRequest request, IEnumerable<(string Id, string Name)> people)
    {
        (string Id, string Name)[] friends = IsBound(PublisherServices.AccountOf(request.HttpContext)) ? [.. people] : [];
        foreach ((string id, _) in friends)
            portraits.Make(id);
        return Results.Json(new
        {
            data = friends.Select(friend => new
            {
                id = friend.Id,
                name = friend.Name,
                picture = new { data = new { is_silhouette = false, url = Portraits.AddressOf(game.WebAddress, friend.Id) } },
            }),
        });
    }
}
