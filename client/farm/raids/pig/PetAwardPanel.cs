/*
 * Shows a prize in two timed steps after each opening: the coins after 0.2 seconds, and after 1.2
 * the title with the number, from when on the button may close the panel. OnShow and OnHide both
 * go through Clear, which drops the steps still to come and hides what earlier ones showed.
 * OnActClose tells that the player has left.
 */
using System.Globalization;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>The prize of a raid: the ship spouts coins, and their number drops in from above.</summary>
public class PetAwardPanel : GameCanvasUIComponent
{
    private const float CoinsDelay = 0.2f, TitleDelay = 1.2f;
    private const float TitleAbove = 430, TitlePlace = 16, DropTime = 1;

    /// <summary>How far above the panel the coins are drawn.</summary>
    private const int CoinsOrder = 50;

    private readonly Timeouts timers = new(canPause: false);
    private GameButton? btnBack;
    private GameUIComponent? root3D, uiTitle;
    private AdvancedText? adTextAward;
    private GameUIEffect? effect;
    private TweenPositionY? tweenPosY;
    private GameImage? imgGoldIcon;
    private bool isCanExit;

    /// <summary>The player has seen enough.</summary>
    public SafeAction OnActClose;

    /// <summary>Where the ship flies to.</summary>
    public Transform? Roo3D => root3D?.sceneObject?.Transform;

    public void setCoinCount(int coins)
    {
        adTextAward?.text = UiKitUtils.GetNumImage("fc", coins);
        // The icon moves further left as the number grows: 75 puts it at -40, 250 at -60, and 1200
        // or more at -85.
        imgGoldIcon?.X = coins.ToString(CultureInfo.InvariantCulture).Length switch
        {
            <= 2 => -40,
            3 => -60,
            _ => -85,
        };
    }

    public void SetPlayTitleTweenAni(bool play)
    {
        if (tweenPosY is null)
            return;

        (tweenPosY.from, tweenPosY.to) = (TitleAbove, TitlePlace);
        (tweenPosY.duration, tweenPosY.easeType, tweenPosY.Enabled) = (DropTime, EaseType.easeInOutBack, false);
        tweenPosY.ResetData();
        tweenPosY.ResetToBeginning();
        // Without play the title only waits at its start, 430, for a later drop to 16.
        if (play)
            tweenPosY.PlayForward();
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        // Clear cancels the timers, so it has to come before the two steps are set.
        Clear();
        timers.After(CoinsDelay, ShowCoins);
        timers.After(TitleDelay, ShowTitle);
    }

    public override void OnHide()
    {
        base.OnHide();
        Clear();
    }

    public override void Dispose()
    {
        timers.Cancel();
        base.Dispose();
        effect = null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        btnBack = Make<GameButton>("Button");
        btnBack?.AddClickCallBack(Leave);
        root3D = Make<GameUIComponent>("3DRoot");
        uiTitle = Make<GameUIComponent>("Titlebg");
        adTextAward = Make<GameUIComponent>("Titlebg:Image:LevelUp")?.GetComponent<AdvancedText>();
        imgGoldIcon = Make<GameImage>("Titlebg:Image:LevelUp:icon");
        effect = Make<GameUIEffect>("3DRoot");
        effect?.Loadback = static loaded => loaded.EffectVisible = false;
        effect?.TemplateName = "e_0710_chuanbo_penjinbi";
        tweenPosY = uiTitle?.sceneObject!.GetOrAdd<TweenPositionY>();
        SetPlayTitleTweenAni(false);
        uiTitle?.Visible = false;
    }

    private void Clear()
    {
        timers.Cancel();
        isCanExit = false;
        uiTitle?.Visible = false;
        if (effect?.Actor is not null)
            effect.EffectVisible = false;
    }

    private void ShowCoins()
    {
        // If the effect has not loaded when its moment comes, this opening goes without coins; the
        // title still follows.
        if (effect?.Actor is null)
            return;

        effect.EffectVisible = true;
        effect.SetScale(1, CanvasSortingOrder + CoinsOrder);
        effect.ReStart();
    }

    private void ShowTitle()
    {
        uiTitle?.Visible = true;
        SetPlayTitleTweenAni(true);
        // Leaving is allowed as soon as the title begins its drop of one second, not when it has
        // landed.
        isCanExit = true;
    }

    private void Leave(SceneObject sender)
    {
        if (!isCanExit)
            return;

        Visible = false;
        OnActClose.SafeInvoke();
    }
}
