namespace BrixGame;

/// <summary>What can be done from another player's profile.</summary>
public enum INFO_FUNCTION_TYPE
{
    AddFriend = 0,
    PrivateChat = 1,
    Invite = 2,
    ToHome = 3,
}
