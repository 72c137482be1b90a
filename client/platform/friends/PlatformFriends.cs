using msg;
using Stage;

namespace BrixGame;

/// <summary>A friend of the player outside of the game.</summary>
[ForScripts]
public sealed class PlatformFriends
{
    /// <summary>Nobody is invited again within so many seconds.</summary>
    private const float InvitationPause = 600;

    public string? UserId { get; set; }

    public string? UserName { get; set; }

    /// <summary>The friend's account with the publisher; empty when he has none.</summary>
    public string Uid { get; set; } = "";

    public bool IsGameFriend { get; set; }

    public string Gender { get; set; } = "";

    public string? PictureSmallURL { get; set; }

    /// <summary>Seconds since the start of the game when he was last invited.</summary>
    public float InviteTime { get; set; } = -InvitationPause;

    /// <summary>The player behind him; none until the server has told.</summary>
    public DFriendInfo? DInfo { get; set; }

    public bool IsCanInvite => Time.RealNow - InviteTime >= InvitationPause;

    public void destroy() => DInfo = null;
}
