using msg;
using Tests.Playing;
using Tests.Serving;

namespace Tests.FarmWorld;

[Collection("plays")]
public sealed class RaidSessionTests : IDisposable
{
    private const string Badge = "UI-HeadUIPanel/PanelNode/Template(Clone)/Head-toucaiIcon/BackGround";

    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    [Fact]
    public void Who_was_robbed_while_away_takes_note_and_keeps_the_rest_of_the_crop()
    {
        sessions.Play("""
            until UI-Loading/Update 60
            tap UI-Loading/Update/bg/Button
            until UI-Main 60
            """);
        Steal();
        sessions.Play($"""
            until UI-Main 60
            gone UI-Loading
            until {Badge}
            wait 0.5
            tap {Badge}
            gone {Badge} 2
            wait 3
            tree noted.txt
            """);

        // Nothing was cut yet.
        Assert.Equal(4, sessions.Read("noted.txt").Split("crop-wheat-4").Length - 1);
    }

    /// <summary>Another player sends his dragon to whoever was there before him.</summary>
    private void Steal()
    {
        var data = Path.Combine(sessions.Folder, "data", "peers");
        using var server = PeerProcess.StartGame(data, Path.Combine(BuiltGame.Content, "server"));
        using (var thief = new Farmer(server.GamePort))
        {
            thief.LogIn("sam", PeerProcess.TokenFor("sam", data));
            thief.Ask<SCBuildSteal>(new CSBuildSteal { HumanID = thief.HumanId - 1, BuildType = 1, BuildId = 0 });
        }

        server.Terminate();
    }
}
