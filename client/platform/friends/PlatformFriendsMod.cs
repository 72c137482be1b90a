using BrixGame.Events;
using msg;
using Utils;

namespace BrixGame;

/// <summary>The player's friends outside of the game: those who play it, and those who could be invited.</summary>
[ForScripts]
public sealed class PlatformFriendsMod : BrixModule
{
    /// <summary>The friends who could be invited have come from the publisher.</summary>
    public SafeAction OnActPlatformNoGameFriends;

    /// <summary>The friends who play have come from the publisher.</summary>
    public SafeAction OnActPlatformGameFriends;

    /// <summary>The server has told which players they are.</summary>
    public SafeAction OnActServerBackPlatfromGameFriendInfos;

    private readonly Dictionary<string, PlatformFriends> dictPlatformFriends = [];
    private readonly List<PlatformFriends> listPlatformGameFriend = [], listPlatformNotGameFriend = [];

    public static PlatformFriendsMod Instance { get; } = new();

    public List<PlatformFriends> GameFriends => listPlatformGameFriend;

    public List<PlatformFriends> CanInviteFriends => listPlatformNotGameFriend;

    public override void Start()
    {
        base.Start();
        OnActPlatformGameFriends += _OnActPlatformGameFriends;
        Game.ClearGameData += ClearGameData;
        MsgHandler.Reg(MsgDef.SCFacebookFriendInfo, OnSCFacebookFriendInfo);
    }

    public override void Dispose()
    {
        base.Dispose();
        OnActPlatformGameFriends -= _OnActPlatformGameFriends;
        ClearFriend();
        Game.ClearGameData -= ClearGameData;
        MsgHandler.UnReg(MsgDef.SCFacebookFriendInfo, OnSCFacebookFriendInfo);
    }

    /// <summary>Adds a friend. One who is known keeps his first record.</summary>
    public void AddFriend(PlatformFriends? friend)
    {
        if (friend?.UserId is { } id && dictPlatformFriends.TryAdd(id, friend))
            ListOf(friend).Add(friend);
    }

    public void RemoveFriend(string? userId)
    {
        if (userId is null || !dictPlatformFriends.Remove(userId, out var friend))
            return;

        ListOf(friend).Remove(friend);
        friend.destroy();
    }

    public void RemoveFriend(PlatformFriends? friend) => RemoveFriend(friend?.UserId);

    public PlatformFriends? GetPlatformFriend(string userId) => dictPlatformFriends.GetValueOrDefault(userId);

    public void ClearFriend()
    {
        foreach (var friend in dictPlatformFriends.Values)
            friend.destroy();
        dictPlatformFriends.Clear();
        listPlatformGameFriend.Clear();
        listPlatformNotGameFriend.Clear();
    }

    public void ClearGameData() => ClearFriend();

    /// <summary>Asks the server which players the friends are; first the publisher who they are, if that is unknown.</summary>
    public void SynchronizationPlatformFriendsToServer()
    {
        if (listPlatformGameFriend.Count > 0)
            _OnActPlatformGameFriends();
        else if (!PlayerInfo.Instance.IsAlertChangeFBAccountLogin)
            PlatformSDK.Instance.FB_GetFriendList();
        else
            FacebookBindingTipsUILogic.Open(FACEBOOK_TIPS_TYPE.ChangeUI);
    }

    /// <summary>Gives the friends their players. Those whom the server does not know are forgotten.</summary>
    public void OnSCFacebookFriendInfo(object message)
    {
        if (message is not SCFacebookFriendInfo answer)
            return;

        foreach (var friend in listPlatformGameFriend.ToArray())
        {
            if (answer.InfosList?.Find(known => known.FbId == friend.UserId) is { } player)
                friend.DInfo = player.Info;
            else
                RemoveFriend(friend);
        }

        OnActServerBackPlatfromGameFriendInfos.SafeInvoke();
    }

    private List<PlatformFriends> ListOf(PlatformFriends friend) => friend.IsGameFriend ? listPlatformGameFriend : listPlatformNotGameFriend;

    private void _OnActPlatformGameFriends() => Functions.Net.Send.SafeInvoke(new CSFacebookFriendInfo
    {
        FbId = PlayerInfo.Instance.FacebookId ?? "",
        FriendFbIdsList = [.. listPlatformGameFriend.Select(static friend => friend.UserId!)],
    });
}
