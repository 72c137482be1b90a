using BrixEngine;
using BrixEngine.Implement;
using Stage;

namespace BrixGame;

/// <summary>The window of one screen: loads its template, and shows and closes it with its animations and sounds.</summary>
public class Frame : Window
{
    /// <summary>The camera that blurs what lies behind a screen.</summary>
    public static string BlurCameraName = "UI_BlurryCamera";

    private List<UITweener> uiTweens = [];

    // The part of the opening animation that was still running when the screen began to close.
    private List<UITweener> cutShort = [];
    private Canvas? _canvas;

    /// <summary>Called once, when the template is there and prepared.</summary>
    public Action? OnLoaded;

    /// <summary>Called once, instead of <see cref="OnLoaded"/>, when the template cannot be had.</summary>
    public Action<Frame>? OnLoadFailed;

    /// <summary>Called once, when the screen has closed. Showing it again before that drops it.</summary>
    public Action<Frame>? OnClosed;

    /// <summary>What will destroy the screen after a while; none when that is not planned.</summary>
    public Action? waitForDestory;

    /// <summary>Whether the screen's close animation runs.</summary>
    public bool IsClosing { get; private set; }

    /// <summary>From its showing to the end of its close animation; also while the whole UI is switched off.</summary>
    public bool IsOnDisplay { get; private set; }

    /// <summary>A name that scripts may give the logic to know it by.</summary>
    [ForScripts]
    public string ScriptHandle { get; set; } = "";

    [ForScripts]
    public UILogicBase? LogicHandler { get; set; }

    public ResStatus ResStatus { get; private set; }

    public bool IsResOK => ResStatus == ResStatus.OK;

    /// <summary>Whether the screen wants the dark backdrop behind it.</summary>
    public bool HasBlackBg { get; set; }

    /// <summary>While set, the screen is not shown whoever asks for it.</summary>
    public bool IsShieldShow { get; set; }

    /// <summary>What the player's last closing of the screen hands to the screen that comes back.</summary>
    public object? HideReturnValue { get; set; }

    /// <summary>The canvas on the template's root; none for templates without one.</summary>
    [ForScripts]
    public Canvas? UIPanel => _canvas ??= SceneObject?.Get<Canvas>();

    /// <summary>The screen that comes back when this one is closed.</summary>
    public string? OpenByFrame
    {
        get => FrameMgr.Instance.FrameOpenByParam.GetValueOrDefault(ResName);
        set => FrameMgr.Instance.FrameOpenByParam[ResName] = value;
    }

    /// <summary>The screens that come back when this one is closed: names and parameters by turns.</summary>
    public List<object?>? OpenByParams
    {
        get => FrameMgr.Instance.FrameOpenByParams.GetValueOrDefault(ResName);
        set => FrameMgr.Instance.FrameOpenByParams[ResName] = value;
    }

    public static void Destroy(Frame frame) => frame.OnDestroy();

    /// <summary>Asks for the template, once.</summary>
    public void Load()
    {
        if (ResStatus != ResStatus.NONE)
            return;

        ResStatus = ResStatus.WAIT;
        if (!BrixRootCore.ResMgr.HasAsset(ResName))
        {
            FailLoading();
            return;
        }

        Scenes.Loaded += AskAgain;
        BrixRootCore.ResMgr.GetAsset(ResName, OnLoad, LoadPriority.MostPrior);
    }

    /// <summary>Shows the screen. One that is on display stays as it is; one that was about to close comes back.</summary>
    /// <param name="force">Whether all of it is repeated for a screen that is on display.</param>
    public void Show(object? param, bool force = false)
    {
        var wasClosing = IsClosing;
        DropClosing();
        if (wasClosing)
            Resume();

        if (IsOnDisplay && !force)
        {
            if (!wasClosing)
                return;

            TweenRevertToShow();
            cutShort.ForEach(static tween => tween.Enabled = true);
            // The logic was told that it is hidden, and has let go of what it listened to.
            ShowLogic(param);
            return;
        }

        IsOnDisplay = true;
        Visible = true;
        PlaySound(LogicHandler?.OpenPlaySound);
        ShowLogic(param);
        // A screen with nothing to say may have closed itself.
        if (!RealShow)
            return;

        Events.UI.OnFrameOpen.SafeInvoke(ResName);
        if (RealShow)
            PlayTweens(UITweener.Style.OnShow, UITweener.Style.OnHide);
    }

    /// <summary>Begins to close the screen, and answers how many seconds that takes.</summary>
    public float Hide()
    {
        if (IsClosing)
            return CloseTime;

        IsClosing = true;
        cutShort = uiTweens.FindAll(static tween => tween is { style: UITweener.Style.OnShow, IsActive: true });
        // Whatever is typed from now on is not meant for its fields.
        if (SceneObject)
            Pointers.DeselectIn(SceneObject!);
        PlaySound(LogicHandler?.ClosePlaySound);
        if (LogicHandler is { } logic)
            UILogicBase.Tell(logic, null, static (logic, _) => logic.OnHide());

        if (!IsClosing)
            return 0;

        // What fades away is gone for the finger already.
        PauseTouches();
        CloseTime = PlayTweens(UITweener.Style.OnHide, UITweener.Style.OnShow);
        TimerMod.SetTimeout(setClose, CloseTime, loop: false, canPause: false);
        return CloseTime;
    }

    /// <summary>Puts the close animation back to its start and stops it.</summary>
    public void TweenRevertToShow()
    {
        foreach (var tween in uiTweens)
        {
            if (tween.style == UITweener.Style.OnHide && IsSwitchedOn(tween))
                tween.ResetToBeginning();

            if (tween.style is UITweener.Style.OnShow or UITweener.Style.OnHide)
                tween.Enabled = false;
        }
    }

