using BrixGame.ScriptHost;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>
/// The logic of one screen. It makes widgets of the objects in the screen's template, and passes on to them that the
/// screen is shown, updated, hidden and disposed.
/// </summary>
/// <remarks>A template whose root has a child "Backblackimage" closes when the player taps there.</remarks>
[ForScripts]
public class UILogicBase
{
    private readonly List<GameUIComponent> components = [];
    private readonly HashSet<GameUIComponent> known = [];
    private GameUIComponent[] copiedComponents = [];
    private bool needSync;
    private SceneObject? root;

    /// <summary>Whether <see cref="Update"/> is called every frame while the screen is shown. To be set in <see cref="OnInit"/>.</summary>
    public bool NeedUpdateByFrame;

    private protected Grace grace;

    protected GameUIComponent? tipUI;
    protected string? sourceID;

    public Frame? Frame { get; set; }

    /// <summary>The sound with which the screen opens; none if empty.</summary>
    public string OpenPlaySound { get; set; } = "";

    /// <summary>The sound with which the screen closes; none if empty.</summary>
    public string ClosePlaySound { get; set; } = "";

    /// <summary>Whether the screen is destroyed some time after it was hidden.</summary>
    public bool AutoDestroy { get; set; }

    /// <summary>A name that scripts may give the logic to know it by.</summary>
    public string ScriptHandle { get; set; } = "";

    /// <summary>For scripts.</summary>
    public bool SetToStaticTime { get; set; }

    public Canvas? Canvas { get; private set; }

    public CanvasScaler? CanvasScaler { get; private set; }

    public RectTransform? Transform { get; private set; }

    public SceneObject RootSceneObject => root ?? throw new InvalidOperationException($"{ScriptNames.OfClass(this)} has no screen yet");

    /// <summary>Takes over the loaded template.</summary>
    public void Init(SceneObject root)
    {
        this.root = root;
        (Canvas, CanvasScaler, Transform) = (root.Get<Canvas>(), root.Get<CanvasScaler>(), root.Rect);
        AutoDestroy = true;
        Events.UI.OnFrameInit.SafeInvoke(this);
        OnInit();
    }

    /// <summary>Makes a widget of the object that the id names; none if the template has no such object.</summary>
    public T? Make<T>(string id)
        where T : GameUIComponent, new() => Make<T>(id, RootSceneObject);

    public T? Make<T>(string id, SceneObject root)
        where T : GameUIComponent, new()
    {
        var widget = new T();
        return Bind(widget, id, root) ? widget : null;
    }

    /// <summary>Binds a widget that exists to the object that the id names.</summary>
    public void Make(string id, GameUIComponent widget) => Bind(widget, id, RootSceneObject);

    /// <summary>Takes a widget of this screen into its set; those of others are left alone.</summary>
    public void AddComponent(GameUIComponent widget)
    {
        if (widget.LogicHandler != this || !known.Add(widget))
            return;

        components.Add(widget);
        needSync = true;
    }

    public void RemoveComponent(GameUIComponent widget)
    {
        if (widget.LogicHandler != this || !known.Remove(widget))
            return;

        components.Remove(widget);
        needSync = true;
    }

    /// <summary>The widgets as they are now. The array is never changed: a pass over it may make and dispose widgets.</summary>
    public GameUIComponent[] GetCopiedComonents()
    {
        if (needSync)
        {
            needSync = false;
            copiedComponents = [.. components];
        }

        return copiedComponents;
    }

    public GameUIComponent? getCompByObject(SceneObject sceneObject) => components.Find(widget => widget.sceneObject == sceneObject);

    /// <summary>The screen is shown.</summary>
    public virtual void OnShow(object? param)
    {
        grace.Begin();
        foreach (var widget in GetCopiedComonents())
        {
            if (widget.sceneObject && widget.Visible)
                Tell(widget, param, static (widget, param) => widget.OnShow(param));
        }
    }

    /// <summary>The screen begins to close.</summary>
    public virtual void OnHide()
    {
        foreach (var widget in GetCopiedComonents())
        {
            if (widget.sceneObject)
                Tell(widget, null, static (widget, _) => widget.OnHide());
        }
    }

