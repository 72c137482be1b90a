namespace BrixGame;

/// <summary>A friend of the player outside of the game.</summary>
public sealed class PlatformFriends
{
    public string? UserId { get; set; }

    public string? UserName { get; set; }

    /// <summary>The friend's account with the publisher; empty when he has none.</summary>
    public string Uid { get; set; } = "";

    public string Gender { get; set; } = "";

    public string? PictureSmallURL { get; set; }

    public bool IsGameFriend { get; set; }

    /// <summary>Seconds since the start of the game when he was last invited.</summary>
    public float InviteTime { get; set; }
}
