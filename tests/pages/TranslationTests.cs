/*
 * Lets the game's translator ask two translation services that run on a local content server, and
 * checks what reaches the callback. The constructor starts the server, points the shared settings
 * at it and keeps a copy, which tests vary with `with` and apply again. The routes "canned" and
 * "grudging" give back whatever text a test has put into `canned`, the latter with status 503.
 * Callbacks gather in `results`, which may be read once the translator is no longer busy.
 */
using BrixGame;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Peers;
using Peers.Game;
using Peers.Publishing;
using Stage;

namespace Tests.Pages;

[Collection("stage")]
public sealed class TranslationTests : PagesFixture
{
    private readonly ContentServer web;
    private readonly TranslationSettings settings;
    private readonly BaiduTranslate translator;
    private readonly List<string> results = [];
    /// <summary>
    /// Read when a request comes in, not when the routes are made, so a test may set it after the
    /// constructor has run.
    /// </summary>
    private string canned = "";

    public TranslationTests()
    {
        translator = new SceneObject("translator").Add<BaiduTranslate>();
        var services = new Translations(new LoginTokens(new byte[32]));
        web = ContentServer.Start(Folders.Data, addRoutes: routes =>
        {
            services.Map(routes);
            routes.Map("/canned", () => canned);
            routes.Map("/grudging", () => Results.Text(canned, statusCode: StatusCodes.Status503ServiceUnavailable));
        }).Result;
        settings = services.SettingsAt(web.Address);
        settings.Apply();
    }

    public override void Dispose()
    {
        // The applied settings outlive this object, so they are emptied before the server that
        // they point to goes away.
        new TranslationSettings("", "", "", "", "").Apply();
        web.DisposeAsync().AsTask().Wait();
        base.Dispose();
    }

    [Fact]
    public void Both_services_translate_and_a_key_is_asked_for_only_once_at_a_time()
    {
        translator.Translate("你好 & 谢谢", "", "first", Note);
        // Uses the key of the request under way, so it is dropped, though it goes to the other
        // service. "Goodbye" would otherwise give a third result. Once the first has ended, the
        // key is free again.
        translator.GoogleTranslate("translated", "Goodbye", "zh-CN", "first", Note);
        AwaitEnd();
        translator.GoogleTranslate("translated", "Hello", "zh-CN", "first", Note);
        AwaitEnd();

        Assert.Equal(["Hello & Thank you", "你好\n<size=20><Color=#B08765FF>(已翻译)</Color></size>"], results);
    }

    [Theory]
    [InlineData("wrong")]
    [InlineData("")]
    public void Without_the_right_keys_nobody_is_called_back(string key)
    {
        (settings with { SignedTranslationSecret = key, KeyedTranslationKey = key }).Apply();

        AskBoth();

        Assert.Empty(results);
        Assert.Empty(Problems);
    }

    /// <summary>
    /// Both services get the same answer: the first reads "trans_result", the second "data".
    /// Hexadecimal entities are decoded and decimal ones stay as they are. A zero-width space
    /// follows each "&lt;" and "&amp;", so "&amp;#x003C;b&gt;" shows as text and not as a tag, and
    /// a decoded "&amp;" cannot begin a new entity.
    /// </summary>
    [Theory]
    [InlineData("[]", null)]
    [InlineData("<html>", null)]
    [InlineData("""{"trans_result": 5, "data": 5}""", null)]
    [InlineData("""{"trans_result": [], "data": {"translations": []}}""", null)]
    [InlineData("""{"trans_result": [{"dst": 5}], "data": {"translations": [{"translatedText": 5}]}}""", null)]
    [InlineData("""{"error_code": "54001", "trans_result": [{"dst": "no"}]}""", null)]
    [InlineData("""{"error_code": "52000", "trans_result": [{"dst": "&#x4F60;&#39;"}]}""", "你&#39;")]
    [InlineData("""{"trans_result": [{"dst": "&#x003C;b>"}]}""", "<\u200bb>")]
    [InlineData("""{"data": {"translations": [{"translatedText": "<b>&#x0026;#x003C;"}]}}""", "<\u200bb>&\u200b#x003C;")]
    public void Only_a_sound_answer_is_passed_on_and_never_with_markup(string answer, string? result)
    {
        canned = answer;
        (settings with { SignedTranslationUrl = web.Address + "canned", KeyedTranslationUrl = web.Address + "canned" }).Apply();

        AskBoth();

        // No case holds a sound answer for both services; SingleOrDefault would throw if two came
        // through.
        Assert.Equal(result, results.SingleOrDefault());
    }

    [Fact]
    public void Only_the_second_service_is_believed_whatever_its_status()
    {
        // Sound for both services, so the status 503 alone makes the difference.
        canned = """{"trans_result": [{"dst": "first"}], "data": {"translations": [{"translatedText": "second"}]}}""";
        (settings with { SignedTranslationUrl = web.Address + "grudging", KeyedTranslationUrl = web.Address + "grudging" }).Apply();

        AskBoth();

        Assert.Equal(["second"], results);
    }

    [Fact]
    public void The_address_is_signed_over_the_plain_text()
    {
        var url = BaiduTranslate.GetUrl("a b", "zh");
        // The salt is taken from the address itself; the signature is then worked out anew from
        // id, unescaped text, salt and secret. Signing "%61%20%62" instead of "a b" would not
        // match.
        var salt = url.Split("salt=")[1].Split('&')[0];
        var sign = Convert.ToHexStringLower(System.Security.Cryptography.MD5.HashData(System.Text.Encoding.UTF8.GetBytes($"{settings.SignedTranslationId}a b{salt}{settings.SignedTranslationSecret}")));

        Assert.Equal($"{web.Address}api/trans/vip/translate?q=%61%20%62&from=auto&to=zh&appid={settings.SignedTranslationId}&salt={salt}&sign={sign}", url);
    }

    private void Note(string key, string text) => results.Add(text);

    /// <summary>
    /// The two keys differ because a second request under the same key would be dropped.
    /// </summary>
    private void AskBoth()
    {
        translator.Translate("Hello", "zh", "first", Note);
        translator.GoogleTranslate("translated", "Hello", "zh", "second", Note);
        AwaitEnd();
    }

    /// <summary>
    /// Also ends when nobody was called back, so an empty `results` after it means that nothing was
    /// passed on.
    /// </summary>
    private void AwaitEnd() => Await(() => !translator.IsBusy);
}
