/*
 * Compiles a script that hangs itself on the static hooks of LeagueMain and returns a timer, then
 * calls those hooks from the client's side. The hooks outlive the domain, so the finally block
 * empties both for later tests.
 */
using BrixGame;
using BrixGame.Events;

namespace Tests.Scripts;

/// <summary>What is marked for the scripts works once they are loaded.</summary>
[Collection("stage")]
public sealed class OpenMemberTests
{
    [Fact]
    public void A_script_uses_utilities_and_timers_and_serves_the_leagues_hooks()
    {
        using var domain = FixtureScripts.Load(FixtureScripts.Compile("""
            using BrixGame.Events;
            public static class Cow
            {
                public static object Moo()
                {
                    LeagueMain.GetMyPosition += () => new msg.DLeagueMemberInfo { Level = MathUtil.GetBinaryNumberMax(300) };
                    var timer = new TimeFunc(() => LeagueMain.OnRequestTimeClear.SafeInvoke(), 2) { loop = true };
                    LeagueMain.ReFresh += what => timer.maxTime = what == LeagueMain.RefreshType.LeagueMember ? 5 : 0;
                    return timer;
                }
            }
            """));

        try
        {
            var timer = (TimeFunc)domain.Find("Cow", "Moo", 0)([])!;
            LeagueMain.ReFresh.SafeInvoke(LeagueMain.RefreshType.LeagueMember);

            // The timer keeps the 2 it was made with as time, while maxTime becomes 5 because the
            // hook was called with LeagueMember; another refresh type would set 0.
            Assert.Equal((2, 5, true), (timer.time, timer.maxTime, timer.loop));
            // 256 is the largest power of two within 300.
            Assert.Equal(256, LeagueMain.GetMyPosition.SafeInvoke()?.Level);
        }
        finally
        {
            (LeagueMain.ReFresh, LeagueMain.GetMyPosition) = (default, default);
        }
    }
}
