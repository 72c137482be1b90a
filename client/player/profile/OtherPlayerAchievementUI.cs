/*
 * Adds buttons to the profile page and reports each click as a person and an action. The base
 * class fills the page in UpdateInfo, after which the override greys buttons by the friend list
 * and by whose home is open. The first click builds the person from the stored message; later
 * clicks reuse it until the panel hides.
 */
using BrixGame.Events;
using msg;
using Stage;

namespace BrixGame;

/// <summary>Another player's page, with the buttons for what can be done together.</summary>
public sealed class OtherPlayerAchievementUI : AchievementPanelUI
{
    public Action<DFriendInfo, INFO_FUNCTION_TYPE>? OnActPlayerInfoFunction;

    private GameButton? btnFriend, btnInvite, btnChat, btnHome;
    private GameImage? imgSocietyIcon;
    private GameLabel? lbSociety;
    private DFriendInfo? dInfo;

    public override void UpdateInfo(SCAchievementFinishList page)
    {
        base.UpdateInfo(page);

        // The page does not tell the league.
        lbSociety?.Text = "等待服务器传值";
        imgSocietyIcon?.Visible = false;
        btnInvite?.SetGray(true);
        // A friend list that is null makes the comparison false, so the button is not greyed.
        btnFriend?.SetGray(FriendData.Instance.friendInfos?.Exists(friend => friend.HumanId == humanid) == true);
        btnHome?.SetGray(MainUILogic.GetCurInMainHomePlayerId.SafeInvoke() == (page.HasHumanid ? humanid : PlayerInfo.Instance.HumanId));
    }

    public override void OnHide()
    {
        base.OnHide();
        // Drops the kept person, so that the next click builds one from the message held by then.
        dInfo = null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnFriend = Make<GameButton>("Base:FriendButton");
        btnInvite = Make<GameButton>("Base:RequireButton");
        btnChat = Make<GameButton>("Base:ChatButton");
        btnHome = Make<GameButton>("Base:AccessButton");
        imgSocietyIcon = Make<GameImage>("Centre:SocietyIcon");
        lbSociety = Make<GameLabel>("Centre:SocietyIcon:SocietyName");
        // Replaces the label that the base class found, so the base UpdateInfo writes the level
        // here; hence base.OnInit must run first.
        lbLevel = Make<GameLabel>("Centre:Image:lv");
        foreach (var button in (GameButton?[])[btnFriend, btnInvite, btnChat, btnHome])
            button?.AddClickCallBack(onClickBtn);
    }

    private static DFriendInfo PersonOf(SCAchievementFinishList page) => new()
    {
        HumanId = page.Humanid,
        Level = page.Level,
        NationFlag = page.Nation,
        HumanName = page.Name,
        ModSn = page.HeadSn,
        FacebookUrl = page.FacebookUrl,
        Gender = page.Gender,
    };

    private void onClickBtn(SceneObject clicked)
    {
        if (ToGameUIComponent(clicked) is not GameButton button || msgAchievementFinishList is not { } page)
            return;

        var person = dInfo ??= PersonOf(page);
        // A button that matches none of the three comparisons means a visit to the home.
        var type = button == btnFriend ? INFO_FUNCTION_TYPE.AddFriend
            : button == btnInvite ? INFO_FUNCTION_TYPE.Invite
            : button == btnChat ? INFO_FUNCTION_TYPE.PrivateChat
            : INFO_FUNCTION_TYPE.ToHome;
        // Greyed at the click itself, before the listeners below are told.
        if (type == INFO_FUNCTION_TYPE.AddFriend)
            button.SetGray(true);
        LookPlayerInfo.OnActLookPlayerInfoEvent.SafeInvoke(type);
        OnActPlayerInfoFunction?.Invoke(person, type);
    }
}
