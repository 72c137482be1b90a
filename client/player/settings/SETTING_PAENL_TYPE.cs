namespace BrixGame;

/// <summary>The tabs of the player's own screen.</summary>
public enum SETTING_PAENL_TYPE
{
    Null = 0,
    Achievement = 1,
    Setting = 2,
}
