using System.Net.Http.Json;
using System.Security.Cryptography;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Peers.Game;
using Peers.Game.Answers;

namespace Peers.Publishing;

/// <summary>The publisher's side of a purchase. It takes no money: an order counts as paid once the game server has its receipt.</summary>
public sealed class Payments(GameLink game, LoginTokens key)
{
    private static readonly HttpClient http = new(new SocketsHttpHandler { UseProxy = false });

    public void Map(IEndpointRouteBuilder players) => players.MapPost("/pay", Pay);

    private async Task<IResult> Pay(Order order, HttpRequest request)
    {
        // The client passes on where the receipt is to go, but it does not get to choose.
        if (order.Product is null || order.DeliverUrl != game.WebAddress + AccountAnswers.ChargeRoute)
            return Results.BadRequest();

        var receipt = new Receipt(RandomNumberGenerator.GetHexString(32, lowercase: true), PublisherServices.AccountOf(request.HttpContext), order.Product);
        using HttpResponseMessage answer = await http.PostAsJsonAsync(order.DeliverUrl, receipt.SignedWith(key));
        return answer.IsSuccessStatusCode ? Results.Ok() : Results.BadRequest();
    }

    private sealed record Order(string? Product, string? DeliverUrl);
}
