namespace BrixGame;

/// <summary>Where a player's account comes from.</summary>
public enum LOGIN_ACCOUNT_TYPE
{
    FB = 0,
    Google = 1,
    Other = 2,
}
