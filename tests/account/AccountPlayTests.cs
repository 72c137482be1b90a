/*
 * Plays whole sessions by script and judges them by what they leave: the log that Play returns,
 * and the trees and censuses that the script writes and Read brings back. One Sessions object
 * serves a test, and its folder lasts from one Play to the next, so a second session finds the
 * accounts of the first. What a session must find at its start is written into that folder before
 * Play.
 */
using System.Buffers.Text;
using System.Text;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tests.Playing;

namespace Tests.Account;

/// <summary>Whole sessions with the real servers, whose traces are looked at afterwards.</summary>
public sealed class AccountPlayTests : IDisposable
{
    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    [Fact]
    public void A_start_on_the_farm_warns_of_nothing() => Assert.DoesNotContain("Warn:", sessions.Play("start"));

    [Fact]
    public void A_second_start_shows_the_same_account_and_needs_no_room_on_the_disk_for_it()
    {
        sessions.Play("start\ntree first.txt");
        var accounts = Path.Combine(sessions.Folder, "data", "player", "accounts.json");
        // A later write would move the time away from the epoch, so an unchanged time shows that
        // the second start left the file alone.
        File.SetLastWriteTimeUtc(accounts, DateTime.UnixEpoch);
        sessions.Play("start\ntree second.txt");
        Assert.Equal(PlayerName("first.txt"), PlayerName("second.txt"));
        Assert.Equal(DateTime.UnixEpoch, File.GetLastWriteTimeUtc(accounts));
    }

    [Fact]
    public void Ten_changes_of_accounts_leave_nothing_behind()
    {
        var lines = new StringBuilder("start\n");
        // Even rounds switch and odd ones log out. Only a switch changes the farm: rounds 0 and 1
        // show one, 2 and 3 the other, 4 the first again.
        for (var i = 0; i < 16; i++)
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

        // Rounds 3 and 15 both follow a logout and show the same farm, after two and eight
        // switches, so their object counts must match exactly. Memory may grow by 15 percent, say
        // from 100 to 115; the lower bound keeps a reading of zero from passing.
        var (early, late) = (Stats("3.json"), Stats("15.json"));
        Assert.Equal((int)early["objects"]!, (int)late["objects"]!);
        Assert.InRange((double)late["managed_mb"]!, 1, (double)early["managed_mb"]! * 1.15);
    }

    [Fact]
    public void A_screen_of_the_last_account_hears_no_answer()
    {
        const string Gather = """
            tap "BuildingRoot/building/Chicken coop/sprite"
            until UI-WeiYang/ShouHuo 3
            wait 1.2
            drag UI-WeiYang/ShouHuo/Image 240,240 260,290 300,250 300,290 340,250 320,310 0.5
            wait 0.7
            """;
        sessions.Play($"start\n{Gather}\ntree first.txt\nwait 8\nhost switch\nuntil UI-Loading\nstart\n{Gather}\ntree second.txt");

        // Without this, two trees that hold no flights at all would count as equal.
        Assert.NotEqual(0, Flights("first.txt"));
        Assert.Equal(Flights("first.txt"), Flights("second.txt"));

        int Flights(string file) => sessions.Read(file).Split('\n').Count(static line => Regex.IsMatch(line, @"/Head-\w+Thing  "));
    }

    [Fact]
    public void A_file_of_accounts_that_is_no_list_ends_in_a_word_to_the_player()
    {
        // This is valid JSON, but an object where a list is expected.
        File.WriteAllText(Path.Combine(Directory.CreateDirectory(Path.Combine(sessions.Folder, "data", "player")).FullName, "accounts.json"), "{}");
        sessions.Play("until UI-Loading/Update\ntap UI-Loading/Update/bg/Button\nuntil UI-Alert");
    }

    [Fact]
    public void No_log_tells_what_opens_an_account()
    {
        var player = Directory.CreateDirectory(Path.Combine(sessions.Folder, "data", "player")).FullName;
        // The host's debug log is on: it says most.
        File.WriteAllText(Path.Combine(player, "velmora.txt"), "");
        var log = sessions.Play("start\nhost switch\nuntil UI-Loading\ngone UI-Loading\nhost logout\nuntil UI-Loading\ngone UI-Loading");
        // Shows that the host's answers are in this log at all; otherwise the absences below would
        // prove nothing.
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

    /// <summary>
    /// The blank at the end of the prefix keeps out longer names, and Single fails on a missing or
    /// a second line.
    /// </summary>
    private static string PlayerNameIn(string tree) => tree.Split('\n').Single(static line => line.StartsWith("UI Root/UI-Main/Player/Name ", StringComparison.Ordinal));

    private string PlayerName(string file) => PlayerNameIn(sessions.Read(file));

    private JsonNode Stats(string file) => JsonNode.Parse(sessions.Read(file))!;
}
