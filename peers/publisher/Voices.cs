using System.Security.Cryptography;
using System.Text;
using BrixGame;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Routing;
using Peers.Game;
using Stage;

namespace Peers.Publishing;

/// <summary>Keeps spoken messages. One is fetched by the key that its upload was answered with, followed by the name of its speaker.</summary>
/// <remarks>Each account has a shelf of its own, on which only its last recordings stay.</remarks>
public sealed class Voices(LoginTokens tokens, string folder)
{
    private const int MostBytes = VoiceMessage.LongestSeconds * Microphone.Rate * sizeof(short);
    private const int MostKept = 8;

    /// <summary>A key begins with so many letters that name the shelf.</summary>
    private const int ShelfLetters = 16;

    private readonly Lock shelving = new();

    public void Map(IEndpointRouteBuilder players)
    {
        players.MapPost("/voices", Keep);
        players.MapGet("/voices", Fetch);
    }

    // Keys come from players, so none is ever a part of a path.
    private static string Harmless(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    private IResult Fetch(string key)
    {
        lock (shelving)
            return key.Length > ShelfLetters && File.Exists(PathOf(key)) ? Results.Bytes(File.ReadAllBytes(PathOf(key))) : Results.NotFound();
    }

    private async Task<IResult> Keep(string speaker, HttpRequest request)
    {
        if (request.ContentLength is not (> 0 and <= MostBytes))
            return Results.BadRequest();

        request.HttpContext.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytes;
        var samples = new byte[request.ContentLength.Value];
        await request.Body.ReadExactlyAsync(samples);
        string key = tokens.Code("voices of", PublisherServices.AccountOf(request.HttpContext), ShelfLetters) + RandomNumberGenerator.GetHexString(24, lowercase: true);
        Shelve(key + speaker, samples);
        return Results.Text(key);
    }

    private void Shelve(string key, byte[] samples)
    {
        lock (shelving)
        {
            FileInfo[] earlier = Directory.CreateDirectory(ShelfOf(key)).GetFiles();
            foreach (FileInfo old in earlier.OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostKept - 1))
                old.Delete();
            File.WriteAllBytes(PathOf(key), samples);
        }
    }

    private string ShelfOf(string key) => Path.Combine(folder, Harmless(key[..ShelfLetters]));

    private string PathOf(string key) => Path.Combine(ShelfOf(key), Harmless(key));
}
