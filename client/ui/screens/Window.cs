using Stage;
using Utils;

namespace BrixGame;

/// <summary>
/// One object tree of the UI that is shown and hidden as a whole. A hidden one stays active, on a layer that no camera
/// draws, so that it comes back at once and as it was.
/// </summary>
public class Window
{
    public static readonly int UI_HideLayer = LayerDef.Number("NoDrawUI");

    private static readonly int UI_ShowLayer = LayerDef.Number("ui");

    private readonly List<Window> mChildWindows = [];
    private bool mEnable = true;
    private object? mData;

    // What hiding has switched off, and showing switches on again.
    private readonly List<Component> paused = [];

    /// <summary>The template that the object was made from.</summary>
    [ForScripts]
    public string ResName { get; set; } = "";

    /// <summary>The visibility that was last decided on. A change against it is refused, however late it comes.</summary>
    public bool RealShow { get; set; }

    /// <summary>Whether hiding switches off renderers too: models and particles that stand in the window.</summary>
    public bool HaveRender { get; set; }

    /// <summary>Whether animated pictures rest while the window is hidden.</summary>
    public bool HaveAnimatedImage { get; set; } = true;

    public SceneObject? SceneObject
    {
        get;
        set
        {
            field = value;
            Transform = value?.Transform;
        }
    }

    public Transform? Transform { get; private set; }

    [ForScripts]
    public bool Visible
    {
        get => GetVisible();
        set => HandleVisible(value);
    }

    /// <summary>The object's own switch, whatever its ancestors say.</summary>
    public bool LocalVisible => SceneObject && SceneObject!.ActiveSelf;

    [ForScripts]
    public string Name
    {
        get => SceneObject ? SceneObject!.Name : "";
        set
        {
            if (SceneObject)
                SceneObject!.Name = value;
        }
    }

    public object? Data
    {
        get => mData;
        set => SetData(value);
    }

    /// <summary>Whether the boxes below the object can be hit.</summary>
    public bool Enable
    {
        get => GetEnable();
        set => SetEnable(value);
    }

    public Window? EventReceiver { private get; set; }

    public Window? ParentWindow { get; set; }

    public int ChildCount => mChildWindows.Count;

    public bool GetVisible() => SceneObject is { ActiveInHierarchy: true } shown && shown && shown.Layer == UI_ShowLayer;

    /// <summary>Shows or hides the window. Answers false when there is nothing to show, or when it was decided otherwise.</summary>
    public virtual bool SetVisible(bool bVisible)
    {
        if (!SceneObject)
            return false;

        if (bVisible && !SceneObject!.ActiveInHierarchy)
            SceneObject.SetActive(true);

        if (bVisible != RealShow)
            return false;

        var layer = bVisible ? UI_ShowLayer : UI_HideLayer;
        if (SceneObject!.Layer == layer)
            return true;

        SetLayers(SceneObject, layer);
        if (bVisible)
            Resume();
        else
            Pause(SceneObject);

        return true;
    }

    public virtual void SetEnable(bool bEnable)
    {
        if (bEnable == mEnable)
            return;

        mEnable = bEnable;
        foreach (var box in SceneObject?.GetAllInChildren<BoxCollider>(includeInactive: true) ?? [])
            box.Enabled = bEnable;
    }

    public virtual bool GetEnable() => mEnable;

    /// <summary>Destroys the object with all that was typed, moved and coloured in it: the next to open the window gets a new one.</summary>
    public virtual void OnDestroy()
    {
        StageObject.Destroy(SceneObject);
        SceneObject = null;
        ClearAllChildren();
    }

    public virtual void Reset()
    {
    }

    public virtual void SetData(object? data) => mData = data;

    public virtual void PostInit()
    {
    }

    public void AddChild(Window child)
    {
        SysUtil.Assert(GetChildWindow(child.Name) is null, $"Already has child using name {child.Name} !");
        child.ParentWindow = this;
        mChildWindows.Add(child);
    }

    public Window? GetChildWindow(string name) => mChildWindows.Find(child => child.Name == name);

    public Window? GetChildWindow(int index) => index >= 0 && index < mChildWindows.Count ? mChildWindows[index] : null;

    public List<Window> GetAllChildren() => mChildWindows;

    public void RemoveChild(Window? child)
    {
        if (child is null)
            return;

        child.OnDestroy();
        mChildWindows.Remove(child);
    }

    public void RemoveChild(string name) => RemoveChild(GetChildWindow(name));

    public void RemoveChild(int index) => RemoveChild(GetChildWindow(index));

    public virtual void ClearAllChildren()
    {
        foreach (var child in mChildWindows)
        {
            child.SceneObject?.SetActive(false);
            child.OnDestroy();
        }

        mChildWindows.Clear();
    }

    /// <summary>The first object of that name in the window, or in the given one.</summary>
    public SceneObject? GetCtrl(string name, Window? parentWindow = null) =>
        (parentWindow ?? this).SceneObject is { } root ? Find(root, name) : null;

    /// <summary>Follows names joined by commas, each looked for at any depth below the one before.</summary>
    public static SceneObject? GetCtrl(SceneObject sceneObject, string names)
    {
        var found = sceneObject;
        foreach (var name in names.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (Find(found, name) is not { } next)
                return null;

            found = next;
        }

        return found;
    }

    protected virtual void HandleVisible(bool bVisible) => SetVisible(bVisible);

    /// <summary>Lets touches pass through, until <see cref="Resume"/>.</summary>
    private protected void PauseTouches()
    {
        foreach (var raycaster in SceneObject?.GetAllInChildren<Raycaster>(includeInactive: true) ?? [])
            Pause(raycaster);
    }

    private protected void Resume()
    {
        foreach (var component in paused)
        {
            if (component)
                component.Enabled = true;
        }

        paused.Clear();
    }

    private static SceneObject? Find(SceneObject root, string name) => root.Name == name ? root : root.FindDeep(name);

    /// <summary>Moves the window with its canvases, models and particles. They come and go, so they are looked up every time.</summary>
    private static void SetLayers(SceneObject window, int layer)
    {
        window.Layer = layer;
        foreach (var canvas in window.GetAllInChildren<Canvas>(includeInactive: true))
            canvas.SceneObject.Layer = layer;
        foreach (var renderer in window.GetAllInChildren<Renderer>(includeInactive: true))
        {
            if (renderer.SceneObject.Layer == UI_ShowLayer || renderer.SceneObject.Layer == UI_HideLayer)
                renderer.SceneObject.Layer = layer;
        }
    }

    private void Pause(SceneObject window)
    {
        foreach (var component in window.GetAllInChildren<Component>(includeInactive: true))
        {
            if (component is Raycaster || (HaveRender && component is Renderer) || (HaveAnimatedImage && component is AnimatedImage))
                Pause(component);
        }
    }

    private void Pause(Component component)
    {
        if (!component.Enabled)
            return;

        component.Enabled = false;
        paused.Add(component);
    }
}
