/*
 * Fills a scroll list with the invitable friends held by PlatformFriendsMod, asking the platform
 * for them first when none are held, and sends the ticked ones a single invitation. A tap runs
 * from PlatformInviteItem through OnActCickInvite into listSelectingId, and those ids, not the
 * cells, decide who is ticked when a row is filled again. OnShow may subscribe to the module's
 * event; its handler and OnHide both unsubscribe. The answer to an invitation comes later through
 * FBShare.InviteResult and closes the screen, whether good or bad.
 */
using BrixGame.SDKFunctions;
using msg;
using Stage;

namespace BrixGame;

/// <summary>The friends who do not play yet. Those who are ticked get one invitation together.</summary>
[UILogicHandler("UI-InviteFacebook")]
public sealed class PatformFriendInviteUILogic : UILogicBase
{
    private readonly List<string> listSelectingId = [];
    private GameScrollView? gameScrollView;
    private List<PlatformFriends> listInfos = [];
    private GameUIComponent? uiNullListMsg;
    private GameButton? btnInvite;

    /// <summary>The cell that was tapped last.</summary>
    public PlatformInviteItem? CurClickInviteItem { get; private set; }

    private static PlatformFriendsMod Friends => PlatformFriendsMod.Instance;

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("CloseBtn");
        SetCloseBtnID("FacebookUI:bg:Button");
        uiNullListMsg = Make<GameUIComponent>("FacebookUI:nulllist");
        uiNullListMsg?.Visible = false;
        gameScrollView = Make<GameScrollView>("FacebookUI:Facebook:Mask");
        gameScrollView?.SetCyclorectView(RefreshDItem);
        gameScrollView?.SetCreateCompoent(CreateAchievementItemUI);
        btnInvite = Make<GameButton>("BatchInvite");
        btnInvite?.AddClickCallBack(OnClickSendInvite);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        CurClickInviteItem = null;
        btnInvite?.SetGray(true);
        if (Friends.CanInviteFriends.Count > 0)
        {
            UpdateItemInfo(Friends.CanInviteFriends);
        }
        else if (!PlayerInfo.Instance.IsAlertChangeFBAccountLogin)
        {
            // Subscribed before the request goes out, so that the answer finds its handler.
            Friends.OnActPlatformNoGameFriends += OnActPlatformNoGameFriends;
            PlatformSDK.Instance.FB_GetFriendList_invitable();
        }
        else
        {
            FacebookBindingTipsUILogic.Open(FACEBOOK_TIPS_TYPE.ChangeUI);
        }
    }

    public override void OnHide()
    {
        base.OnHide();
        listSelectingId.Clear();
        Friends.OnActPlatformNoGameFriends -= OnActPlatformNoGameFriends;
    }

    private void OnActPlatformNoGameFriends()
    {
        // One answer is enough. Without this, the handler would run again for later answers while
        // the screen is open.
        Friends.OnActPlatformNoGameFriends -= OnActPlatformNoGameFriends;
        UpdateItemInfo(Friends.CanInviteFriends);
    }

    private void UpdateItemInfo(List<PlatformFriends> friends)
    {
        // This is the module's own list, not a copy: friends added or removed there change what a
        // row number means here.
        listInfos = friends;
        uiNullListMsg?.Visible = friends.Count == 0;
        if (friends.Count > 0)
            gameScrollView?.LEnsureSize(friends.Count);
    }

    private GameUIComponent CreateAchievementItemUI(SceneObject cell)
    {
        var item = gameScrollView!.Make<PlatformInviteItem>(cell)!;
        ComParameter.Get(cell).parameter = item;
        return item;
    }

    /// <param name="row">Counted from 1.</param>
    private void RefreshDItem(GameUIComponent cell, int row)
    {
        // Row 1 shows listInfos[0]. With 5 friends, row 0 or row 6 leaves the cell as it was.
        if (cell is not PlatformInviteItem item || row < 1 || row > listInfos.Count)
            return;

        var friend = listInfos[row - 1];
        item.UpdateInfo(friend);
        // Setting Select only changes the picture and does not call OnActCickInvite, so filling a
        // row leaves the ids alone.
        item.Select = listSelectingId.Contains(friend.UserId!);
        // Assigned rather than added, so a cell that is filled twice still reports a tap once.
        item.OnActCickInvite = OnActCickInvite;
    }

    private void OnActCickInvite(PlatformInviteItem cell)
    {
        CurClickInviteItem = cell;
        if (cell.Friend?.UserId is not { } id)
            return;

        // The cell has flipped Select before it calls, so Select is the new state. Removing first
        // keeps an id from standing in the list twice.
        listSelectingId.Remove(id);
        if (cell.Select)
            listSelectingId.Add(id);
        btnInvite?.SetGray(listSelectingId.Count == 0);
    }

    private void OnClickSendInvite(SceneObject clicked)
    {
        if (listSelectingId.Count == 0)
            return;

        // The screen may be closed, and its ticks gone, before the answer comes.
        string[] sent = [.. listSelectingId];
        FBShare.InviteResult.Dispose();
        FBShare.InviteResult += (result, _, invited) => CallBackFBInvite(result, invited, sent);
        PlatformSDK.Instance.FB_Friend_Invitation(LocaleMod.GetString("FBInvitationTitle"), LocaleMod.GetString("FBInvitationMsg"), string.Join(',', sent));
    }

    private void CallBackFBInvite(bool result, string invited, string[] sent)
    {
        if (result)
        {
            // Stamps those who were sent, not those still ticked. Invited at second 1000, a friend
            // has IsCanInvite false until second 1600. One who has left the module meanwhile is
            // skipped.
            foreach (var id in sent)
                Friends.GetPlatformFriend(id)?.InviteTime = (float)Time.RealNow;
            Functions.Net.Send.SafeInvoke(new CSFacebookInvite { FbId = PlayerInfo.Instance.FacebookId ?? "", InviteFbId = invited });
        }

        CloseFrame();
    }
}
