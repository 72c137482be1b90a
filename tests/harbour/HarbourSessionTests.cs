/*
 * Plays scripts of raids, visits and voyages against a village through Sessions, one command to a
 * line. Each script starts with Village, which prepares the players, and adds rounds or single
 * steps. The pieces are joined as plain text, so the constants end in an empty line that gives the
 * line break before the next piece. Where a script ends with "agrees", the coins and goods the
 * player sees must equal the server's.
 */
using Tests.Playing;

namespace Tests.Harbour;

public sealed class HarbourSessionTests : IDisposable
{
    /// <summary>Three players who can be raided, whatever the neighbours do.</summary>
    private const string Village = """
        start level=8 land=open repaired=all farm=QuietFarm
        prepare sam level=8 repaired=all
        prepare rex level=8 repaired=all
        prepare ida level=8 repaired=all
        as rex CSShipGuard BeGuardID=@ida GuardIdx=1
        as ida CSShipRequestHelp BoxId=1

        """;

    /// <summary>
    /// The forgive lines undo what an earlier round left on the farms, such as thefts and used
    /// flights, so that the round can be repeated. The first raid is closed by dismiss and the
    /// second through its own buttons.
    /// </summary>
    private const string Raids = """
        forgive me
        forgive sam
        forgive rex
        tap UI-Main/Menu/to-UI-chongwu
        wait 3.2
        tap UI-chongwu/ship01
        wait 6.2
        dismiss UI-chongwu
        wait 1.2
        tap UI-Main/Menu/to-UI-toucai
        wait 2.5
        tap UI-toucai/dao02
        until UI-toucai/End 4
        wait 2
        tap UI-toucai/End/Button
        wait 1.2
        tap UI-toucai/Main/Bottom/ReturnBtn
        wait 1.2

        """;

    /// <summary>
    /// Ends on the player's own farm, so that the next round starts from the same place.
    /// </summary>
    private const string Visit = """
        visit ida
        until 船运帮助 2
        visit me

        """;

    private readonly Sessions sessions = new();

    public void Dispose() => sessions.Dispose();

    [Theory]
    [InlineData(Raids)]
    [InlineData(Visit)]
    public void Twenty_rounds_leave_objects_and_assets_level(string round)
    {
        // Two rounds run before the first comparison, so that what is loaded once and then kept
        // does not count as growth. Twenty more follow before the second.
        const string Rest = "skip 14\nsame home used\n";
        sessions.Play(Village + round + round + Rest + string.Concat(Enumerable.Repeat(round, 20)) + Rest + "agrees");
    }

    [Fact]
    public void A_raid_that_is_closed_at_any_moment_stays_closed_and_begins_anew()
    {
        // Two screens with six moments each give twelve raids in one session, so every raid also
        // shows that the one closed before it did no lasting harm.
        var raids =
            from raid in new[] { (Screen: "UI-chongwu", Target: "ship01"), (Screen: "UI-toucai", Target: "dao01") }
            from seconds in new[] { "0", "0.5", "1.5", "2.5", "4", "5" }
            select $"""
                forgive me
                forgive sam
                forgive rex
                tap UI-Main/Menu/to-{raid.Screen}
                wait 3.2
                gone {raid.Screen}/End 0.1
                tap {raid.Screen}/{raid.Target}
                gone {raid.Screen}/{raid.Target}/{(raid.Target == "dao01" ? "parent/" : "")}tweenRoot/Image 0.5
                wait {seconds}
                dismiss {raid.Screen}
                wait 2.5
                gone Animation-Cloud/Cloud 0.1

                """;
        sessions.Play(Village + string.Concat(raids) + "agrees");
    }

    /// <summary>
    /// A flight above 0 lets the raid start without lag and slows the village 0.4 seconds later;
    /// with 0 the lag of 2500 is set before the tap. Either way the late answer falls into the 8
    /// seconds in which the next raid stands open, and its End must not appear.
    /// </summary>
    [Theory]
    [InlineData("UI-chongwu", "ship01", 1.2)]
    [InlineData("UI-toucai", "dao01", 0)]
    public void The_late_outcome_of_a_raid_that_was_left_is_not_shown_in_the_next(string screen, string target, double flight) => sessions.Play(Village + $"""
        tap UI-Main/Menu/to-{screen}
        wait 3.2
        village lag {(flight > 0 ? 0 : 2500)}
        tap {screen}/{target}
        wait 0.4
        village lag 2500
        wait {flight}
        dismiss {screen}
        wait 1.2
        tap UI-Main/Menu/to-{screen}
        wait 8
        gone {screen}/End 0.1
        reads {screen}/Main/Bottom/Num X 4
        """);

    /// <summary>
    /// The pathless line empties the path of every flight, so the raid has to reach its count
    /// without any point to fly to.
    /// </summary>
    [Fact]
    public void A_pig_without_paths_still_ends_its_raid() => sessions.Play(Village + """
        pathless
        tap UI-Main/Menu/to-UI-chongwu
        wait 3
        tap UI-chongwu/ship01
        reads UI-chongwu/Main/Bottom/Num X 4
        """);

    /// <summary>
    /// The first tide starts the voyage, and the second ends a stage while the player is away in
    /// the yard. Later the account changes 1.5 seconds into a raid, after which neither the raid
    /// screen nor the ship may remain.
    /// </summary>
    [Fact]
    public void Who_changes_the_account_in_a_raid_or_walks_off_in_mid_voyage_finds_the_harbour_as_it_is() => sessions.Play(Village + """
        tide 0
        until 0710-chuanbo/e_chuanbo_fly01 3
        level yard
        tide 0
        wait 12
        level Farm
        until 0710-chuanbo/e_chuanbo_xiuxian_01 5
        tap UI-Main/Menu/to-UI-chongwu
        wait 3.2
        tap UI-chongwu/ship01
        wait 1.5
        host switch
        wait 10
        gone UI-chongwu 0.1
        gone 0710-chuanbo 0.1
        until UI-Main 10
        """);
}
