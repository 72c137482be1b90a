/*
 * Lists friends, platform friends and the people the server recommends, each on a NeighbourCard.
 * OnShow asks for new recommendations and fills the list at once with what is known; Fill runs
 * again when later answers come. The server handler lasts from OnInit to Dispose, the platform
 * event only from OnShow to OnHide.
 */
using msg;

namespace BrixGame;

/// <summary>The people of the village. A tap on one of them leads to his farm.</summary>
[UILogicHandler(Template)]
public sealed class NeighboursUI : UILogicBase
{
    public const string Template = "UI-Neighbours";

    private GameUIContainer? people;
    private List<DFriendInfo> strangers = [];

    public override void OnInit()
    {
        base.OnInit();
        AutoDestroy = false;
        people = Make<GameUIContainer>("Sheet:People:Viewport:Content");
        SetCloseBtnID("Sheet:Close");
        Make<GameButton>("Sheet:Invite")?.AddClickCallBack(static _ => Functions.UI.ShowUI("UI-InviteFacebook"));
        Server.On<SCFriendRecommandList>(this, answer =>
        {
            strangers = answer.RecomlistList ?? [];
            Fill();
        });
    }

    public override void Dispose()
    {
        Server.Off(this);
        base.Dispose();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        Server.Send(new CSFriendRecommend());
        PlatformFriendsMod.Instance.OnActServerBackPlatfromGameFriendInfos += Fill;
        if (PlayerInfo.Instance.ISFBBinding)
            PlatformFriendsMod.Instance.SynchronizationPlatformFriendsToServer();
        Fill();
    }

    public override void OnHide()
    {
        base.OnHide();
        PlatformFriendsMod.Instance.OnActServerBackPlatfromGameFriendInfos -= Fill;
    }

    private void Fill()
    {
        var known = PlatformFriendsMod.Instance.GameFriends.Select(static friend => friend.DInfo).OfType<DFriendInfo>();
        // DistinctBy keeps the first entry for an id, so the order decides whose data wins:
        // Friends, then the platform, then strangers. Three friends, two platform friends and four
        // strangers, one of them also a friend, give eight cards.
        var all = Friends.All.Concat(known).Concat(strangers).DistinctBy(static person => person.HumanId).ToList();
        people?.EnsureSize<NeighbourCard>(all.Count);
        for (var i = 0; i < all.Count; i++)
            people?.GetChild<NeighbourCard>(i)?.Show(all[i]);
    }
}
