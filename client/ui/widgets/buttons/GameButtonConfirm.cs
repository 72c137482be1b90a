using System.Numerics;
using Stage;
using Utils;
using static BrixGame.EventTriggerListener;

namespace BrixGame;

/// <summary>A button for what costs something: the first tap arms it and shows a tip, the second one acts.</summary>
[ForScripts]
public class GameButtonConfirm : GameButton
{
    public enum ConfirmState
    {
        NoneClick,

        /// <summary>Armed: the next tap acts.</summary>
        ConfirmClick,
        Disable,
    }

    /// <summary>Asked before the button is armed; false leaves it as it is.</summary>
    public SafeFunc<bool> IsCanAgainClick;

    private VoidDelegate? onceClickFunc;
    private ConfirmState confirmState;
    private UITweener? uiTweener;
    private string _ClickTipString = "";

    public ConfirmState CurConfirmState => confirmState;

    /// <summary>The key of the tip's text.</summary>
    public string ClickTipStr { set => _ClickTipString = value; }

    public override bool Visible
    {
        get => base.Visible;
        set
        {
            base.Visible = value;
            if (value)
                Change2NoneClick();
            else
                GameButtonConfirmCtrl.TryClearSelectButton(this);
        }
    }

    public void SetConfirmState(ConfirmState state) => confirmState = state;

    /// <summary>Adds a handler for every tap, whether it arms or acts.</summary>
    public void AddOnceClickCallback(VoidDelegate callback) => onceClickFunc += callback;

    public void RemoveOnceClickCallback(VoidDelegate callback) => onceClickFunc -= callback;

    public void Change2Disable() => confirmState = ConfirmState.Disable;

    /// <summary>Disarms the button.</summary>
    public void Change2NoneClick()
    {
        uiTweener?.Enabled = false;
        if (sceneObject)
            SetScale(Vector3.One);
        confirmState = ConfirmState.NoneClick;
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        confirmState = ConfirmState.NoneClick;
    }

    public override void OnHide()
    {
        base.OnHide();
        GameButtonConfirmCtrl.TryClearSelectButton(this);
    }

    /// <summary>The button may come back for another entry of its list.</summary>
    public override void Dispose()
    {
        base.Dispose();
        GameButtonConfirmCtrl.TryClearSelectButton(this);
    }

    public override void OnClick()
    {
        if (confirmState == ConfirmState.Disable)
            return;
        Chains.Call(onceClickFunc, sceneObject);
        if (confirmState == ConfirmState.NoneClick)
        {
            if (IsCanAgainClick.IsNull || IsCanAgainClick.SafeInvoke())
                Arm();
            return;
        }

        BrixGuiExtensions.GameHideMesageTips.SafeInvoke();
        GameButtonConfirmCtrl.TryClearSelectButton(this);
        SetScale(Vector3.One);
        base.OnClick();
    }

    protected override void OnInit()
    {
        base.OnInit();
        uiTweener = sceneObject!.GetAll<UITweener>().Find(static tween => tween.style is not (UITweener.Style.OnShow or UITweener.Style.OnHide)) ?? AddPulse();
        uiTweener.Enabled = false;
        confirmState = ConfirmState.NoneClick;
    }

    private void Arm()
    {
        confirmState = ConfirmState.ConfirmClick;
        BrixGuiExtensions.GameShowMesageTips.SafeInvoke(LocaleMod.GetString(_ClickTipString));
        GameButtonConfirmCtrl.SetSelectButton(this);
        uiTweener!.ResetToBeginning();
        uiTweener.PlayForward();
        PlaySound(GameConst.ClickButtonConfirmSoundName);
    }

    private TweenScale AddPulse()
    {
        var pulse = sceneObject!.Add<TweenScale>();
        (pulse.to, pulse.duration, pulse.style) = (new Vector3(1.2f), 0.5f, UITweener.Style.PingPong);
        // Not in group 0, from which the feedback to a press takes its tweens.
        pulse.tweenGroup = 1;
        return pulse;
    }

    /// <summary>Knows the one button that is armed.</summary>
    public static class GameButtonConfirmCtrl
    {
        public static GameButtonConfirm? CurrentSelectButton { get; private set; }

        /// <summary>Disarms the button that was armed before.</summary>
        public static void SetSelectButton(GameButtonConfirm button)
        {
            if (CurrentSelectButton is { } last && last != button && last.sceneObject)
                last.Change2NoneClick();
            CurrentSelectButton = button;
        }

        /// <summary>Disarms the button if it is armed.</summary>
        public static void TryClearSelectButton(GameButtonConfirm button)
        {
            if (CurrentSelectButton != button)
                return;
            CurrentSelectButton = null;
            button.Change2NoneClick();
        }

        public static void ClearSelectButton() => CurrentSelectButton = null;
    }
}
