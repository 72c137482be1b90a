using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>A list whose entries are copies of its first child, "Template". Entries that were removed are used again.</summary>
/// <remarks>An entry is an active child other than the hidden pool object, below which idle entries wait.</remarks>
[ForScripts]
public class GameUIContainer : GameUIComponent
{
    private const string TEMPLATE = "Template", POOLOBJECT = "pool";
    private const int PoolSize = 200;

    /// <summary>The widgets of the entries that were made for scripts.</summary>
    public Dictionary<SceneObject, GameUIComponent> CacheChildDic = [];

    private readonly LinkedList<SceneObject> mSceneObjectCache = [];
    private readonly List<Transform> childList = [];
    private KeyValuePair<SceneObject, GameUIComponent>[] leftScriptEntries = [];
    private SceneObject? template;
    private Transform? poolTransform, cachedTransform;
    private MemoryPool<GameUIComponent>? childPool;
    private bool _usePool = true, childListDirty;

    /// <summary>Whether removed entries are kept for reuse.</summary>
    public bool UseChildPool
    {
        get => _usePool;
        set
        {
            _usePool = value;
            if (value)
                OpenPool();
            else
                ClosePool();
        }
    }

    public virtual int ChildCount => Entries.Count;

    /// <summary>The object whose children are the entries.</summary>
    protected virtual Transform ContainerTransform => cachedTransform!;

    private List<Transform> Entries
    {
        get
        {
            if (childListDirty)
            {
                childListDirty = false;
                childList.Clear();
                foreach (var child in ContainerTransform)
                {
                    if (child != poolTransform && child.SceneObject.ActiveSelf)
                        childList.Add(child);
                }
            }

            return childList;
        }
    }

    /// <summary>Adds an entry, which may come with the widget that it had before.</summary>
    public SceneObject AddChild()
    {
        var entry = ReusePooled() ?? ReuseIdle() ?? BrixGUITools.AddChild(ContainerTransform.SceneObject, template!);
        entry.SetActive(true);
        childListDirty = true;
        OnAddChild();
        return entry;
    }

    /// <summary>Adds an entry with a widget of that class.</summary>
    public virtual T AddChild<T>() where T : GameUIComponent, new()
    {
        var entry = AddChild();
        if (BrixGuiExtensions.ToGameUIComponentEx<T>(entry) is { } pooled)
            return pooled;
        return Bind<T>(entry);
    }

    /// <summary>Makes a widget for an entry that exists; none when there is no such entry.</summary>
    public T? Make<T>(int idx) where T : GameUIComponent, new() => GetChildByIndex(idx) is { } entry ? Bind<T>(entry.SceneObject) : null;

    public T? GetChild<T>(int idx) where T : GameUIComponent => BrixGuiExtensions.ToGameUIComponentEx<T>(GetChildByIndex(idx)?.SceneObject);

    public virtual Transform? GetChildByIndex(int idx) => idx >= 0 && idx < Entries.Count ? Entries[idx] : null;

    /// <summary>Adds entries at the end, or removes them from the front, until there are that many.</summary>
    public virtual void EnsureSize<T>(int count) where T : GameUIComponent, new()
    {
        for (var n = ChildCount; n < count; n++)
            AddChild<T>();
        for (var n = ChildCount; n > count; n--)
            RemoveChild<T>(0);
        OnAddChild();
    }

    public virtual T? RemoveChild<T>(int idx) where T : GameUIComponent => RemoveChildByIndex(idx) as T;

    /// <summary>Removes an entry and returns its widget, which is disposed.</summary>
    public virtual GameUIComponent? RemoveChildByIndex(int idx) => GetChildByIndex(idx) is { } entry ? DisposeChildScript(entry.SceneObject) : null;

    public virtual void Clear()
    {
        while (ChildCount > 0)
            RemoveChildByIndex(0);
    }

    /// <summary>Adds an entry with a plain widget.</summary>
    public virtual GameUIComponent AddChildToScript()
    {
        var entry = AddChild();
        if (CacheChildDic.TryGetValue(entry, out var pooled))
            return pooled;
        Vacate(entry);
        return CacheChildDic[entry] = Make<GameUIComponent>(entry)!;
    }

    /// <summary>The entry at a place that is counted from 1.</summary>
    public SceneObject? GetChildScript(int idx) => GetChildByIndex(idx - 1)?.SceneObject;

    public virtual void EnsureSizeScript(int count)
    {
        for (var n = ChildCount; n < count; n++)
            AddChildToScript();
        for (var n = ChildCount; n > count; n--)
            RemoveChildByIndex(0);
        OnAddChild();
    }

    /// <summary>Resizes the list and returns the widgets of its entries, which are about to be filled.</summary>
    public GameUIComponent[] LEnsureSize(int count)
    {
        EnsureSizeScript(count);
        GameUIComponent[] rows = [.. Entries.Take(count).Select(entry => CacheChildDic[entry.SceneObject])];
        foreach (var row in rows)
            row.BeginFilling();
        return rows;
    }

    public virtual void ClearScript()
    {
        while (ChildCount > 0)
            RemoveChildByIndex(0);
    }

    public override void Dispose()
    {
        base.Dispose();
        leftScriptEntries = [.. leftScriptEntries, .. CacheChildDic];
        CacheChildDic.Clear();
        childPool?.Dispose();
    }