    /// <summary>The template is there: time to make widgets.</summary>
    public virtual void OnInit()
    {
        Make<GameUIComponent>($"{RootSceneObject.Name}:Backblackimage")?.AddClickCallBack(onClickBack);
        UILogicFact.AutoBindUIAndLisenter(this, this, RootSceneObject);
    }

    /// <summary>Lets the button of that id close the screen.</summary>
    public virtual void SetCloseBtnID(string id) => Make<GameButton>(id)?.AddClickCallBack(onClickClose);

    /// <summary>Lets a tap on the object of that id, which lies beside the window, close the screen.</summary>
    public void SetShadeID(string id) => Make<GameButton>(id)?.AddClickCallBack(onClickBack);

    public virtual void SetTipUI(GameUIComponent tipWidget, string sourceId) => (tipUI, sourceID) = (tipWidget, sourceId);

    public virtual void onClickClose(SceneObject sceneObject) => CloseFrame();

    /// <summary>A tap beside the window.</summary>
    public virtual void onClickBack(SceneObject sceneObject)
    {
        if (grace.IsOver)
            onClickClose(sceneObject);
    }

    /// <summary>The screen is destroyed.</summary>
    public virtual void Dispose()
    {
        foreach (var widget in GetCopiedComonents())
            Tell(widget, null, static (widget, _) => widget.Dispose());

        components.Clear();
        known.Clear();
        needSync = true;
    }

    /// <summary>Every frame, if <see cref="NeedUpdateByFrame"/> asks for it.</summary>
    public virtual void Update()
    {
        foreach (var widget in GetCopiedComonents())
        {
            if (widget.CachedVisible)
                Tell(widget, null, static (widget, _) => widget.OnUpdate());
        }
    }

    /// <summary>Closes this screen.</summary>
    /// <param name="returnValue">Reaches the screen from which this one was opened.</param>
    /// <param name="destroy">Whether the screen is not kept.</param>
    /// <param name="clearOpenBy">Whether the screen from which this one was opened stays away.</param>
    public virtual void CloseFrame(object? returnValue = null, bool destroy = false, bool clearOpenBy = false) =>
        Functions.UI.HideUI(Frame!.ResName, returnValue, destroy, clearOpenBy);

    /// <summary>Opens another screen; this one comes back when that is closed.</summary>
    public virtual void ShowFrameByPanel(string name, object? param = null, bool withBg = false) =>
        Functions.UI.ShowUI(name, param, withBg, Frame!.ResName);

    /// <summary>The widget that the tutorial points at in one of its steps.</summary>
    public virtual GameUIComponent? GetGuideUIItem(int sn) => null;

    /// <summary>Shows a widget, and hides the others beside it.</summary>
    public void ShowPanelExclusively(GameUIComponent? panel)
    {
        if (panel?.sceneObject is not { Parent: { } parent } shown)
            return;

        foreach (var child in parent.Transform)
        {
            if (child.SceneObject != shown && getCompByObject(child.SceneObject) is { } other)
                other.Visible = false;
        }

        panel.Visible = true;
    }

    public void SetOrderInLayer(int order)
    {
        if (Frame?.UIPanel is { } panel)
            panel.SortingOrder = order;
    }

    public void SetPlaneDistance(int distance)
    {
        if (Frame?.UIPanel is { } panel)
            panel.PlaneDistance = distance;
    }

    /// <summary>Calls a screen's logic or a widget. If it fails, that is logged, and the others still get their call.</summary>
    internal static void Tell<T>(T listener, object? param, Action<T, object?> call)
        where T : class
    {
        try
        {
            call(listener, param);
        }
        catch (Exception e)
        {
            D.error("{0} ({1}): {2}", (listener as GameUIComponent)?.sceneObject?.Path ?? (listener as UILogicBase)?.Frame?.ResName, ScriptNames.OfClass(listener), e);
        }
    }

    private bool Bind(GameUIComponent widget, string id, SceneObject root)
    {
        widget.LogicHandler = this;
        if (!widget.Init(id, root))
            return false;

        AddComponent(widget);
        return true;
    }
}
