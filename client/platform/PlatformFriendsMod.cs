using Utils;

namespace BrixGame;

/// <summary>The player's friends outside of the game: those who play it, and those who could be invited.</summary>
public sealed class PlatformFriendsMod : BrixModule
{
    public SafeAction OnActPlatformGameFriends;
    public SafeAction OnActPlatformNoGameFriends;

    private readonly Dictionary<string, PlatformFriends> friends = [];

    public static PlatformFriendsMod Instance { get; } = new();

    public IReadOnlyCollection<PlatformFriends> All => friends.Values;

    public void AddFriend(PlatformFriends friend) => friends[friend.UserId ?? ""] = friend;
}
