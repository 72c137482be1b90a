/*
 * Accepts signed receipts over HTTP, stores each as a JSON file and hands its goods to the game
 * server. The file is deleted only when the server reports the goods as saved. Until then
 * DeliverWaiting, which PublisherServices calls on connecting a server, delivers it again.
 */
using System.Text.Json;
using BrixGame;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Peers.Game;
using Peers.Game.Answers;

namespace Peers.Publishing;

/// <summary>The game server's side of a purchase. A signed receipt waits on the disk until its goods are saved with the farm.</summary>
public sealed class Till(GameLink game, LoginTokens key, string folder)
{
    private readonly string folder = Directory.CreateDirectory(folder).FullName;
    private readonly Lock writing = new();

    public void DeliverWaiting()
    {
        // The pattern passes over ".json.new" files, which may be half written.
        foreach (string file in Directory.GetFiles(folder, "*.json"))
            Deliver(JsonSerializer.Deserialize<Receipt>(File.ReadAllBytes(file))!);
    }

    public void Map(IEndpointRouteBuilder routes) => routes.MapPost("/" + AccountAnswers.ChargeRoute, Take);

    private static ConfPayCharge? ProductOf(Receipt receipt) =>
        ConfPayCharge.array.FirstOrDefault(product => product.android_pid == receipt.Product && product.gold > 0);

    private IResult Take(Receipt receipt)
    {
        // The signature is checked before the order becomes a file name.
        if (!receipt.IsSignedWith(key))
            return Results.Unauthorized();
        if (ProductOf(receipt) is null)
            return Results.BadRequest();

        lock (writing)
        {
            using (FileStream stream = File.Create(PathOf(receipt) + ".new"))
            {
                JsonSerializer.Serialize(stream, receipt);
                // The bytes must be on the disk before the move gives the file its final name.
                stream.Flush(flushToDisk: true);
            }
            File.Move(PathOf(receipt) + ".new", PathOf(receipt), overwrite: true);
        }
        Deliver(receipt);
        return Results.Ok();
    }

    private void Deliver(Receipt receipt)
    {
        // Without a server nothing happens here and the receipt stays on the disk, though Take
        // still answers OK.
        if (ProductOf(receipt) is { } product)
            game.Server?.Accounts.Deliver(receipt.Account, receipt.Order, product, saved: () => File.Delete(PathOf(receipt)));
    }

    private string PathOf(Receipt receipt) => Path.Combine(folder, receipt.Order + ".json");
}