    /// <summary>Makes the widget the entry's own, after <see cref="Vacate"/>.</summary>
    internal static void Record(SceneObject entry, GameUIComponent widget) => ComParameter.Get(entry).parameter = widget;

    internal override void ReturnToScreen()
    {
        base.ReturnToScreen();
        foreach (var (entry, widget) in leftScriptEntries)
        {
            if (!widget.IsDispose)
                CacheChildDic[entry] = widget;
        }

        leftScriptEntries = [];
        // The pool forgot its widgets when the container was disposed; their objects can be used all the same.
        if (_usePool && poolTransform is not null)
            CollectIdle(poolTransform, 0);
        childListDirty = true;
    }

    protected override void OnInit()
    {
        base.OnInit();
        cachedTransform = sceneObject!.Transform;
        var container = ContainerTransform;
        if (container.ChildCount > 0 && container.Child(0) is { Name: TEMPLATE } first)
        {
            template = first.SceneObject;
            template.SetActive(false);
        }

        if (container.ChildCount > 1 && container.Child(1).Name.StartsWith(POOLOBJECT, StringComparison.Ordinal))
            poolTransform = container.Child(1);
        UseChildPool = _usePool;
    }

    /// <summary>An entry was added, or the container resized.</summary>
    protected virtual void OnAddChild()
    {
    }

    protected GameUIComponent? DisposeChild(SceneObject child) => Remove(child, BrixGuiExtensions.ToGameUIComponentEx(child));

    /// <summary>Removes an entry, whoever made it.</summary>
    protected GameUIComponent? DisposeChildScript(SceneObject child) =>
        CacheChildDic.TryGetValue(child, out var widget) ? Remove(child, widget) : DisposeChild(child);

    private GameUIComponent? Remove(SceneObject entry, GameUIComponent? widget)
    {
        widget?.Dispose();
        childListDirty = true;
        if (!_usePool || !(widget is null ? KeepIdle(entry) : childPool!.Free(widget)))
        {
            Vacate(entry);
            StageObject.Destroy(entry);
            return widget;
        }

        if (widget is not null)
            widget.Visible = false;
        else
            entry.SetActive(false);
        entry.Transform.SetParent(poolTransform, keepWorld: false);
        return widget;
    }

    /// <summary>Lets go of whichever widget the entry has.</summary>
    internal void Vacate(SceneObject entry)
    {
        if (CacheChildDic.Remove(entry, out var plain))
            plain.Retire();
        BrixGuiExtensions.ToGameUIComponentEx(entry)?.Retire();
        entry.Get<ComParameter>()?.parameter = null;
    }

    private bool KeepIdle(SceneObject entry)
    {
        if (mSceneObjectCache.Count >= PoolSize)
            return false;
        mSceneObjectCache.AddLast(entry);
        return true;
    }

    private SceneObject? ReusePooled()
    {
        if (!_usePool || childPool!.Alloc() is not { sceneObject: { IsDestroyed: false } entry } widget)
            return null;
        entry.Transform.SetParent(ContainerTransform, keepWorld: false);
        widget.FromPool = true;
        widget.ReturnToScreen();
        widget.Visible = true;
        return entry;
    }

    private SceneObject? ReuseIdle()
    {
        while (mSceneObjectCache.First is { Value: var entry })
        {
            mSceneObjectCache.RemoveFirst();
            if (!entry)
                continue;
            entry.Transform.SetParent(ContainerTransform, keepWorld: false);
            entry.Transform.LocalPosition = Vector3.Zero;
            entry.Transform.LocalRotation = Quaternion.Identity;
            return entry;
        }

        return null;
    }

    private T Bind<T>(SceneObject entry) where T : GameUIComponent, new()
    {
        // The last one leaves first, so that the new one finds the entry as it was authored.
        Vacate(entry);
        var widget = Make<T>(entry)!;
        Record(entry, widget);
        return widget;
    }

    private void OpenPool()
    {
        childPool = new MemoryPool<GameUIComponent>(PoolSize);
        if (poolTransform is null)
        {
            // What stands in the list already are its first entries.
            poolTransform = new SceneObject($"{POOLOBJECT}_{sceneObject!.Name}", ContainerTransform.SceneObject, active: false, rect: true).Transform;
            return;
        }

        CollectIdle(ContainerTransform, 2);
        CollectIdle(poolTransform, 0);
        childListDirty = true;
    }

    private void ClosePool()
    {
        if (childPool?.Alloc() is { } widget)
        {
            StageObject.Destroy(widget.sceneObject);
            widget.Dispose();
        }

        childPool?.Dispose();
    }

    /// <summary>Parks the children from an index on as idle entries.</summary>
    private void CollectIdle(Transform parent, int from)
    {
        for (var i = from; i < parent.ChildCount;)
        {
            var entry = parent.Child(i).SceneObject;
            if (parent == poolTransform || entry.Transform == poolTransform)
                i++;
            if (entry.Transform == poolTransform || mSceneObjectCache.Contains(entry))
                continue;
            entry.SetActive(false);
            Vacate(entry);
            entry.Transform.SetParent(poolTransform, keepWorld: false);
            mSceneObjectCache.AddLast(entry);
        }
    }
}
