/*
 * Fills a sign over a raided plot with the raider's name, level, head and flag, and shows either
 * the success or the failure parts. OnInit finds the widgets and hooks up the button once; SetInfo
 * may then run again for another raid, replacing the texts and the tap action. It must come after
 * OnInit, since widgets not yet found are silently skipped.
 */
using System.Globalization;
using msg;
using Stage;

namespace BrixGame;

/// <summary>Stands over a plot that another player has raided: who it was, and what is gone. A tap takes note of it.</summary>
public class CropStealTips : GameUIComponent
{
    private GameUIComponent? BG_Fail, BG_Success, StealSuccessRoot, StealFailRoot;
    private GameImage? HeadImage, HeadFrame, Flag, StealIconImage;
    private GameLabel? Level, Name;
    private Action? ClickButtonAct;

    public void SetInfo(DBuildStealInfo info, Action? onClick)
    {
        // The button's one handler reads this field at each tap, so a later call swaps the action
        // without adding a second handler.
        ClickButtonAct = onClick;
        // The name is the player's own text; escaped, it cannot act as markup in the label.
        Name?.Text = AdvancedText.Escape(info.HumanName ?? "");
        Level?.Text = info.Level.ToString(CultureInfo.InvariantCulture);
        Show(BG_Success, info.Result);
        Show(StealSuccessRoot, info.Result);
        Show(BG_Fail, !info.Result);
        Show(StealFailRoot, !info.Result);
        // Shows just the first stolen item. With an empty list or an unknown id the icon keeps its
        // former sprite.
        if (info.Result && info.ItemList is [var taken, ..] && ConfItem.Get(taken.Id) is { } item)
            StealIconImage?.Sprite = item.Icon;

        HeadMod.Instance.GetPlayerHead(info.ModSn, info.HumanID.ToString(CultureInfo.InvariantCulture), info.FacebookUrl, HeadImage);
        FriendUI.SetBgImgAccordingToGender2(HeadFrame, info.Gender);
        if (ConfState.Get(info.Nation) is { } nation)
            Flag?.Sprite = nation.Icon;
    }

    protected override void OnInit()
    {
        base.OnInit();
        BG_Fail = Make<GameUIComponent>("BackGround:BG_fail");
        BG_Success = Make<GameUIComponent>("BackGround:BG_success");
        HeadImage = Make<GameImage>("BackGround:Image:HeadImage");
        HeadFrame = Make<GameImage>("BackGround:Image:HeadImage:Image");
        Flag = Make<GameImage>("BackGround:Image:Flag");
        StealSuccessRoot = Make<GameUIComponent>("BackGround:Image:Mark");
        StealIconImage = Make<GameImage>("BackGround:Image:Mark:icon");
        StealFailRoot = Make<GameUIComponent>("BackGround:Image:fail");
        Level = Make<GameLabel>("BackGround:Image:LV:LV");
        Name = Make<GameLabel>("BackGround:Title");
        Make<GameButton>("BackGround")?.AddClickCallBack(OnClickButton);
    }

    private static void Show(GameUIComponent? part, bool visible)
    {
        // Sets Visible only when it differs from the cached value.
        if (part is not null && part.CachedVisible != visible)
            part.Visible = visible;
    }

    private void OnClickButton(SceneObject go) => ClickButtonAct?.Invoke();
}
