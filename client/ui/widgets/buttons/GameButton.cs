using System.Numerics;
using Stage;
using static BrixGame.EventTriggerListener;

namespace BrixGame;

/// <summary>A button with its sound, an enabled and a disabled look, and long presses.</summary>
[Wraps(typeof(Button))]
[ForScripts]
public class GameButton : GameTextComponent
{
    private static readonly Authored<Button, (ControlColors Colors, bool IsEnabled)> looks = new(static button => (button.Colors, button.IsInteractable));

    protected Button? button;
    protected Image? image;

    private GameUIComponent? lbDisable, lbEnable;
    private bool showEnable = true;

    private VoidDelegate? clickAction;
    private Action? longTapStartAction, longTapEndAction;
    private string ClickPlaySoundName = "";
    private bool canPlaySound = true;

    // A press that may become a long one, and one that has.
    private bool isInLongClick, isLongClickInvoke;

    // Whether a long press ends with what the finger does anywhere on the screen.
    private bool followsTouches;

    /// <summary>Seconds after which a press is a long one.</summary>
    public float LongClickTime;

    /// <summary>Whether the button can be pressed.</summary>
    public bool Enable
    {
        get => button?.IsInteractable ?? false;
        set => button?.IsInteractable = value;
    }

    /// <summary>Whether the button looks as if it could be pressed; one that does not may still say why.</summary>
    public bool ShowEnable
    {
        get => showEnable;
        set
        {
            showEnable = value;
            if (button is not null && looks.Of(button).Colors is var colors)
                button.Colors = value ? colors : colors with { Normal = colors.Disabled };
            lbEnable?.Visible = value;
            lbDisable?.Visible = !value;
        }
    }

    /// <summary>How the button shows its state: 0 not at all, 1 by its colour, 2 by another picture.</summary>
    public int GetTransition => (int)(button?.Look ?? ControlLook.None);

    /// <summary>The square of the pixels by which a finger may tremble while it rests.</summary>
    private static float CheckDistance => MathF.Pow(UiKitUtils.ScreenRealWidth / 15, 2);

    public void SetTransition(int transition) => button?.Look = (ControlLook)transition;

    public override void SetGray(bool gray)
    {
        base.SetGray(gray);
        if (!image)
            return;
        if (image!.Sprite)
            Dress(image, gray ? GrayMaterial : null);
        Enable = !gray;
    }

    /// <summary>Lets a light sweep over the button, to draw the eye.</summary>
    public void SetFluxay(bool flash) => SetFluxayEx(flash, Color.White, 0.1f, 4.5f, 45);

    public void SetFluxayEx(bool flash, Color color, float width, float loopTime, int angel) =>
        Dress(image, flash ? Looks.MakeFluxay(color, width, loopTime, angel) : null);

    public override void AddClickCallBack(VoidDelegate callback)
    {
        Get(sceneObject!).parameter = this;
        clickAction += callback;
    }

    public override void RemoveClickCallBack(VoidDelegate callback) => clickAction -= callback;

    public void ClearClickCallback() => clickAction = null;

    /// <summary>The sound of a click; an empty name for none.</summary>
    public void SetClickPlaySound(string? name)
    {
        canPlaySound = !string.IsNullOrEmpty(name);
        ClickPlaySoundName = name ?? "";
    }

    public void SetClickLongTime(float time) => LongClickTime = time;

    /// <summary>Calls when the button has been held for <see cref="LongClickTime"/>, and again when it is let go.</summary>
    /// <param name="isRegiestDrag">Whether dragging lets go.</param>
    /// <param name="fingerCanDrag">Whether the finger may move a little, wherever it is lifted.</param>
    public void AddLongClickCallBack(Action? longTapStart, Action? longTapEnd, bool isRegiestDrag = false, bool fingerCanDrag = false)
    {
        AddPressDownCallBack(PressDownCallBack);
        if (fingerCanDrag)
        {
            AddPressUpIgnoreDragCallBack(PressUpCallBack);
            followsTouches = true;
            JoinTouches();
        }
        else
        {
            AddPressUpCallBack(PressUpCallBack);
        }

        if (isRegiestDrag)
            AddDragStartCallBack(DragStartCallBack);
        (longTapStartAction, longTapEndAction) = (longTapStart, longTapEnd);
    }

