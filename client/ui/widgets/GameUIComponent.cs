using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Base of the widgets: wraps one object of a screen's template, shows and hides it, and passes on its touches.</summary>
/// <remarks>A widget neither makes nor destroys its object. Its screen's logic shows, hides, updates and disposes it.</remarks>
[ForScripts]
public partial class GameUIComponent
{
    public SceneObject? sceneObject;

    /// <summary>Whether a list has handed the widget out again.</summary>
    public bool FromPool;

    private RectTransform? widget;
    private List<UITweener>? tweens;
    private bool _CachedVisible;

    // The object will be switched off when its tweens have run.
    private bool isHiding;

    private Grace grace;

    public RectTransform? Widget => widget;

    public List<GameUIComponent> Children { get; } = [];

    public bool IsDispose { get; private set; }

    /// <summary>Handed to <see cref="OnShow"/> whenever the widget is shown.</summary>
    public object? Parameter { get; set; }

    /// <summary>The screen that the widget belongs to.</summary>
    public UILogicBase? LogicHandler { get; set; }

    /// <summary>What was last asked for; while it is set, the screen updates the widget every frame.</summary>
    public bool CachedVisible => _CachedVisible;

    /// <summary>Whether the object is switched on, whatever its parents are. Setting it plays the tweens for showing or hiding.</summary>
    public virtual bool Visible
    {
        get => sceneObject is { IsDestroyed: false, ActiveSelf: true };
        set
        {
            if (!sceneObject)
                return;
            _CachedVisible = value;
            // One that is still being hidden counts as hidden: it can be called back.
            if (value == (sceneObject!.ActiveSelf && !isHiding))
                return;
            if (tweens is not { Count: > 0 } || (!value && !sceneObject.ActiveInHierarchy))
                SetVisible(value);
            else if (value)
                setShowEffect();
            else
                setHideEffect();
        }
    }

    protected static Material GrayMaterial => Looks.Gray;

    protected static Material ShadowMaterial => Looks.Shadow;

    protected static Material FluxayMaterial => Looks.Fluxay;

    public float X
    {
        get => widget is null ? sceneObject!.Transform.LocalPosition.X : widget.AnchoredPosition.X;
        set => Place(value, Y);
    }

    public float Y
    {
        get => widget is null ? sceneObject!.Transform.LocalPosition.Y : widget.AnchoredPosition.Y;
        set => Place(X, value);
    }

    public Vector2 UIPosition
    {
        get => widget?.AnchoredPosition ?? Vector2.Zero;
        set
        {
            if (widget is not null)
                widget.AnchoredPosition = value;
        }
    }

    /// <summary>The place in the world.</summary>
    public Vector3 Position { get => sceneObject!.Transform.Position; set => sceneObject!.Transform.Position = value; }

    /// <summary>Binds the widget to the object that the id names; false when there is none.</summary>
    public bool Init(string name, SceneObject root)
    {
        sceneObject = BrixGuiExtensions.GetUiComponentByID(root, name);
        if (sceneObject is null)
            return false;
        Init(sceneObject);
        return true;
    }

    /// <summary>Binds the widget to an object.</summary>
    public void Init(SceneObject target)
    {
        (sceneObject, IsDispose) = (target, false);
        maker?.MakeWayFor(this);
        // Before anybody changes it.
        _ = shown.Of(target);
        widget = GetComponent<RectTransform>() ?? target.UseRect();
        tweens ??= target.GetAllInChildren<UITweener>(includeInactive: true);
        UILogicFact.AutoBindUIAndLisenter(this, LogicHandler, target);
        _CachedVisible = Visible;
        OnInit();
        foreach (var child in Children)
            child.isPartOfMaker = true;
    }

    /// <summary>Shows or hides the widget at once.</summary>
    public void SetVisible(bool value)
    {
        if (!sceneObject)
            return;
        if (value && (isHiding || !Visible))
            StopHiding();
        if (value == Visible)
            return;
        sceneObject!.SetActive(value);
        if (value)
        {
            grace.Begin();
            OnShow(Parameter);
        }
        else
        {
            OnHide();
        }
    }

    /// <summary>Switches the object, and tells nobody.</summary>
    public void SetActive(bool value) => sceneObject!.SetActive(value);

    /// <summary>Plays the object's own tweens from their beginning; the callback comes once, after the last of them.</summary>
    public void PlayTweenFowrard(EventDelegate.Callback? onFinish = null)
    {
        var own = sceneObject!.GetAll<UITweener>();
        if (onFinish is not null && own.Count > 0)
            EventDelegate.Add(own[^1].onFinished ??= [], onFinish, oneShot: true);
        foreach (var tween in own)
            AnimUtil.ResetAndPlayForward(tween);
    }

    public void PlayTweenAndHide(EventDelegate.Callback? onFinish = null) => PlayTweenFowrard(() =>
    {
        onFinish?.Invoke();
        Visible = false;
    });

    public void SetLocalEulerAngles(float x, float y, float z) => sceneObject!.Transform.LocalEuler = new Vector3(x, y, z);

