using System.Buffers.Text;
using System.Text;
using System.Text.Json.Nodes;
using Tests.Playing;

namespace Tests.Account;

/// <summary>Whole sessions with the real servers, whose traces are looked at afterwards.</summary>
public sealed class AccountPlayTests : IDisposable
{
    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    [Fact]
    public void A_second_start_shows_the_same_account()
    {
        sessions.Play("start\ntree first.txt");
        sessions.Play("start\ntree second.txt");
        Assert.Equal(PlayerName("first.txt"), PlayerName("second.txt"));
    }

    [Fact]
    public void Ten_changes_of_accounts_leave_nothing_behind()
    {
        var lines = new StringBuilder("start\n");
        for (var i = 0; i < 12; i++)
            lines.AppendLine($"""
                host {(i % 2 == 0 ? "switch" : "logout")}
                until UI-Loading
                gone UI-Loading
                wait 1
                tree {i}.txt
                census {i}.json
                """);
        sessions.Play(lines.ToString());

        // Every second change brings the other farm: there are two.
        Assert.Equal(PlayerName("0.txt"), PlayerName("4.txt"));
        Assert.NotEqual(PlayerName("0.txt"), PlayerName("2.txt"));
        Assert.DoesNotContain(PlayerName("0.txt"), sessions.Read("2.txt"));

        var (early, late) = (Stats("1.json"), Stats("11.json"));
        // Ten changes lie between the two: fewer than one object a change.
        Assert.InRange((int)late["objects"]!, 1, (int)early["objects"]! + 9);
        Assert.InRange((double)late["managed_mb"]!, 1, (double)early["managed_mb"]! * 1.15);
    }

    [Fact]
    public void No_log_tells_what_opens_an_account()
    {
        var player = Directory.CreateDirectory(Path.Combine(sessions.Folder, "data", "player")).FullName;
        // The host's debug log is on: it says most.
        File.WriteAllText(Path.Combine(player, "velmora.txt"), "");
        var log = sessions.Play("start\nhost switch\nuntil UI-Loading\ngone UI-Loading\nhost logout\nuntil UI-Loading\ngone UI-Loading");
        Assert.Contains("login_result", log);

        foreach (var account in JsonNode.Parse(File.ReadAllText(Path.Combine(player, "accounts.json")))!.AsArray())
        {
            // A token begins with the account that it is for.
            var token = Base64Url.EncodeToString(Encoding.UTF8.GetBytes((string)account!["account"]!)) + ".";
            Assert.DoesNotContain((string)account["secret"]!, log);
            Assert.DoesNotContain(token, log);
        }

        Assert.DoesNotContain("02:00:00:00:00:00", log);
    }

    private static string PlayerNameIn(string tree) => tree.Split('\n').Single(static line => line.StartsWith("UI Root/UI-Main/Player/Name ", StringComparison.Ordinal));

    private string PlayerName(string file) => PlayerNameIn(sessions.Read(file));

    private JsonNode Stats(string file) => JsonNode.Parse(sessions.Read(file))!;
}
