/*
 * Plays a scripted session in which another player robs the farm while its owner is logged out,
 * then restarts the game, taps the badge away and counts the crop pictures left in the scene tree.
 */
using Tests.Playing;

namespace Tests.FarmWorld;

public sealed class RaidSessionTests : IDisposable
{
    private const string Badge = "UI-HeadUIPanel/PanelNode/Template(Clone)/Head-toucaiIcon/BackGround";

    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    [Fact]
    public void Who_was_robbed_while_away_takes_note_and_keeps_the_rest_of_the_crop()
    {
        // The logout comes before the theft, so the owner learns of it only after the restart.
        sessions.Play($"""
            start
            as me CSLogout
            prepare sam level=8
            as sam CSBuildSteal HumanID=@me BuildType=1 BuildId=0
            restart
            start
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
}
