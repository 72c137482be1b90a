using msg;

namespace BrixGame;

/// <summary>
/// Keeps the shown experience, coins and diamonds behind the real ones for as long as gains are on their way to the screen's counters. One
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
        Events.MainUILogic.AddCoinBYUItween += static count => Move(PlayerProperty.COIN, count, Player.GetPlayerCoin());
        Events.MainUILogic.AddDiamondBYUItween += static count => Move(PlayerProperty.DIAMOND, count, Player.GetPlayerDiamond());
        Events.PlayerInfoEvent.PlayerCoinChange += static (before, now) => Move(PlayerProperty.COIN, now - before, now);
        Events.PlayerInfoEvent.PlayerDiamondChange += static (before, now) => Move(PlayerProperty.DIAMOND, now - before, now);
        Server.On<SCHumanInfoChange>(Expect);
    }

    public override void Update()
    {
        if (TimeUtil.RealtimeSinceStartup < settleAt)
            return;

        settleAt = float.MaxValue;
        Events.MainUILogic.AddExpBYUItween.SafeInvoke(int.MaxValue);
        Events.MainUILogic.AddCoinBYUItween.SafeInvoke(int.MaxValue);
        Events.MainUILogic.AddDiamondBYUItween.SafeInvoke(int.MaxValue);
    }

    /// <summary>Lets a gain fly from a widget of a screen to where the player keeps such things.</summary>
    public static void Fly(GameUIComponent? from, int item, int count, float delay)
    {
        if (from is not null && ConfItem.Get(item) is { } row)
            ScreenFlights.Fly(ScreenFlights.PlaceOf(from.LogicHandler!, from.Position), new ItemFlyConfig(row, count), delay);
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

    /// <summary>Moves a shown amount, but never beyond what the player really has.</summary>
    private static void Move(PlayerProperty purse, int count, int real)
    {
        var shown = Shown(purse);
        Events.PlayerInfoEvent.SetPlayerFakeValue.SafeInvoke(purse, (int)Math.Clamp((long)shown + count, 0, real) - shown);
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
