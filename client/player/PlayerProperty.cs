namespace BrixGame;

/// <summary>The player's values that the screens show from a display copy, while an animation is still adding to them.</summary>
public enum PlayerProperty
{
    None = 0,
    EXP = 1,
    MAXEXP = 2,
    Level = 3,
    COIN = 4,
    DIAMOND = 5,
}
