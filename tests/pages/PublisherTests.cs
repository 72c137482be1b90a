/*
 * Starts a server process on the test's data folder and checks, over HTTP and the game connection,
 * the rules for purchases, voice recordings and recovery keys. A test lets players arrive by
 * account name, sends requests and then looks at what the farm or the disk holds. Server and tests
 * share the `data` folder, where the login key, waiting receipts and recordings lie, so a test can
 * sign receipts, plant files and count them. Where a later step builds on a delivery, the test
 * first awaits its message on the game connection.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text.Json;
using msg;
using Peers.Game;
using Peers.Publishing;
using Stage;
using Tests.Serving;

namespace Tests.Pages;

public sealed class PublisherTests : ServedTest
{
    private const string Diamonds = "farm.diamonds.1";
    /// <summary>
    /// Diamonds of a new farm, and those that one order of the product adds: 15 + 50 = 65 after a
    /// purchase.
    /// </summary>
    private const int AtFirst = 15, Bought = 50;

    /// <summary>
    /// Comes from the same folder that the server was started on, so the server accepts what a test
    /// signs with it.
    /// </summary>
    private LoginTokens Key => LoginTokens.WithKeyIn(Path.Combine(data, "login.key"));

    [Fact]
    public async Task Only_the_publishers_receipt_brings_goods_and_only_once()
    {
        using var server = PeerProcess.Start(data);
        using var anna = Arrive(server, "anna");
        using var http = ClientOf(server, "anna");
        // Carries no token. The signature alone must make the receipt count, while "publisher/pay"
        // below refuses this client.
        using var stranger = new HttpClient(OutsideProxy.NewHandler()) { BaseAddress = server.Web };
        var receipt = new Receipt("1", "anna", Diamonds).SignedWith(Key);
        var till = server.Web + "charge";

        Assert.Equal(HttpStatusCode.OK, await Post(stranger, till, receipt));
        anna.Await<SCChargeSuccess>();
        // The repeated order is answered with OK as well, so the status does not tell whether
        // goods were given; the sum at the end does.
        Assert.Equal(HttpStatusCode.OK, await Post(stranger, till, receipt));
        // The changed order keeps the signature made for order 1, so it must fail, although this
        // client is logged in as the buyer.
        Assert.Equal(HttpStatusCode.Unauthorized, await Post(http, till, receipt with { Order = "2" }));
        Assert.Equal(HttpStatusCode.Unauthorized, await Post(http, till, new Receipt("3", "anna", Diamonds).SignedWith(new LoginTokens(new byte[32]))));
        Assert.Equal(HttpStatusCode.Unauthorized, await Post(stranger, "publisher/pay", new { product = Diamonds, deliverUrl = till }));
        Assert.Equal(HttpStatusCode.BadRequest, await Post(http, "publisher/pay", new { product = Diamonds, deliverUrl = "http://elsewhere.invalid/" }));
        Assert.Equal(HttpStatusCode.BadRequest, await Post(http, "publisher/pay", new { product = "farm.moon", deliverUrl = till }));

        anna.Look();
        // 65 means one delivery; a second one would make it 115.
        Assert.Equal(AtFirst + Bought, anna.Farm.HumanInfo!.Diamond);
    }

    [Fact]
    public void A_crash_on_either_side_of_the_delivery_neither_loses_nor_doubles_the_goods()
    {
        using var server = PeerProcess.Start(data);
        // Anna's farm has to exist before the first crash, so she arrives once and leaves.
        Arrive(server, "anna").Dispose();

        // The first time the goods were not saved yet, the second time the receipt was not thrown away yet.
        for (var crash = 0; crash < 2; crash++)
        {
            server.Kill();
            // Written while no server runs, so the next start has to find it. WriteAllText makes
            // no folder: "receipts" must be there from the first run.
            File.WriteAllText(Path.Combine(data, "receipts", "1.json"), JsonSerializer.Serialize(new Receipt("1", "anna", Diamonds).SignedWith(Key)));
            server.StartAgain();

            using var anna = Arrive(server, "anna");
            Assert.Equal(AtFirst + Bought, anna.Farm.HumanInfo!.Diamond);
            // A receipt goes away in both rounds, whether it brought the goods or was recognised
            // as done.
            Assert.Empty(Directory.GetFiles(Path.Combine(data, "receipts")));
        }
    }

    [Fact]
    public async Task A_recording_is_found_by_its_whole_key_and_by_nothing_else()
    {
        var cancel = TestContext.Current.CancellationToken;
        using var server = PeerProcess.Start(data);
        using var http = ClientOf(server, "anna");
        // The bytes count from 0 to 255 over and over, so lost or shifted pieces would show in the
        // comparison.
        byte[] samples = [.. Enumerable.Range(0, 160_000).Select(static i => (byte)i)];

        using var stored = await http.PostAsync("publisher/voices?speaker=11", new ByteArrayContent(samples), cancel);
        var key = await stored.Content.ReadAsStringAsync(cancel);

        Assert.Equal(samples, await http.GetByteArrayAsync($"publisher/voices?key={key}11", cancel));
        // The server's answer lacks the speaker's 11 and is no whole key yet. The other is a path
        // to a file that lies in the data folder, one level above the recordings.
        foreach (var other in (string[])[key, "../login.key"])
            Assert.Equal(HttpStatusCode.NotFound, (await http.GetAsync("publisher/voices?key=" + other, cancel)).StatusCode);
    }

    [Fact]
    public async Task Whoever_keeps_uploading_pushes_out_only_his_own_recordings()
    {
        var cancel = TestContext.Current.CancellationToken;
        using var server = PeerProcess.Start(data);
        using var anna = ClientOf(server, "anna");
        using var hoarder = ClientOf(server, "hoarder");

        // Holds 72 keys in the end: Anna's first, 70 of the hoarder's, Anna's last.
        List<string> keys = [await Upload(anna)];
        for (var i = 0; i < 70; i++)
            keys.Add(await Upload(hoarder, speaker: $"../{i}"));
        keys.Add(await Upload(anna));

        // Both of Anna's stay, and 8 of the hoarder's 70. Subfolders are counted too, since the
        // test does not rely on how recordings are laid out.
        Assert.Equal(2 + 8, Directory.GetFiles(Path.Combine(data, "voices"), "*", SearchOption.AllDirectories).Length);
        foreach (var key in (string[])[keys[0], keys[^2], keys[^1]])
            Assert.Equal([1, 2], await anna.GetByteArrayAsync("publisher/voices?key=" + key, cancel));

        // Returns the whole key, which is the server's answer followed by the speaker. A refused
        // upload throws here instead of spoiling the count later.
        async Task<string> Upload(HttpClient http, string speaker = "11")
        {
            using var stored = await http.PostAsync("publisher/voices?speaker=" + speaker, new ByteArrayContent([1, 2]), cancel);
            return await stored.EnsureSuccessStatusCode().Content.ReadAsStringAsync(cancel) + speaker;
        }
    }

    [Fact]
    public async Task A_recovery_key_opens_its_own_farm_once_and_not_the_one_that_was_left_in_exchange()
    {
        using var server = PeerProcess.Start(data);
        using var anna = Arrive(server, "anna");
        using var heir = Arrive(server, "heir");
        using var http = ClientOf(server, "anna");
        var secret = await RecoverySecret(http);
        // A recovery key is the farm's number, a dash and a code. The code is taken alone to be
        // tried with other farms' numbers.
        var code = BrixGame.RecoveryKeys.Of($"{anna.HumanId}", secret).Split('-')[1];

        heir.Tell(new CSHumanFindKey { FindKey = $"1-{code}" });
        heir.AwaitHint();
        // The right code with a space in front and in small letters must still work. Both players
        // are then sent away, as their accounts exchange farms.
        heir.Ask<SCHumanKick>(new CSHumanFindKey { FindKey = $" {anna.HumanId}-{code.ToLowerInvariant()}" });
        anna.Await<SCHumanKick>();

        using var again = Arrive(server, "heir");
        using var thief = Arrive(server, "thief");
        // The old connections still tell the numbers from before the exchange. Anna's farm must
        // refuse the code because it is used up, heir's because the code was made for another
        // farm.
        foreach (var farm in (long[])[anna.HumanId, heir.HumanId])
        {
            thief.Tell(new CSHumanFindKey { FindKey = $"{farm}-{code}" });
            thief.AwaitHint();
        }
        Assert.Equal(anna.HumanId, again.HumanId);
    }

    [Fact]
    public async Task An_account_that_has_got_another_farm_is_not_served_its_old_orders_again()
    {
        using var server = PeerProcess.Start(data);
        using var anna = Arrive(server, "anna");
        using var heir = Arrive(server, "heir");
        using var http = ClientOf(server, "anna");
        var secret = await RecoverySecret(http);
        var receipt = new Receipt("1", "anna", Diamonds).SignedWith(Key);
        await Post(http, "charge", receipt);
        // The goods must have arrived before the farms change hands, or the second post would not
        // be a repeated one.
        anna.Await<SCChargeSuccess>();
        heir.Ask<SCHumanKick>(new CSHumanFindKey { FindKey = BrixGame.RecoveryKeys.Of($"{anna.HumanId}", secret) });

        await Post(http, "charge", receipt);

        using var again = Arrive(server, "anna");
        // Anna's account now has heir's farm with its first 15 diamonds; 65 would mean that order
        // 1 was served again on the new farm.
        Assert.Equal((heir.HumanId, AtFirst), (again.HumanId, again.Farm.HumanInfo!.Diamond));
    }

    private static async Task<string> RecoverySecret(HttpClient http) =>
        (await http.GetFromJsonAsync<BrixGame.PublisherAccount>("publisher/account", TestContext.Current.CancellationToken))!.RecoverySecret;

    /// <summary>
    /// Gives back the status instead of throwing, so that refusals can be compared. An absolute
    /// address stands for itself; a relative one is joined to the client's base address.
    /// </summary>
    private static async Task<HttpStatusCode> Post(HttpClient http, string address, object body)
    {
        using var answer = await http.PostAsJsonAsync(address, body, TestContext.Current.CancellationToken);
        return answer.StatusCode;
    }

    /// <summary>
    /// The token is made from the data folder for the named account and goes out with every request
    /// of this client.
    /// </summary>
    private HttpClient ClientOf(PeerProcess server, string account) =>
        new(OutsideProxy.NewHandler()) { BaseAddress = server.Web, DefaultRequestHeaders = { Authorization = new("Bearer", PeerProcess.TokenFor(account, data)) } };
}
