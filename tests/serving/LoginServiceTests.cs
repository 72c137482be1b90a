/*
 * Runs the login routes inside a ContentServer and talks to them over HTTP, as a client would.
 * InitializeAsync starts the server on a fresh folder and only then gives the client its address;
 * each test makes its accounts with NewAccount and presents them with Login. Tokens reads the key
 * from the same folder, so a test can check for itself which account a token stands for.
 */
using System.Net;
using System.Net.Http.Json;
using Peers;
using Peers.Game;
using Stage;
using static Peers.LoginService;

namespace Tests.Serving;

public sealed class LoginServiceTests : IAsyncLifetime
{
    private readonly string data = Directory.CreateTempSubdirectory("login").FullName;
    private readonly HttpClient client = new(OutsideProxy.NewHandler()) { Timeout = TimeSpan.FromSeconds(10) };
    private ContentServer server = null!;

    public async ValueTask InitializeAsync()
    {
        server = await ContentServer.Start(data, addRoutes: new LoginService(Tokens()).Map);
        client.BaseAddress = new Uri(server.Address);
    }

    public async ValueTask DisposeAsync()
    {
        // The server stops before its folder is deleted, since it works with files in there.
        client.Dispose();
        await server.DisposeAsync();
        Directory.Delete(data, recursive: true);
    }

    [Fact]
    public async Task A_new_player_gets_an_account_whose_token_the_game_server_accepts()
    {
        var player = await NewAccount();
        var ticket = await (await Login(player)).Content.ReadFromJsonAsync<Ticket>(TestContext.Current.CancellationToken);
        Assert.Equal(player.Account, Tokens().AccountOf(ticket!.Token));
    }

    [Fact]
    public async Task Nobody_gets_a_token_for_the_account_of_another()
    {
        var (victim, thief) = (await NewAccount(), await NewAccount());
        // Three wrong secrets are tried on the victim's account: a real one of another account, an
        // empty one, and the account's own name.
        foreach (var secret in (string[])[thief.Secret, "", victim.Account])
            Assert.Equal(HttpStatusCode.Unauthorized, (await Login(victim with { Secret = secret })).StatusCode);
    }

    [Fact]
    public async Task The_secret_of_an_account_is_no_token()
    {
        var player = await NewAccount();
        // Puts the secret where a token might carry its proof, behind the dot, once after the bare
        // account and once after "secret of" and the account. AccountOf has to answer null to
        // both.
        Assert.Null(Tokens().AccountOf($"secret of {player.Account}.{player.Secret}"));
        Assert.Null(Tokens().AccountOf($"{player.Account}.{player.Secret}"));
    }

    [Theory]
    [InlineData("{}", 0, HttpStatusCode.BadRequest)]
    [InlineData("""{"account":"a"}""", 0, HttpStatusCode.BadRequest)]
    [InlineData("""{"account":"a","secret":"b"}""", 10_000, HttpStatusCode.RequestEntityTooLarge)]
    public async Task What_is_no_login_is_refused(string body, int padding, HttpStatusCode answer)
    {
        // Spaces after the JSON leave it valid, so in the third case only the size can be the
        // reason for the refusal.
        var content = new StringContent(body + new string(' ', padding), null, "application/json");

        Assert.Equal(answer, (await client.PostAsync("login", content, TestContext.Current.CancellationToken)).StatusCode);
    }

    /// <summary>The game server's view: the same key, read again.</summary>
    private LoginTokens Tokens() => LoginTokens.WithKeyIn(Path.Combine(data, "login.key"));

    private async Task<Credentials> NewAccount()
    {
        var response = await client.PostAsync("login/account", null, TestContext.Current.CancellationToken);
        return (await response.Content.ReadFromJsonAsync<Credentials>(TestContext.Current.CancellationToken))!;
    }

    private Task<HttpResponseMessage> Login(Credentials player) => client.PostAsJsonAsync("login", player, TestContext.Current.CancellationToken);
}
