using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>What becomes of a farm while the line breaks, while nobody plays, and on the way to others.</summary>
public sealed partial class FarmSessionTests : IDisposable
{
    /// <summary>The item that wheat is harvested as.</summary>
    private const int Wheat = 101;

    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    /// <summary>Wheat grows for a minute, and changes every 20 seconds.</summary>
    [Fact]
    public void Wheat_grows_on_while_the_line_is_broken_and_while_nobody_plays()
    {
        sessions.Play("""
            start
            tap 230,480
            until UI-ZhongZhi/BoZhong 2
            wait 0.5
            drag 80,590 187,511 237,486 1
            wait 1
            tree sown.txt
            servers off
            wait 27
            tree alone.txt
            servers on
            until UI-Reconnect
            gone UI-Reconnect
            wait 2
            tree back.txt
            restart
            start
            wait 10
            tree next.txt
            wait 25
            tree ripe.txt
            """);

        string[] files = ["sown.txt", "alone.txt", "back.txt", "next.txt", "ripe.txt"];
        Assert.Equal(["11", "22", "22", "33", "44"], files.Select(Stages));
    }

    /// <summary>The sickle is faster than the server, which has no room for more wheat.</summary>
    [Fact]
    public void A_harvest_that_finds_no_room_stands_on_the_field_again()
    {
        sessions.Play($"""
            start
            give {Wheat} 60
            wait 0.5
            tap 137,436
            until UI-ZhongZhi/ShouHuo 2
            wait 0.5
            drag 216,585 187,461 137,436 87,461 137,486 1
            reads UI-Tips/Lines/Template(Clone)/Text granary
            wait 3
            shot full.png
            tree full.txt
            """);
        Assert.Equal(4, RipeWheat().Count(sessions.Read("full.txt")));
    }

    [Fact]
    public void A_hundred_returns_to_the_farm_leave_nothing_behind()
    {
        var returns = string.Concat(Enumerable.Repeat("village relogin\nwait 0.4\n", 50));
        sessions.Play($"start\nvillage relogin\nwait 2\ncensus first.json\n{returns}wait 2\ncensus half.json\n{returns}wait 2\ncensus last.json");

        var (first, half, last) = (Stats("first.json"), Stats("half.json"), Stats("last.json"));
        foreach (var count in new[] { "objects", "textures", "meshes" })
            Assert.Equal((count, (int)first[count]!), (count, (int)last[count]!));
        Assert.InRange((double)last["managed_mb"]!, 1, (double)half["managed_mb"]! * 1.15);
    }

    [Fact]
    public void A_hundred_ways_to_a_neighbour_and_home_leave_nothing_behind()
    {
        const string Visit = """

            visit sam
            until UI-Visit
            tap UI-Visit/Home
            gone UI-Visit
            wait 2.5
            """;
        string Visits(int count) => string.Concat(Enumerable.Repeat(Visit, count));
        // The neighbour is one whose farm stays as it is: what is kept for later use is then the same each time.
        sessions.Play($"start\nprepare sam farm={nameof(BusyFarm)}{Visits(5)}\ncensus first.json{Visits(25)}\ncensus half.json{Visits(25)}\ncensus last.json");

        var (first, half, last) = (Stats("first.json"), Stats("half.json"), Stats("last.json"));
        Assert.Equal((int)first["objects"]!, (int)last["objects"]!);
        Assert.InRange((double)last["managed_mb"]!, 1, (double)half["managed_mb"]! * 1.15);
    }

    /// <summary>The stages of what was sown; the wheat that a farm begins with is ripe.</summary>
    private string Stages(string file) => string.Concat(WheatStage().Matches(sessions.Read(file)).Skip(4).Select(static crop => crop.Groups[1].Value));

    private JsonNode Stats(string file) => JsonNode.Parse(sessions.Read(file))!;

    [GeneratedRegex(@"crop-wheat-(\d)")]
    private static partial Regex WheatStage();

    [GeneratedRegex("crop-wheat-4")]
    private static partial Regex RipeWheat();
}
