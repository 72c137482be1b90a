using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>Has lines of a chat translated by one of two web services. The caller of one that fails is not called back.</summary>
/// <remarks>What is called back can stand in a rich text. The addresses hold keys and signatures: they are never logged.</remarks>
public sealed partial class BaiduTranslate : Behaviour
{
    private const string Success = "52000";

    private static readonly StringBuilder Translate_SB = new();
    private static readonly MatchEvaluator MatchEvaluatorFun = CapText;
    private static BaiduTranslate? _Instance;

    private readonly Dictionary<string, Action<string, string>?> CallBackDic = [];

    /// <summary>Whether an answer is on its way.</summary>
    public bool IsBusy => CallBackDic.Count > 0;

    private static string appid => SDKConfig.SignedTranslationId;

    private static string securityKey => SDKConfig.SignedTranslationSecret;

    private static string Url => SDKConfig.SignedTranslationUrl;

    [GeneratedRegex("&#x([a-fA-F0-9]{4});")]
    private static partial Regex Entity { get; }

    [ForScripts]
    public static BaiduTranslate GetInstance() => _Instance ? _Instance! : _Instance = Main.Inst!.SceneObject.Add<BaiduTranslate>();

    /// <summary>Every byte as "%" and two digits, those of letters too.</summary>
    public static string UrlEncode(string text)
    {
        Translate_SB.Clear();
        foreach (var part in Encoding.UTF8.GetBytes(text))
            Translate_SB.Append(CultureInfo.InvariantCulture, $"%{part:x2}");
        return Translate_SB.ToString();
    }

    public static string StrToMD5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    /// <summary>The value of a hexadecimal digit; 0 for anything else.</summary>
    public static int Char2Byte(char digit) => char.IsAsciiDigit(digit) ? digit - '0' : char.IsAsciiHexDigit(digit) ? char.ToLowerInvariant(digit) - 'a' + 10 : 0;

    public static string CapText(Match entity) => ((char)entity.Groups[1].Value.Aggregate(0, static (value, digit) => value * 16 + Char2Byte(digit))).ToString();

    /// <summary>The signed address of the first service; empty for an empty text, and while that service is not set up.</summary>
    public static string GetUrl(string text, string target)
    {
        if (text.Length == 0 || Url.Length == 0 || appid.Length == 0 || securityKey.Length == 0)
            return "";

        var salt = Time.Calendar.GetLocalNow().Millisecond.Written();
        var sign = StrToMD5(appid + text + salt + securityKey);
        return $"{Url}?q={UrlEncode(text)}&from=auto&to={(target.Length > 0 ? target : "en")}&appid={appid}&salt={salt}&sign={sign}";
    }

    /// <summary>Asks the first service, unless an answer for that key is on its way.</summary>
    /// <param name="callback">Gets the key and the translation.</param>
    public void Translate(string text, string target, string key, Action<string, string>? callback)
    {
        if (CallBackDic.TryAdd(key, callback))
            StartRoutine(SendUrl(GetUrl(text, target), key));
    }

    /// <summary>Asks the second service, unless an answer for that key is on its way.</summary>
    /// <param name="language">A second text, whose translation follows in small letters.</param>
    /// <param name="callback">Gets the key and the translation.</param>
    [ForScripts]
    public void GoogleTranslate(string language, string text, string target, string key, Action<string, string>? callback)
    {
        if (SDKConfig.KeyedTranslationUrl.Length == 0 || SDKConfig.KeyedTranslationKey.Length == 0 || !CallBackDic.TryAdd(key, callback))
            return;

        var address = $"{SDKConfig.KeyedTranslationUrl}?key={Uri.EscapeDataString(SDKConfig.KeyedTranslationKey)}";
        StartRoutine(Translate(WebRequest.Post(address, [new("q", text), new("q", language), new("target", target)]), key));
    }

    /// <summary>Ends a request, and hands over its result unless that is empty.</summary>
    public void Distributed(string key, string result)
    {
        if (CallBackDic.Remove(key, out var callback) && result.Length > 0)
            callback?.Invoke(key, Entity.Replace(result, MatchEvaluatorFun));
    }

    /// <summary>Takes the markup out of what a service has sent, also where it hides in entities.</summary>
    private static string Plain(JsonNode? text) =>
        AdvancedText.Escape(Entity.Replace((string?)text ?? "", MatchEvaluatorFun)).Replace("&#x", "&\u200b#x", StringComparison.Ordinal);

    private static string FirstResult(JsonObject answer) =>
        !answer.TryGetPropertyValue("error_code", out var code) || (string?)code == Success ? Plain(answer["trans_result"]?[0]?["dst"]) : "";

    private static string SecondResult(JsonObject answer)
    {
        if (answer["data"]?["translations"] is not JsonArray { Count: > 0 } translations || Plain(translations[0]?["translatedText"]) is not { Length: > 0 } text)
            return "";

        return translations.Count == 1 ? text : $"{text}\n<size=20><Color=#B08765FF>({Plain(translations[1]?["translatedText"])})</Color></size>";
    }

    /// <summary>What an answer says; empty when it is not of the form that is expected.</summary>
    private static string Read(WebRequest request, Func<JsonObject, string> result)
    {
        try
        {
            return request.Error is null && JsonNode.Parse(request.Text) is JsonObject answer ? result(answer) : "";
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException or ArgumentException)
        {
            return "";
        }
    }

    public IEnumerator SendUrl(string address, string key)
    {
        var result = "";
        if (address.Length > 0)
        {
            using var request = WebRequest.Get(address);
            yield return request;
            result = Read(request, FirstResult);
        }

        Common.NextFrameExecute += () => Distributed(key, result);
    }

    public IEnumerator Translate(WebRequest request, string key)
    {
        using (request)
        {
            yield return request;
            Distributed(key, Read(request, SecondResult));
        }
    }
}