    public override void OnDestroy()
    {
        DropClosing();
        IsOnDisplay = false;
        ResStatus = ResStatus.DESTROYED;
        var logic = LogicHandler;
        LogicHandler = null;
        if (logic is not null)
            UILogicBase.Tell(logic, null, static (logic, _) => logic.Dispose());

        base.OnDestroy();
        (uiTweens, _canvas) = ([], null);
    }

    public void setParentDoNothing(SceneObject parent) => Place(parent, default, 1);

    /// <summary>Hangs the screen into the world, turned to lie on a board and scaled to the world's units.</summary>
    public void setParent(SceneObject parent) => Place(parent, new System.Numerics.Vector3(0, 90, 90), 0.03f);

    /// <summary>Switches off what the template's own camera does.</summary>
    public void DisableUICamera()
    {
        foreach (var component in SceneObject?.FindDeep("Camera")?.Components ?? [])
        {
            if (component is not Stage.Transform)
                component.Enabled = false;
        }
    }

    public void EnableAudioListener(bool enable)
    {
        if (SceneObject?.GetInChildren<AudioListener>() is { } listener)
            listener.Enabled = enable;
    }

    /// <summary>Brings the layers in line with what was decided.</summary>
    public void OnResize()
    {
        var visible = Visible;
        Visible = !visible;
        Visible = visible;
    }

    protected virtual void OnLoadFrame() => OnLoaded?.Invoke();

    private float CloseTime { get; set; }

    private static void PlaySound(string? sound)
    {
        if (!string.IsNullOrEmpty(sound))
            GameSoundMod.AddSound(sound);
    }

    private void ShowLogic(object? param)
    {
        if (LogicHandler is { } logic)
            UILogicBase.Tell(logic, param, static (logic, param) => logic.OnShow(param));
    }

    /// <summary>Leaving a scene ends all loads.</summary>
    private void AskAgain(Scene scene, SceneLoadMode mode)
    {
        if (mode != SceneLoadMode.Single)
            return;

        BrixRootCore.ResMgr.ReleaseAssetCallback(ResName, OnLoad);
        if (ResStatus == ResStatus.WAIT)
            BrixRootCore.ResMgr.GetAsset(ResName, OnLoad, LoadPriority.MostPrior);
        else
            Scenes.Loaded -= AskAgain;
    }

    private void OnLoad(string name, StageObject? asset)
    {
        Scenes.Loaded -= AskAgain;
        if (ResStatus == ResStatus.DESTROYED)
        {
            BrixRootCore.ResMgr.ReleaseAsset(name, asset);
            return;
        }

        if (asset is not SceneObject screen)
        {
            BrixRootCore.ResMgr.ReleaseAsset(name, asset);
            FailLoading();
            return;
        }

        ResStatus = ResStatus.OK;
        SceneObject = screen;
        OnLoadRes();
    }

    private void FailLoading()
    {
        ResStatus = ResStatus.ERROR;
        Logger.GetFile(LogFile.Gui).LogWarning($"Donot have the ResName set in GUIConfig called {ResName} in ui.bundle!");
        OnLoadFailed?.Invoke(this);
    }

    private void OnLoadRes()
    {
        EnableAudioListener(false);
        if (UIPanel is { } panel)
            panel.Camera = FrameMgr.Instance.UICamera;

        Name = ResName;
        uiTweens = SceneObject!.GetAllInChildren<UITweener>(includeInactive: true);
        foreach (var tween in uiTweens)
        {
            if (tween.style is UITweener.Style.OnShow or UITweener.Style.OnHide)
                tween.Enabled = false;
        }

        OnLoadFrame();
    }

    /// <summary>Plays the tweens of one style and stops those of the other. Answers when the last one ends.</summary>
    private float PlayTweens(UITweener.Style played, UITweener.Style stopped)
    {
        var end = 0f;
        foreach (var tween in uiTweens)
        {
            if (tween.style == stopped)
                tween.Enabled = false;

            if (tween.style != played || !IsSwitchedOn(tween))
                continue;

            end = Math.Max(end, tween.delay + tween.duration);
            AnimUtil.ResetAndPlayForward(tween, 0);
        }

        return end;
    }

    /// <summary>Whether the tween's object is active in the screen, even while the whole UI is switched off.</summary>
    private bool IsSwitchedOn(UITweener tween)
    {
        var at = tween.SceneObject;
        while (at.ActiveSelf && at != SceneObject && at.Parent is { } parent)
            at = parent;

        return at.ActiveSelf;
    }

    private void setClose()
    {
        if (!IsClosing)
            return;

        IsClosing = false;
        IsOnDisplay = false;
        Visible = false;
        // Whatever the animation has done to the screen, it is whole when it is shown again.
        TweenRevertToShow();

        Events.UI.onCloseFrame.SafeInvoke(Name);
        var closed = OnClosed;
        OnClosed = null;
        closed?.Invoke(this);
    }

    /// <summary>Forgets a running close animation and what was to follow it.</summary>
    private void DropClosing()
    {
        IsClosing = false;
        OnClosed = null;
        TimerMod.RemoveTimeaction(setClose);
        // It may be due already and wait for the next frame.
        Events.Common.NextFrameExecute -= setClose;
    }

    private void Place(SceneObject parent, System.Numerics.Vector3 angles, float scale)
    {
        if (!SceneObject)
            return;

        var transform = SceneObject!.Transform;
        transform.SetParent(parent.Transform, keepWorld: false);
        transform.LocalPosition = default;
        transform.LocalEuler = angles;
        transform.LocalScale = new System.Numerics.Vector3(scale);
    }
}
