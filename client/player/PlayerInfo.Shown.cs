/*
 * Holds the logic of the shown values, which trail the server's record until rewards land.
 * SetFakeData adds an amount to the shown copy, RollOver turns surplus experience into levels, and
 * ShowLevel announces the result. GetFakeData reads the same copy.
 */
using BrixGame.Events;

namespace BrixGame;

public sealed partial class PlayerInfo
{
    /// <summary>A value as the screen shows it.</summary>
    public object GetFakeData(PlayerProperty property) => property switch
    {
        PlayerProperty.EXP => mFakeDHumanInfo.Exp,
        PlayerProperty.MAXEXP => GetFakePlayerExpMax(),
        PlayerProperty.Level => mFakeDHumanInfo.Level,
        PlayerProperty.COIN => mFakeDHumanInfo.Coin,
        PlayerProperty.DIAMOND => mFakeDHumanInfo.Diamond,
        _ => 0,
    };

    /// <summary>Adds what has landed on the screen. Enough experience shows the next level, once for all levels gained.</summary>
    public void SetFakeData(PlayerProperty property, object? value)
    {
        switch (property)
        {
            case PlayerProperty.EXP:
                var before = mFakeDHumanInfo.Level;
                // The value must be a boxed int; null or another type throws. At level 3 with 90
                // of 100, a gain of 30 makes 120, which RollOver turns into level 4 with 20.
                mFakeDHumanInfo.Exp += (int)value!;
                RollOver();
                if (mFakeDHumanInfo.Level > before)
                    ShowLevel(before, mFakeDHumanInfo.Level);
                break;
            case PlayerProperty.Level:
                // Unlike a rise through experience, this raises no event and opens no window.
                mFakeDHumanInfo.Level += (int)value!;
                break;
            case PlayerProperty.COIN:
                mFakeDHumanInfo.Coin += (int)value!;
                break;
            case PlayerProperty.DIAMOND:
                mFakeDHumanInfo.Diamond += (int)value!;
                break;
        }
    }

    public int GetFakePlayerExpMax() => ExpOf(mFakeDHumanInfo.Level);

    private void ShowLevel(int before, int level)
    {
        mFakeDHumanInfo.Level = level;
        PlayerInfoEvent.PlayerLevelChange.SafeInvoke(before, level);
        Functions.UI.ShowUI("UI-LevelUp", level);
    }

    private void RollOver()
    {
        while (mFakeDHumanInfo.Exp >= GetFakePlayerExpMax())
        {
            // The subtraction must come before the level rises, because the maximum is looked up
            // by the shown level. The loop stops at a level without an end, whose maximum is
            // int.MaxValue.
            mFakeDHumanInfo.Exp -= GetFakePlayerExpMax();
            mFakeDHumanInfo.Level++;
        }
    }
}