    public void RemoveLongClickCallBack(Action? longTapStart, Action? longTapEnd)
    {
        RemovePressDownCallBack(PressDownCallBack);
        RemovePressUpCallBack(PressUpCallBack);
        RemovePressUpIgnoreDragCallBack(PressUpCallBack);
        RemoveDragStartCallBack(DragStartCallBack);
        followsTouches = false;
        LeaveTouches();
        (longTapStartAction, longTapEndAction) = (null, null);
    }

    /// <summary>Does what a tap does.</summary>
    public virtual void OnClick()
    {
        if (clickAction is null)
            return;
        PlayClickButtonSound();
        Chains.Call(clickAction, sceneObject);
    }

    public override void Dispose()
    {
        base.Dispose();
        LeaveTouches();
        (isInLongClick, isLongClickInvoke) = (false, false);
    }

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        if (followsTouches)
            JoinTouches();
    }

    protected override void OnInit()
    {
        base.OnInit();
        button = GetComponent<Button>();
        image = GetComponent<Image>();
        if (button is null)
            return;

        button.Clicked.Clear();
        button.Clicked.Add(OnClick);
        showEnable = looks.Of(button).IsEnabled;
        lbEnable = MakeOptional<GameUIComponent>("Label") ?? MakeOptional<GameUIComponent>("Label1");
        lbDisable = MakeOptional<GameUIComponent>("Label2");
    }

    private protected override void RestoreObject()
    {
        base.RestoreObject();
        if (button is null)
            return;
        button.Clicked.Remove(OnClick);
        Enable = looks.Of(button).IsEnabled;
        if (showEnable != Enable)
            ShowEnable = Enable;
    }

    private void PlayClickButtonSound()
    {
        if (canPlaySound)
            PlaySound(ClickPlaySoundName.Length > 0 ? ClickPlaySoundName : GameConst.ClickButtonSoundName);
    }

    private void PressDownCallBack(SceneObject go)
    {
        (isInLongClick, isLongClickInvoke) = (true, false);
        TimerMod.TimeFuncAddTime(LongClickFunction, LongClickTime);
    }

    private void LongClickFunction()
    {
        // The button may have been hidden under the finger.
        if (!isInLongClick || sceneObject is not { ActiveInHierarchy: true })
            return;
        isLongClickInvoke = true;
        longTapStartAction?.Invoke();
    }

    private void PressUpCallBack(SceneObject? go)
    {
        var wasLong = isLongClickInvoke;
        (isInLongClick, isLongClickInvoke) = (false, false);
        if (wasLong)
            longTapEndAction?.Invoke();
        else
            TimerMod.RemoveTimeaction(LongClickFunction);
    }

    private void DragStartCallBack(SceneObject go, Vector2 position) => PressUpCallBack(go);

    private void OnTouchUp(TouchGesture? gesture)
    {
        if (isInLongClick && gesture is null or { TouchCount: 1 })
            PressUpCallBack(sceneObject);
    }

    private void OnTouchDrag(TouchGesture? gesture)
    {
        if (isInLongClick && gesture is not null && Vector2.DistanceSquared(gesture.StartPosition, gesture.Position) > CheckDistance)
            PressUpCallBack(sceneObject);
    }

    private void JoinTouches()
    {
        LeaveTouches();
        Events.Scene.OnUIElementTouchUp += OnTouchUp;
        Events.Scene.OnUIElementDrag += OnTouchDrag;
    }

    private void LeaveTouches()
    {
        Events.Scene.OnUIElementTouchUp -= OnTouchUp;
        Events.Scene.OnUIElementDrag -= OnTouchDrag;
    }
}
