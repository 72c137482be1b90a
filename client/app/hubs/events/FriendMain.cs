using msg;
using Utils;

namespace BrixGame.Events;

/// <summary>The friend list.</summary>
public static class FriendMain
{
    public static SafeFunc<List<DFriendInfo>?> GetFriends;
}
