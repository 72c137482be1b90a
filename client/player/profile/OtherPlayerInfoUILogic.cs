/*
 * Shows another player's achievement page and handles the buttons on it. OnShow subscribes to the
 * list event, works out whose page is wanted and sends the request; the answer comes back through
 * OnActAchievementFinishList, which fills the hidden page and shows it. Button presses reach
 * OnActPlayerInfoFunction, set as a callback in OnInit. The id in askedFor ties request and answer
 * together, and OnHide ends the subscription that OnShow began.
 */
using BrixGame.Events;
using msg;

namespace BrixGame;

/// <summary>Asks for another player's page and shows it.</summary>
/// <remarks>It is opened with the player's id, or with an array of the id and the name of the <see cref="EVisitType"/> for a visit from here.</remarks>
[UILogicHandler("UI-XinXi")]
public sealed class OtherPlayerInfoUILogic : UILogicBase
{
    /// <summary>
    /// Says that OnShow was given neither an id nor a pair; no request is sent then.
    /// </summary>
    private const long Nobody = long.MinValue;
    private const int RequestIsSent = 10113;

    private GameLabel? lbName;
    private OtherPlayerAchievementUI? achievementUI;
    private EVisitType fromUI;
    private long askedFor = Nobody;

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Button");
        SetCloseBtnID("xinxi:Image:Top:HelpBtn");
        lbName = Make<GameLabel>("xinxi:Image:Top:Title");
        achievementUI = Make<OtherPlayerAchievementUI>("xinxi:Image:Message");
        achievementUI?.OnActPlayerInfoFunction = OnActPlayerInfoFunction;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Subscribed before the request goes out, so that its answer finds a listener. In the pair
        // below, the id must be a boxed long and the name one that EVisitType knows: an int or an
        // unknown name throws.
        SettingMod.Instance.OnActAchievementFinishList += OnActAchievementFinishList;
        (askedFor, fromUI) = param switch
        {
            long id => (id, EVisitType.VisitFriend),
            object[] { Length: 2 } pair => ((long)pair[0], Enum.Parse<EVisitType>((string)pair[1])),
            _ => (Nobody, EVisitType.VisitFriend),
        };
        if (askedFor == Nobody)
            return;

        // Until the page has come, the buttons would still act on the last one.
        achievementUI?.Visible = false;
        lbName?.Text = "";
        SettingMod.Instance.SendCheckAchievementFinishList(askedFor);
    }

    public override void OnHide()
    {
        base.OnHide();
        SettingMod.Instance.OnActAchievementFinishList -= OnActAchievementFinishList;
    }

    private void OnActAchievementFinishList(SCAchievementFinishList page)
    {
        // The event is shared with the player's own screen, so other pages pass here too: with 42
        // asked for, a page for 7 is left alone.
        if (page.Humanid != askedFor)
            return;

        achievementUI?.Visible = true;
        achievementUI?.Msg = page;
        lbName?.Text = LocaleMod.GetString("Gorse", page.Name);
    }

    private void OnActPlayerInfoFunction(DFriendInfo person, INFO_FUNCTION_TYPE type)
    {
        switch (type)
        {
            case INFO_FUNCTION_TYPE.AddFriend:
                Functions.Net.Send.SafeInvoke(new CSFriendRequest { BeReqId = person.HumanId });
                UITips.ShowTextTipsinCenter.SafeInvoke(ConfStr.Get(RequestIsSent)?.strContent ?? "");
                break;
            case INFO_FUNCTION_TYPE.PrivateChat:
                Chat.PrivateChat.SafeInvoke(person.HumanId);
                Functions.UI.ShowUI("UI-Mail", person, withbg: true);
                CloseFrame();
                break;
            case INFO_FUNCTION_TYPE.Invite:
                UITips.ShowTextTipsinCenter.SafeInvoke("等待联盟邀请功能完毕后添加此逻辑");
                break;
            case INFO_FUNCTION_TYPE.ToHome:
                CloseFrame();
                Game.VisitNeighborHome.SafeInvoke(person.HumanId, (int)fromUI);
                break;
        }
    }
}
