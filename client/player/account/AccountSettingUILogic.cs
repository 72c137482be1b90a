/*
 * Shows the player's portrait, experience, level, coins, diamonds and account bindings, and opens
 * the platform's account centre from a button. OnInit finds the widgets by their paths, and OnShow
 * fills them from PlayerInfo and PlayerInfoEvent. Two events keep the portrait current until
 * OnHide drops them. The numbers and the binding state are read only in OnShow, so a change made
 * meanwhile appears at the next showing.
 */
using BrixGame.Events;
using Stage;

namespace BrixGame;

/// <summary>Whose account this is and what it is bound to, with the way to the publisher's account centre.</summary>
[UILogicHandler(Template)]
public sealed class AccountSettingUILogic : UILogicBase
{
    public const string Template = "UI-AccountSetting";

    /// <summary>
    /// Color takes parts from 0 to 1, hence the division: 176 / 255f is about 0.69, the strongest
    /// part of the green.
    /// </summary>
    private static readonly Color bound = new(44 / 255f, 176 / 255f, 54 / 255f), unbound = new(1, 0, 0);

    private FramedPortrait? portrait;
    private GameImage? imgExpBar;
    private GameLabel? lbExp, lbLevel, lbGold, lbDiamond, lbFacebookDes, lbGoogleDes;
    private GameButton? btnAccManage;
    private GameLabel? lbBtnBindDes, lbFBbindRwardDes, lbAccState, lbFbBindDes;

    private static PlayerInfo pInfo => PlayerInfo.Instance;

    public override void OnInit()
    {
        base.OnInit();
        SetShadeID("Button");
        SetCloseBtnID("BG:Top:CloseBtn");
        var imgHeadIcon = Make<GameImage>("BG:Photograph:Center:HeadPortrait:HeadImag");
        var imgGenderMan = Make<GameImage>("BG:Photograph:Center:HeadPortrait:kuangM");
        var imgGenderWoman = Make<GameImage>("BG:Photograph:Center:HeadPortrait:kuangW");
        portrait = new FramedPortrait(imgHeadIcon, imgGenderMan, imgGenderWoman);
        imgExpBar = Make<GameImage>("BG:Photograph:Center:Message:Background:Image");
        lbExp = Make<GameLabel>("BG:Photograph:Center:Message:Background:Expvalue");
        lbLevel = Make<GameLabel>("BG:Photograph:Center:Message:Background:Image:LvValue");
        lbGold = Make<GameLabel>("BG:Photograph:Center:Message:gold:value");
        lbDiamond = Make<GameLabel>("BG:Photograph:Center:Message:jewel:value");
        lbFacebookDes = Make<GameLabel>("BG:Photograph:BindingState:Facebook:value");
        lbGoogleDes = Make<GameLabel>("BG:Photograph:BindingState:Google:value");
        lbFBbindRwardDes = Make<GameLabel>("BG:Photograph:Binding:rward");
        lbAccState = Make<GameLabel>("BG:Photograph:Binding:Text:Value");
        lbFbBindDes = Make<GameLabel>("BG:Photograph:Binding:FBText");
        btnAccManage = Make<GameButton>("BG:Photograph:Binding:BindingBut");
        lbBtnBindDes = Make<GameLabel>("BG:Photograph:Binding:BindingBut:Text");
        btnAccManage?.AddClickCallBack(static _ => PlatformSDK.Instance.OpenPlatCenter());
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        PlayerInfoEvent.PlayerHeadChange += PlayerHeadChange;
        PlayerInfoEvent.PlayerGenderChange += PlayerGenderChange;
        // The events report only later changes, so the first portrait is drawn by calling the
        // handler directly, with -1 when no photo is configured.
        PlayerHeadChange(pInfo.ConfProfilePhoto?.sn ?? -1);

        // Read once as a pair, so that the bar and its text show the same values.
        var (exp, needed) = (PlayerInfoEvent.GetPlayerExp.SafeInvoke(), PlayerInfoEvent.GetPlayerExpMax.SafeInvoke());
        imgExpBar?.FillAmmount = exp.ShareOf(needed);
        lbExp?.Text = exp.OutOf(needed);
        lbLevel?.Text = pInfo.GetPlayerLevel().Written();
        lbGold?.Text = pInfo.GetPlayerCoin().Written();
        lbDiamond?.Text = pInfo.GetPlayerDiamond().Written();
        updateBindState(pInfo.ISFBBinding, pInfo.IsGoogleBingding);
    }

    /// <summary>
    /// Undoes the subscriptions of OnShow; otherwise the handlers would still run for a hidden
    /// screen.
    /// </summary>
    public override void OnHide()
    {
        base.OnHide();
        PlayerInfoEvent.PlayerHeadChange -= PlayerHeadChange;
        PlayerInfoEvent.PlayerGenderChange -= PlayerGenderChange;
    }

    private static void Tell(GameLabel? label, bool isBound, string text)
    {
        label?.Text = text;
        label?.color = isBound ? bound : unbound;
    }

    /// <summary>
    /// When bound, the name comes before the localized word: "Ann" with the text "Bound" gives
    /// "Ann(Bound)". Otherwise the name is not used.
    /// </summary>
    private static string Binding(bool isBound, string user) =>
        isBound ? $"{user}({LocaleMod.GetString("FBBingding")})" : LocaleMod.GetString("FBAccountUnBingding");

    private void PlayerHeadChange(int sn)
    {
        SDKUtils.SDKDebug("[账号设置界面]_头像更新 sn = " + sn, "");
        portrait?.ShowOwn(sn);
    }

    /// <summary>
    /// The argument is ignored: PlayerInfo must already hold the new gender when the event is
    /// raised.
    /// </summary>
    private void PlayerGenderChange(int gender) => portrait?.setGender(pInfo.IsMan);

    /// <summary>
    /// Facebook alone decides the reward line, the button's text and the account state. With only
    /// Google bound, the state still reads FBAccountUnSafe in red, while Google's own line turns
    /// green.
    /// </summary>
    private void updateBindState(bool fbBound, bool googleBound)
    {
        lbFbBindDes?.Visible = !fbBound;
        lbFBbindRwardDes?.Visible = !fbBound;
        lbBtnBindDes?.Text = LocaleMod.GetString(fbBound ? "FBAccountSwitchBinding" : "FBAccountBinding");
        Tell(lbAccState, fbBound, LocaleMod.GetString(fbBound ? "FBAccountSafe" : "FBAccountUnSafe"));
        Tell(lbFacebookDes, fbBound, Binding(fbBound, pInfo.FaceBookUserName));
        Tell(lbGoogleDes, googleBound, Binding(googleBound, pInfo.GoogleUserName));
    }
}
