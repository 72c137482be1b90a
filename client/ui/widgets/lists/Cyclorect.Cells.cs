using Stage;
using Utils;

namespace BrixGame;

/// <content>Cells are copies of the template, each with a widget. Those that were given back wait below a hidden object.</content>
public abstract partial class Cyclorect
{
    private const string TEMPLATE = "Template", POOLOBJECT = "pool";
    private const int PoolSize = 25;

    [NoTemplate] public CreateUIComponent? createComponent;

    private readonly Dictionary<SceneObject, GameUIComponent> CacheChildDic = [];
    private VoidDelegate? UpdateListener;
    private bool _usePool = true;
    private MemoryPool<GameUIComponent>? childPool;
    private Transform? poolTransform, cachedTransform;
    private SceneObject? template;

    /// <summary>Whether cells that are given back are kept for reuse.</summary>
    [NoTemplate]
    public bool UseChildPool
    {
        get => _usePool;
        set
        {
            _usePool = value;
            if (value)
            {
                childPool = new MemoryPool<GameUIComponent>(PoolSize);
                poolTransform ??= new SceneObject(POOLOBJECT, ContainerTransform.SceneObject, active: false, rect: true).Transform;
                return;
            }

            if (childPool?.Alloc() is { } widget)
            {
                Destroy(widget.sceneObject);
                widget.Dispose();
            }

            childPool?.Dispose();
        }
    }

    public virtual Transform ContainerTransform => cachedTransform ?? Transform;

    /// <summary>Finds the template and opens the pool. The owner calls it once, after the content is set.</summary>
    public void OnInit()
    {
        var first = FirstChildOf(Transform);
        if ((first?.Name == TEMPLATE ? first : FirstChildOf(first)) is not { Name: TEMPLATE } found)
            return;
        template = found.SceneObject;
        template.SetActive(false);
        (oldContentX, oldContentY) = (Content!.AnchoredPosition.X, Content.AnchoredPosition.Y);
        cachedTransform = found.Parent;
        UseChildPool = _usePool;
    }

    public void SetUpdateListener(VoidDelegate? listener) => UpdateListener = listener;

    /// <summary>A new widget on a cell; it belongs to no screen.</summary>
    public T Make<T>(SceneObject cell) where T : GameUIComponent, new() => (T)Make(cell, new T());

    public GameUIComponent Make(SceneObject cell, GameUIComponent widget)
    {
        widget.BecomeEntry();
        widget.Init(cell);
        return widget;
    }

    /// <summary>Adds a cell at the end.</summary>
    public SceneObject AddChild()
    {
        if (_usePool && childPool?.Alloc() is { sceneObject: { IsDestroyed: false } cell } widget)
        {
            cell.Transform.SetParent(ContainerTransform, keepWorld: false);
            widget.FromPool = true;
            // A widget from before the list was cleared is another owner's: the cell gets a new one.
            if (CacheChildDic.ContainsKey(cell))
            {
                widget.ReturnToScreen();
                widget.Visible = true;
            }

            cell.SetActive(true);
            return cell;
        }

        var copy = BrixGUITools.AddChild(ContainerTransform.SceneObject, template ?? throw new InvalidOperationException($"{SceneObject.Path} has no {TEMPLATE}"));
        copy.SetActive(true);
        return copy;
    }

    /// <summary>Adds a cell at the end, and answers its widget.</summary>
    public virtual GameUIComponent AddChildToScript()
    {
        var cell = AddChild();
        if (!CacheChildDic.TryGetValue(cell, out var widget))
            CacheChildDic[cell] = widget = createComponent?.Invoke(cell) ?? Make<GameUIComponent>(cell);
        return widget;
    }

    /// <summary>Adds a cell at the end that shows the entry of that index.</summary>
    public RectTransform InstantiateNextItem(int index)
    {
        var widget = AddChildToScript();
        SendMessageToNewObject(widget, index);
        return widget.sceneObject!.UseRect();
    }

    /// <summary>Lets a cell show an entry. If that fails, it is logged, and the list goes on.</summary>
    public void SendMessageToNewObject(GameUIComponent widget, int index)
    {
        widget.BeginFilling();
        try
        {
            UpdateListener?.Invoke(widget, index + 1);
        }
        catch (Exception e)
        {
            Log.Error($"{SceneObject.Path}, entry {index + 1}: {e}");
        }
    }

    public void ReturnObjectAndSendMessage(RectTransform cell) => DisposeChildScript(cell.SceneObject);

    /// <summary>Takes a cell out of the content at once, and answers its disposed widget; none for what is no cell.</summary>
    public GameUIComponent? DisposeChildScript(SceneObject cell)
    {
        if (!CacheChildDic.TryGetValue(cell, out var widget))
            return null;
        widget.Dispose();
        if (_usePool && childPool!.Free(widget))
        {
            cell.Transform.SetParent(poolTransform, keepWorld: false);
            widget.Visible = false;
        }
        else
        {
            CacheChildDic.Remove(cell);
            // This takes it out of its parent's children here and now.
            Destroy(cell);
        }

        return widget;
    }

    private static Transform? FirstChildOf(Transform? parent) => parent?.ChildCount > 0 ? parent.Child(0) : null;

    private List<RectTransform> Cells() => [.. Enumerable.Range(0, ContainerTransform.ChildCount).Select(CellAt).OfType<RectTransform>()];

    private RectTransform? FirstCell()
    {
        for (var i = 0; i < ContainerTransform.ChildCount; i++)
        {
            if (CellAt(i) is { } cell)
                return cell;
        }

        return null;
    }

    private RectTransform? LastCell()
    {
        for (var i = ContainerTransform.ChildCount - 1; i >= 0; i--)
        {
            if (CellAt(i) is { } cell)
                return cell;
        }

        return null;
    }

    /// <summary>None for the template, the pool and whatever else stands between the cells.</summary>
    private RectTransform? CellAt(int place) =>
        ContainerTransform.Child(place) is RectTransform child && CacheChildDic.ContainsKey(child.SceneObject) ? child : null;
}
