/*
 * Answers two translation routes from the phrase book, one guarded by a signature over the query
 * and one by a key. SettingsAt hands out the same ids, keys and routes that the handlers check,
 * and PublisherServices passes them on with the account. Both routes use PhraseBook.Translate and
 * turn its null into an error of their own form.
 */
using System.Globalization;
using BrixGame;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;
using Peers.Game;

namespace Peers.Publishing;

/// <summary>Stands in for the two translation services, each with its own form and its own lock. What the phrase book lacks is an error.</summary>
public sealed class Translations(LoginTokens keys)
{
    private const string SignedRoute = "api/trans/vip/translate", KeyedRoute = "language/translate/v2";

    /// <summary>
    /// Makes a digit of each letter by its character code: "a" is 97 and gives 7.
    /// </summary>
    private readonly string appId = string.Concat(keys.Code("translation", "id", length: 17).Select(static letter => letter % 10));
    private readonly string signingKey = keys.Code("translation", "signing key", length: 20);
    private readonly string apiKey = keys.Code("translation", "key", length: 39);

    public TranslationSettings SettingsAt(string webAddress) => new(appId, signingKey, webAddress + SignedRoute, webAddress + KeyedRoute, apiKey);

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/" + SignedRoute, AnswerSigned);
        routes.MapPost("/" + KeyedRoute, AnswerKeyed);
    }

    /// <summary>
    /// The status stands both in the body and in the HTTP response.
    /// </summary>
    private static IResult Failure(int status, string message) => Results.Json(new { error = new { code = status, message } }, statusCode: status);

    /// <summary>This service writes all but ASCII as entities.</summary>
    private static string WithEntities(string text) =>
        string.Concat(text.Select(static letter => char.IsAscii(letter) ? letter.ToString() : string.Create(CultureInfo.InvariantCulture, $"&#x{(int)letter:X4};")));

    private IResult AnswerSigned(string q, string from, string to, string appid, string salt, string sign)
    {
        // Errors on this route go out with HTTP status 200, so a caller has to look for
        // error_code.
        if (appid != appId)
            return Results.Json(new { error_code = "52003", error_msg = "Unknown application" });
        // The order of the joined parts matters, as the caller must hash the same string.
        if (!LoginTokens.AreSame(sign, BaiduTranslate.StrToMD5(appid + q + salt + signingKey)))
            return Results.Json(new { error_code = "54001", error_msg = "Wrong signature" });

        // The names q, from, to and dst shape the query or the JSON, so renaming one changes the
        // protocol.
        return PhraseBook.Translate(q, to) is { } dst
            ? Results.Json(new { from, to, trans_result = new[] { new { src = q, dst } } })
            : Results.Json(new { error_code = "58001", error_msg = "Not in the phrase book" });
    }

    private async Task<IResult> AnswerKeyed(string key, HttpRequest request)
    {
        if (!LoginTokens.AreSame(key, apiKey))
            return Failure(StatusCodes.Status403Forbidden, "Wrong key");

        // A body that is no form counts as empty and ends in the 400 below.
        IFormCollection form = request.HasFormContentType ? await request.ReadFormAsync() : FormCollection.Empty;
        // The form may repeat q, and the answers keep that order.
        string?[] texts = [.. form["q"].Select(text => PhraseBook.Translate(text ?? "", form["target"].ToString()))];
        // One unknown text fails the whole request. "Hello" for "zh" becomes 你好 and leaves as
        // "&#x4F60;&#x597D;".
        return texts.Length == 0 || texts.Contains(null)
            ? Failure(StatusCodes.Status400BadRequest, "Not in the phrase book")
            : Results.Json(new { data = new { translations = texts.Select(text => new { translatedText = WithEntities(text!) }) } });
    }
}
