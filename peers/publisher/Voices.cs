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
public sealed class Voices(string folder)
{
    private const int MostBytes = VoiceMessage.LongestSeconds * Microphone.Rate * sizeof(short);
    private const double UploadsPerSecond = 1, UploadsAtOnce = 60;

    private readonly string folder = Directory.CreateDirectory(folder).FullName;
    private readonly Patience uploads = new(UploadsPerSecond, UploadsAtOnce);

    public void Map(IEndpointRouteBuilder players)
    {
        players.MapPost("/voices", Keep);
        players.MapGet("/voices", (string key) => File.Exists(PathOf(key)) ? Results.File(PathOf(key)) : Results.NotFound());
    }

    private async Task<IResult> Keep(string speaker, HttpRequest request)
    {
        if (request.ContentLength is not (> 0 and <= MostBytes))
            return Results.BadRequest();
        lock (uploads)
        {
            if (!uploads.Spend(1))
                return Results.StatusCode(StatusCodes.Status429TooManyRequests);
        }

        request.HttpContext.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MostBytes;
        var samples = new byte[request.ContentLength.Value];
        await request.Body.ReadExactlyAsync(samples);
        string key = RandomNumberGenerator.GetHexString(24, lowercase: true);
        await File.WriteAllBytesAsync(PathOf(key + speaker), samples);
        return Results.Text(key);
    }

    // Keys come from players, so none is ever a part of a path.
    private string PathOf(string key) => Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(key))));
}