    public void SetScale(Vector3 scale) => sceneObject!.Transform.LocalScale = scale;

    /// <summary>The component on the object, else the first below it.</summary>
    public T? GetComponent<T>() where T : class => sceneObject?.GetInChildren<T>(includeInactive: true);

    public T? AddComponent<T>() where T : Component, new() => sceneObject?.Add<T>();

    /// <summary>All components of the kind on the object and below it.</summary>
    public T[] GetComponents<T>() where T : class => sceneObject?.GetAllInChildren<T>(includeInactive: true).ToArray() ?? [];

    /// <summary>Lets the button of that id hide the widget.</summary>
    protected virtual void SetCloseBtnID(string id) => Make<GameButton>(id)?.AddClickCallBack(_ => Visible = false);

    /// <summary>Lets a tap on the object of that id, which lies beside the widget's window, hide the widget.</summary>
    protected void SetShadeID(string id) => Make<GameButton>(id)?.AddClickCallBack(_ =>
    {
        if (grace.IsOver)
            Visible = false;
    });

    public virtual void SetGray(bool gray)
    {
    }

    /// <summary>The widget has been bound to its object.</summary>
    protected virtual void OnInit()
    {
    }

    /// <summary>Leaves the screen, with all widgets made by this one. The object stays as it is.</summary>
    public virtual void Dispose()
    {
        IsDispose = true;
        DisposeChildren();
        LogicHandler?.RemoveComponent(this);
        LeaveListeners();
    }

    /// <summary>The widget or its screen is shown.</summary>
    public virtual void OnShow(object? param)
    {
    }

    /// <summary>The widget or its screen is hidden; what plays to hide it ends at once.</summary>
    public virtual void OnHide()
    {
        if (!isHiding)
            return;
        StopHiding();
        SetVisible(false);
    }

    /// <summary>Every frame, while the screen is updated and the widget is meant to be seen.</summary>
    public virtual void OnUpdate()
    {
    }

    public virtual string GetLogicKey() => throw new NotImplementedException("No Implement!!");

    /// <summary>Plays a sound of the UI once.</summary>
    protected static void PlaySound(string name)
    {
        if (FrameMgr.Instance.GetRoot() is { IsDestroyed: false } root)
            GameSoundMod.AddSound(name, root);
    }

    protected void setShowEffect()
    {
        SetVisible(true);
        TimerMod.RemoveTimeaction(checkPos);
        // It may have hidden itself, having nothing to show.
        if (isHiding || !Visible)
            return;
        var end = PlayTweens(UITweener.Style.OnShow);
        if (end > 0)
            TimerMod.SetTimeout(checkPos, end, loop: false, canPause: false);
    }

    protected void setHideEffect()
    {
        TimerMod.RemoveTimeaction(setClose);
        var end = PlayTweens(UITweener.Style.OnHide);
        isHiding = true;
        TimerMod.SetTimeout(setClose, end, loop: false, canPause: false);
    }

    /// <summary>Plays the tweens of one style, stops those of the opposite one, and returns the seconds that it takes.</summary>
    private float PlayTweens(UITweener.Style style)
    {
        var end = 0f;
        foreach (var tween in tweens!)
        {
            if (!tween)
                continue;
            if (tween.style == style && tween.SceneObject.ActiveInHierarchy)
            {
                AnimUtil.ResetAndPlayForward(tween);
                end = Math.Max(end, tween.delay + tween.duration);
            }
            else if (tween.style is UITweener.Style.OnShow or UITweener.Style.OnHide)
            {
                tween.Enabled = false;
            }
        }

        return end;
    }

    /// <summary>Calls a hiding off, and undoes what it or the last one has done.</summary>
    private void StopHiding()
    {
        // Nothing has been done without tweens: some widgets are shown and hidden in every frame.
        if (tweens is not { Count: > 0 })
            return;

        isHiding = false;
        TimerMod.RemoveTimeaction(setClose);
        foreach (var tween in tweens)
        {
            if (!tween || tween.style != UITweener.Style.OnHide)
                continue;
            tween.Enabled = false;
            if (tween.tweenFactor > 0)
                tween.ResetToBeginning();
        }
    }

    /// <summary>Puts what was moved in at exactly its place.</summary>
    private void checkPos()
    {
        if (isHiding)
            return;
        foreach (var tween in tweens!)
        {
            if (tween && tween is TweenPosition { style: UITweener.Style.OnShow, SceneObject.ActiveInHierarchy: true } move)
                move.value = move.to;
        }
    }

    private void setClose()
    {
        // The timer may have run out in the very frame in which the widget was called back.
        if (!isHiding)
            return;
        isHiding = false;
        SetVisible(false);
    }

    private void Place(float x, float y)
    {
        if (widget is not null)
            widget.AnchoredPosition = new Vector2(x, y);
        else
            sceneObject!.Transform.LocalPosition = sceneObject.Transform.LocalPosition with { X = x, Y = y };
    }
}
