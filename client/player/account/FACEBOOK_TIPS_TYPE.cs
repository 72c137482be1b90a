namespace BrixGame;

/// <summary>What the player is asked to do about the account.</summary>
public enum FACEBOOK_TIPS_TYPE
{
    /// <summary>Bind it.</summary>
    BindUI = 0,

    /// <summary>Log in with what it is bound to.</summary>
    ChangeUI = 1,
}
