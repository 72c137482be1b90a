/*
 * One static query returns the friend list, which may be null, so check before iterating.
 */
using msg;
using Utils;

namespace BrixGame.Events;

/// <summary>The friend list.</summary>
[ForScripts]
public static class FriendMain
{
    public static SafeFunc<List<DFriendInfo>?> GetFriends;
}
