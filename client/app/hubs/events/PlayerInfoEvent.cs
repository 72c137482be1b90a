using Utils;

namespace BrixGame.Events;

/// <summary>Changes of the player's values, and the current ones.</summary>
[ForScripts]
public static class PlayerInfoEvent
{
    /// <summary>Arguments: old value, new value.</summary>
    public static SafeAction<int, int> PlayerExpChange;

    /// <summary>Arguments: old value, new value.</summary>
    public static SafeAction<int, int> PlayerLevelChange;

    /// <summary>Arguments: old value, new value.</summary>
    public static SafeAction<int, int> PlayerCoinChange;

    /// <summary>Arguments: old value, new value.</summary>
    public static SafeAction<int, int> PlayerDiamondChange;

    /// <summary>Arguments: old league id, new league id. Raised whenever a record carries a league, also an unchanged one.</summary>
    public static SafeAction<long, long> PlayerLeagueChange;

    public static SafeAction<string> PlayerNameChange;
    public static SafeAction<int> PlayerNationChange;
    public static SafeAction<int> PlayerHeadChange;
    public static SafeAction<int> PlayerGenderChange;
    public static SafeFunc<int> GetPlayerExp;
    public static SafeFunc<int> GetPlayerExpMax;
    public static SafeFunc<int> GetPlayerLevel;
    public static SafeFunc<int> GetPlayerCoin;
    public static SafeFunc<int> GetPlayerDiamond;
    public static SafeFunc<string?> GetPlayerName;
    [NativeOnly] public static SafeFunc<string?> GetNation;
    public static SafeAction<PlayerProperty, object?> SetPlayerFakeValue;
    public static SafeFunc<PlayerProperty, object?> GetPlayerFakeValue;
}
