using BrixGame.Events;
using msg;
using Utils;

namespace BrixGame;

/// <summary>The player's friends, whom the scripts keep.</summary>
[ForScripts]
public sealed class FriendData : Singleton<FriendData>
{
    /// <summary>None while no script answers.</summary>
    public List<DFriendInfo>? friendInfos => FriendMain.GetFriends.SafeInvoke();
}
