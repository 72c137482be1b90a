using BrixGame.SDKFunctions;
using Stage;

namespace BrixGame;

/// <summary>Celebrates a new level, and shows what it brings. On leaving, that flies to its place.</summary>
[UILogicHandler(Template)]
public sealed class LevelUpUIlogic : UILogicBase
{
    private const string Template = "UI-LevelUp";
    private const float FlightPause = 0.2f;
    private const int EffectQueue = 7999;

    private GameButton? btnFBShare, CloseButton, BGCloseButton;
    private AdvancedText? advancedText;
    private GameUIContainer? unLockItemContainer;
    private GameUIEffect? levelUpEffect;
    private int level;

    /// <summary>Nothing follows from it: the screen stays until it is closed.</summary>
    public float ShowUITime { get; set; }

    private static PlayerInfo Player => PlayerInfo.Instance;

    public override void OnInit()
    {
        OpenPlaySound = "ui_sound_levelup.wav";
        advancedText = Make<GameLabel>("LevelBG:Image:Top:Image:LevelUp")?.GetComponent<AdvancedText>();
        unLockItemContainer = Make<GameUIContainer>("LevelBG:Image:Unlock:Mask:GridLayoutGroup");
        btnFBShare = Make<GameButton>("LevelBG:Image:FBshare");
        CloseButton = Make<GameButton>("LevelBG:Image:closeBtn");
        BGCloseButton = Make<GameButton>("Button");
        btnFBShare?.AddClickCallBack(OnClickFBShare);
        CloseButton?.AddClickCallBack(onClickClose);
        BGCloseButton?.AddClickCallBack(onClickBack);
        levelUpEffect = Make<GameUIEffect>("LevelBG:Effect");
        levelUpEffect?.TemplateName = "e_up_02";
        levelUpEffect?.SetScale(1, EffectQueue);
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        FlagLevel();
        level = (int)param!;
        // The row of a level holds what comes with its end.
        Fill(ConfLevel.Get(level - 1));
        advancedText?.text = string.Concat(level.Written().Select(static digit => ":lv" + digit));
        levelUpEffect?.Visible = true;

        var shares = FBShare.CheckIsOpenFBShareFun.SafeInvoke(FB_SHARE_TYPE.Level, level);
        btnFBShare?.Visible = shares;
        CloseButton?.Visible = !shares;
    }

    public override void OnHide()
    {
        base.OnHide();
        levelUpEffect?.Visible = false;
        if (!LoadingScreen.IsUp && Player.IsTriggerBindFBAlert(Player.GetPlayerLevel()))
            FacebookBindingTipsUILogic.Open(FACEBOOK_TIPS_TYPE.BindUI);
    }

    public override void Dispose()
    {
        levelUpEffect?.Dispose();
        base.Dispose();
    }

    public override void onClickClose(SceneObject sceneObject) => CloseUI();

    /// <summary>Remembers up to which level the player has been congratulated.</summary>
    private static void FlagLevel() => Preferences.Set(Player.HumanId.Written() + "ShowedLevelUI", Player.GetPlayerLevel());

    private void Fill(ConfLevel? row)
    {
        unLockItemContainer?.Clear();
        if (row is null || unLockItemContainer is null)
            return;

        for (var i = 0; i < row.BuildingId.Length; i++)
            unLockItemContainer.AddChild<LevelUpItem>().UpdateInfo(row.BuildingId[i], row.BuildingNum[i], LevelUpItem.ItemType.Building, row.BuildingNew[i] == 1);
        for (var i = 0; i < row.UIShowItemId.Length; i++)
            unLockItemContainer.AddChild<LevelUpItem>().UpdateInfo(row.UIShowItemId[i], row.UIShowItemNum[i], LevelUpItem.ItemType.Item, row.UIShowItemNew[i] == 1);
    }

    private void OnClickFBShare(SceneObject clicked) => FBShare.Share.SafeInvoke(FB_SHARE_TYPE.Level, clicked.Transform, this, CloseUI);

    private void CloseUI()
    {
        // A second tap may come while the screen fades, and the answer to a share when it has gone.
        if (Frame is not { RealShow: true })
            return;

        for (var i = 0; i < (unLockItemContainer?.ChildCount ?? 0); i++)
        {
            if (unLockItemContainer!.GetChild<LevelUpItem>(i) is { } item)
                ScreenFlights.Fly(ScreenFlights.PlaceOf(this, item.Position), item.Describe(), i * FlightPause);
        }

        CloseFrame();
        Frame?.OnClosed += ShowNext;
    }

    /// <summary>A level that came while the screen was open has its turn now, unless its account has been left meanwhile.</summary>
    private void ShowNext(Frame closed)
    {
        if (!LoadingScreen.IsUp && Player.GetFakeData(PlayerProperty.Level) is int reached && reached > level)
            Functions.UI.ShowUI(Template, reached);
    }
}
