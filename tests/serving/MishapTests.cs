/*
 * Damages, removes or locks what the servers depend on, and checks what they report and what
 * players keep. The usual path is to start a server on the data folder, let players arrive, end
 * it, meddle with its files or its database, and call StartAgain on the same folder. Complaints
 * collects what a server reports, and AssertGivesUp expects one line there and an exit code of 1.
 * The last test leaves the files alone and crowds the server with sessions that never log in.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text.Json;
using BrixGame.Net;
using Microsoft.Data.Sqlite;
using msg;
using Peers;

namespace Tests.Serving;

/// <summary>What goes wrong around the servers: with their files, and with strangers at the door.</summary>
public sealed class MishapTests : ServedTest
{
    private string Farms => DataFolder.FarmsIn(data);

    [Fact]
    public void A_second_server_keeps_its_hands_off_the_farms_of_the_first()
    {
        using PeerProcess first = PeerProcess.Start(data);
        using PeerProcess second = PeerProcess.Start(data);

        AssertGivesUp(second, "running already");
        // The first server must still let players in after the second has given up on the same
        // folder.
        Arrive(first, "ann").Dispose();
    }

    [Theory]
    [InlineData("login.key", 0, 0)]
    [InlineData("farms.db", 0, 100)]
    [InlineData("farms.db", 5 * 4096, 4096)]
    public void A_damaged_file_is_named_and_nobody_is_let_in(string name, int at, int count)
    {
        // A first run creates the files, and it must have ended before they are damaged.
        using (PeerProcess before = PeerProcess.Start(data))
            before.Terminate();
        using (FileStream file = File.OpenWrite(Path.Combine(data, name)))
        {
            // A count of 0 cuts the file to the given length, and the write below then adds
            // nothing. The other cases overwrite in place: bytes 0 to 99 are the header of an
            // SQLite database, and 5 * 4096 hits its sixth page if pages have 4096 bytes.
            if (count == 0)
                file.SetLength(at);
            file.Position = at;
            file.Write([.. Enumerable.Repeat((byte)'x', count)]);
        }

        using PeerProcess server = PeerProcess.Start(data);

        Assert.False(server.IsReady);
        AssertGivesUp(server, name);
    }

    [Theory]
    [InlineData("login.key", null)]
    [InlineData("accounts.json", null)]
    [InlineData("accounts.json", "")]
    [InlineData("accounts.json", "{}")]
    [InlineData("accounts.json", """[{"account":"somebody without a farm","secret":""}]""")]
    public async Task A_lost_key_or_list_of_accounts_is_named_and_costs_nobody_his_farm(string name, string? content)
    {
        string accounts = Path.Combine(data, "accounts.json");
        // Servers that have begun anew do not know this one.
        File.WriteAllText(accounts, """[{"account":"ann","secret":"of other servers"}]""");
        using PeerProcess server = PeerProcess.Start(data, accounts: accounts);
        long farm = await OpenKeptFarm(server, accounts);
        server.Terminate();
        // The accounts file was there before any farms were, so the first start already names the
        // farms file, and only that. The list is cleared so that the check after the restart
        // counts the second run alone.
        Assert.Contains(Farms, Assert.Single(server.Complaints));
        server.Complaints.Clear();

        File.Delete(Path.Combine(data, name));
        // With null the file stays missing; otherwise it comes back empty, with no list in it, or
        // with an account that has no farm.
        if (content is not null)
            File.WriteAllText(Path.Combine(data, name), content);
        server.StartAgain();

        // The same id as before shows that the player is back on the old farm and not on a new
        // one.
        Assert.Equal(farm, await OpenKeptFarm(server, accounts));
        Assert.Contains(name, Assert.Single(server.Complaints));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Lost_farms_are_named_before_a_new_one_takes_their_place(bool isEmptied)
    {
        using PeerProcess server = PeerProcess.Start(data);
        Arrive(server, "ann").Dispose();
        server.Terminate();
        // A first start in an empty folder has nothing to miss. Only the second start, after the
        // farms are gone, may complain.
        Assert.Empty(server.Complaints);

        File.Delete(Farms);
        if (isEmptied)
            File.WriteAllText(Farms, "");
        server.StartAgain();

        Arrive(server, "ann").Dispose();
        Assert.Contains(Farms, Assert.Single(server.Complaints));
    }

    [Fact]
    public void A_write_that_fails_ends_the_server_in_order_and_what_was_confirmed_stays()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using (Farmer ann = Arrive(server, "ann"))
        {
            Assert.True(ann.Ask<SCModHumanName>(new CSModHumanName { Name = "Ann" }).Result);
            // The trigger lets the database refuse just the one update that sets the name to Anna
            // and roll back its transaction. All other writes go through, so "Ann" is stored
            // first.
            Meddle("CREATE TRIGGER disk BEFORE UPDATE ON player WHEN NEW.name = 'Anna' BEGIN SELECT RAISE(ROLLBACK, 'the disk is full'); END");
            ann.Start(new CSModHumanName { Name = "Anna" });
            // Ends on a complaint or on a wrong confirmation, which the assertion below then
            // catches. This relies on the answer to the first renaming no longer counting after
            // Start.
            while (server.Complaints.IsEmpty && !ann.Has<SCModHumanName>())
                ann.Update();
            Assert.False(ann.Has<SCModHumanName>());
        }
        AssertGivesUp(server, "farms.db", "the disk is full");

        server.StartAgain();
        using Farmer again = Arrive(server, "ann");
        // The confirmed name has outlived the failed write and the restart.
        Assert.Equal("Ann", again.Farm.HumanInfo!.Name);
    }

    [Fact]
    public void A_farm_that_cannot_be_read_troubles_only_its_owner()
    {
        using PeerProcess server = PeerProcess.Start(data);
        // The message ties the two players together, so Ben's farm holds something from Ann when
        // hers can no longer be read.
        using (Farmer ann = Arrive(server, "ann"), ben = Arrive(server, "ben"))
            ann.Ask<SCMailChatInfo>(new CSMailChatSend { HumanId = ben.HumanId, Content = "Hello" });
        server.Terminate();
        Meddle("UPDATE player SET state = 'no farm' WHERE account = 'ann'");
        server.StartAgain();

        using var owner = new Farmer(server.GamePort);
        // Here 0 would mean that the login succeeded; the owner has to be turned away.
        Assert.NotEqual(0, owner.Ask<SCLoginResult>(new CSLogin { Account = "ann", Token = PeerProcess.TokenFor("ann", data) }).ResultCode);
        using Farmer other = Arrive(server, "ben");
        // Helpers and rankings are asked for because they may involve other players' farms, which
        // must work with one of them unreadable.
        other.Await<SCHelperInfo>();
        Assert.NotEmpty(other.Ask<SCWorldRankList>(new CSWorldRankList { Type = ERankList.RK_SHIP }).RankList!);
    }

    [Fact]
    public void Strangers_who_never_log_in_take_nobodys_seat()
    {
        using PeerProcess server = PeerProcess.Start(data);
        using Farmer early = Arrive(server, "ann");
        List<Farmer> strangers = [];
        byte[] frame = new byte[Frame.MaxSize];
        // Each of the 505 strangers has its own session and opens three more, 2020 in all, and
        // none of them logs in.
        for (int place = 0; place < 505; place++)
        {
            var stranger = new Farmer(server.GamePort);
            strangers.Add(stranger);
            // The arguments are evaluated before Send is called, so Write has filled the shared
            // buffer and returned its length by then.
            for (int more = 0; more < 3; more++)
                stranger.Session.Arq.SessionManager.CreateSession(
                    stranger.Socket,
                    new IPEndPoint(IPAddress.Loopback, server.GamePort)).Arq.Send(frame, 0, Frame.Write(frame, new CSPing()));
            stranger.Update();
            // Every tenth stranger waits for an answer, which keeps the crowd from running far
            // ahead of the server.
            if (place % 10 == 9)
                stranger.Await<SCPing>();
        }

        using Farmer late = Arrive(server, "ben");
        // Both sides are checked: a newcomer still gets in, and the player who came first is still
        // served.
        early.Look();
        strangers.ForEach(static stranger => stranger.Dispose());
    }

    /// <summary>Logs in as the player's device does, with the first account that it keeps; answers whose farm that opens.</summary>
    private static async Task<long> OpenKeptFarm(PeerProcess server, string accounts)
    {
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false }) { BaseAddress = server.Web };
        // The file is read only now, after the server has started, and its names are matched by
        // the web rules, which ignore case.
        LoginService.Credentials kept = JsonSerializer.Deserialize<LoginService.Credentials[]>(File.ReadAllText(accounts), JsonSerializerOptions.Web)![0];
        HttpResponseMessage answer = await web.PostAsJsonAsync("login", kept, TestContext.Current.CancellationToken);
        Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        using var farmer = new Farmer(server.GamePort);
        farmer.LogIn(kept.Account, (await answer.Content.ReadFromJsonAsync<LoginService.Ticket>(TestContext.Current.CancellationToken))!.Token);
        return farmer.HumanId;
    }

    private static void AssertGivesUp(PeerProcess server, params string[] words)
    {
        // The process must end by itself with code 1, and its single complaint must contain all
        // the words.
        Assert.Equal(1, server.AwaitEnd());
        string line = Assert.Single(server.Complaints);
        Assert.All(words, word => Assert.Contains(word, line));
    }

    private void Meddle(string sql)
    {
        // Without pooling the connection really closes when disposed; a pooled one would keep the
        // file open while a server starts again or the folder is deleted.
        using var connection = new SqliteConnection($"Data Source={Farms};Pooling=False");
        connection.Open();
        using var command = new SqliteCommand(sql, connection);
        command.ExecuteNonQuery();
    }
}
