using System.Text.RegularExpressions;
using Tests.Playing;

namespace Tests.FarmWorld;

/// <summary>What becomes of a farm while the line breaks, while nobody plays, and on the way to others.</summary>
[Collection("plays")]
public sealed partial class FarmSessionTests : IDisposable
{
    private const string Start = """
        until UI-Loading/Update 60
        tap UI-Loading/Update/bg/Button
        until UI-Main 60
        gone UI-Loading
        wait 1
        """;

    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    /// <summary>Wheat grows for a minute, and changes every 20 seconds.</summary>
    [Fact]
    public void Wheat_grows_on_while_the_line_is_broken_and_while_nobody_plays()
    {
        sessions.Play($"""
            {Start}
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
            """);
        sessions.Play("""
            until UI-Main 60
            gone UI-Loading
            wait 10
            tree next.txt
            wait 25
            tree ripe.txt
            """);

        foreach (var file in new[] { "sown.txt", "alone.txt", "back.txt", "next.txt", "ripe.txt" })
            Assert.Equal((file, ExpectedStages(file)), (file, Stages(file)));
    }

    /// <summary>The stage of both plots after the time that has passed, however long the starts have taken.</summary>
    private string ExpectedStages(string file)
    {
        DateTime Written(string name) => File.GetLastWriteTimeUtc(Path.Combine(sessions.Folder, name));

        var age = (Written(file) - Written("sown.txt")).TotalSeconds + 1;
        return new string((char)('1' + Math.Min(3, (int)(age / 20))), 2);
    }

    /// <summary>The stages of what was sown; the wheat that a farm begins with is ripe.</summary>
    private string Stages(string file) => string.Concat(Wheat().Matches(sessions.Read(file)).Skip(4).Select(static crop => crop.Groups[1].Value));

    [GeneratedRegex(@"crop-wheat-(\d)")]
    private static partial Regex Wheat();
}
