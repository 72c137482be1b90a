using msg;

namespace BrixGame;

/// <summary>
/// Keeps the shown experience behind the real one for as long as gains are on their way to the screen's counters. One
/// that nobody has seen land is counted after a while.
/// </summary>
public sealed class Gains : BrixModule
{
    private const float LongestFlight = 6;

    private float settleAt = float.MaxValue;

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void Start()
    {
        Events.MainUILogic.AddExpBYUItween += Land;
        Server.On<SCHumanInfoChange>(Expect);
    }

    public override void Update()
    {
        if (TimeUtil.RealtimeSinceStartup < settleAt)
            return;

        settleAt = float.MaxValue;
        Events.MainUILogic.AddExpBYUItween.SafeInvoke(int.MaxValue);
        Events.MainUILogic.AddCoinBYUItween.SafeInvoke(0);
        Events.MainUILogic.AddDiamondBYUItween.SafeInvoke(0);
    }

    private void Expect(SCHumanInfoChange change)
    {
        // Only changes with a reason have something that flies.
        if (change.Reason != EChangeReason.None)
            settleAt = TimeUtil.RealtimeSinceStartup + LongestFlight;
    }

    private static void Land(int count)
    {
        var behind = All(Player.GetPlayerLevel(), Player.GetPlayerExp()) - All(Shown(PlayerProperty.Level), Shown(PlayerProperty.EXP));
        if (behind > 0)
            Events.PlayerInfoEvent.SetPlayerFakeValue.SafeInvoke(PlayerProperty.EXP, Math.Min(count, behind));
    }

    /// <summary>All experience that it has taken to come so far.</summary>
    private static int All(int level, int experience)
    {
        for (var passed = 1; passed < level; passed++)
            experience += ConfLevel.Get(passed)?.LevelExp ?? 0;
        return experience;
    }

    private static int Shown(PlayerProperty property) => (int)Events.PlayerInfoEvent.GetPlayerFakeValue.SafeInvoke(property)!;
}
