namespace Stage;

/// <summary>A thing in the scene: a name, a place in the tree, and components that make it something.</summary>
public sealed class SceneObject : StageObject
{
    private readonly List<Component> components = [];
    private string name;
    private bool activeSelf;

    /// <summary>Makes an object with nothing but its transform, in the active scene unless it has a parent.</summary>
    public SceneObject(string name = "", SceneObject? parent = null, bool active = true, bool rect = false)
    {
        this.name = name;
        activeSelf = active;
        Transform = rect ? new RectTransform() : new Transform();
        Transform.Attach(this);
        components.Add(Transform);
        if (parent)
        {
            Layer = parent!.Layer;
            Transform.SetParent(parent.Transform, keepWorld: false);
        }
        else
        {
            Scenes.Active.Add(this);
            ActiveInHierarchy = active;
        }
        LiveCount++;
    }

    /// <summary>How many objects live in all scenes.</summary>
    public static int LiveCount { get; private set; }

    public override string Name { get => name; set => name = value; }

    public Transform Transform { get; private set; }

    /// <summary>The transform of a UI object; null for others.</summary>
    public RectTransform? Rect => Transform as RectTransform;

    public int Layer { get; set; }

    public string Tag { get; set; } = "";

    public bool IsStatic { get; set; }

    /// <summary>The object's own switch, whatever its ancestors say.</summary>
    public bool ActiveSelf => activeSelf;

    /// <summary>Whether the object and all its ancestors are active.</summary>
    public bool ActiveInHierarchy { get; private set; }

    public SceneObject? Parent => Transform.Parent?.SceneObject;

    /// <summary>The scene of the object's root.</summary>
    public Scene Scene => Transform.Root.OwnScene ?? Scenes.Persistent;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The same list, for loops that must not allocate.</summary>
    internal List<Component> ComponentList => components;

    /// <summary>The names from the root down, joined by "/".</summary>
    public string Path => Transform.Parent is { } parent ? parent.SceneObject.Path + "/" + name : name;

    public void SetActive(bool active)
    {
        if (activeSelf == active || IsDestroyed)
            return;
        activeSelf = active;
        RefreshActive();
        Transform.Parent?.ChildrenChanged();
    }

    /// <summary>Sets the layer of the object and everything below it.</summary>
    public void SetLayerDeep(int layer)
    {
        Layer = layer;
        foreach (var child in Transform)
            child.SceneObject.SetLayerDeep(layer);
    }

    /// <summary>Keeps the object's whole tree when scenes are replaced.</summary>
    public void KeepAcrossScenes()
    {
        if (!IsDestroyed)
            Scenes.Persistent.Add(Transform.Root.SceneObject);
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    /// <summary>The first component of the type, which may be an interface; null when there is none.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in components)
            if (type.IsInstanceOfType(component))
                return component;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first component of the type on the object or below it, depth first.</summary>
    public T? GetInChildren<T>(bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in Transform)
            if (child.SceneObject.GetInChildren<T>(includeInactive) is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of the type on the object or above it.</summary>
    public T? GetInParents<T>(bool includeInactive = false) where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if ((includeInactive || at.ActiveInHierarchy) && at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All components of the type on the object and below it, in the order of the hierarchy.</summary>
    public List<T> GetAllInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, includeInactive);
        return found;
    }

    public void GetAllInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (!includeInactive && !ActiveInHierarchy)
            return;
        foreach (var component in components)
            if (component is T match)
                found.Add(match);
        foreach (var child in Transform)
            child.SceneObject.GetAllInChildren(found, includeInactive);
    }

    public List<T> GetAll<T>() where T : class => [.. components.OfType<T>()];

    /// <summary>The child at a path of names below the object ("bones/arm"), inactive ones included.</summary>
    public SceneObject? Child(string path, char separator = '/')
    {
        var at = this;
        foreach (var part in path.AsSpan().Split(separator))
        {
            at = at.DirectChild(path.AsSpan(part));
            if (at is null)
                return null;
        }
        return at;
    }

    /// <summary>The first object of the name below this one, depth first, inactive ones included.</summary>
    public SceneObject? FindDeep(string wanted)
    {
        foreach (var child in Transform)
        {
            if (child.SceneObject.name == wanted)
                return child.SceneObject;
            if (child.SceneObject.FindDeep(wanted) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>The active object of that name, or at that path from a root ("UI Root/Panel"), in any loaded scene.</summary>
    public static SceneObject? Find(string path)
    {
        foreach (var scene in Scenes.All)
            foreach (var root in scene.Roots)
                if (root.FindActive(path) is { } found)
                    return found;
        return null;
    }

    /// <summary>All components of the type in the loaded scenes.</summary>
    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in Scenes.All)
            foreach (var root in scene.Roots)
                root.GetAllInChildren(found, includeInactive);
        return found;
    }

    /// <summary>A deep copy with all component values; references inside the tree point into the copy.</summary>
    public SceneObject Clone(SceneObject? parent = null, bool keepWorld = false) => Cloner.Clone(this, parent, keepWorld);

    internal void Remove(Component component) => components.Remove(component);

    /// <summary>Adds a component that was made elsewhere; it comes alive if the object is active.</summary>
    internal Component Add(Component component, bool wake = true)
    {
        if (IsDestroyed)
            throw new InvalidOperationException($"{Path} is destroyed");
        component.Attach(this);
        components.Add(component);
        if (wake && ActiveInHierarchy)
            component.ApplyState();
        return component;
    }

    /// <summary>Gives a plain object a rectangle; its place in the tree stays.</summary>
    public RectTransform UseRect()
    {
        if (Transform is RectTransform already)
            return already;
        var rect = new RectTransform();
        rect.Attach(this);
        rect.TakeOver(Transform);
        Transform = rect;
        components[0] = rect;
        return rect;
    }

    /// <summary>Works out anew whether the tree is active, and tells its components.</summary>
    internal void RefreshActive()
    {
        var active = activeSelf && (Transform.Parent?.SceneObject.ActiveInHierarchy ?? true);
        if (active == ActiveInHierarchy || IsDestroyed)
            return;
        ActiveInHierarchy = active;
        // By index: what a callback adds has come alive by itself. When one takes something away, the walk begins again, for nobody is told twice.
        for (var i = 0; i < components.Count && ActiveInHierarchy == active && !IsDestroyed; i++)
        {
            var component = components[i];
            component.ApplyState();
            if (i >= components.Count || components[i] != component)
                i = -1;
        }
        for (var i = 0; i < Transform.ChildCount && ActiveInHierarchy == active; i++)
        {
            var child = Transform.Child(i);
            child.SceneObject.RefreshActive();
            if (i >= Transform.ChildCount || Transform.Child(i) != child)
                i = -1;
        }
    }

    internal void TellParentChanged()
    {
        foreach (var component in components)
            component.OnParentChanged();
        foreach (var child in Transform)
            child.SceneObject.TellParentChanged();
    }

    internal void TellRectChanged()
    {
        for (var i = 1; i < components.Count; i++)
            if (components[i].IsCreated)
                components[i].OnRectChanged();
    }

    internal override void Bury(bool atOnce)
    {
        // The whole tree is gone before anybody is told: no callback can destroy a part of it again, or move one out of it.
        var dead = new List<Component>();
        MarkDestroyed(dead);
        foreach (var component in dead)
            component.End();
        Transform.Leave();
        for (var i = dead.Count - 1; i >= 0; i--)
        {
            if (atOnce)
                dead[i].Free();
            else
                Graveyard.Add(dead[i]);
        }
    }

    /// <summary>Collects the components in the order in which they are told: children first, and the last added first.</summary>
    private void MarkDestroyed(List<Component> dead)
    {
        if (IsDestroyed)
            return;
        (IsDestroyed, ActiveInHierarchy) = (true, false);
        LiveCount--;
        foreach (var child in Transform)
            child.SceneObject.MarkDestroyed(dead);
        for (var i = components.Count - 1; i >= 0; i--)
        {
            components[i].IsDestroyed = true;
            dead.Add(components[i]);
        }
    }

    private SceneObject? DirectChild(ReadOnlySpan<char> wanted)
    {
        foreach (var child in Transform)
            if (wanted.SequenceEqual(child.SceneObject.name))
                return child.SceneObject;
        return null;
    }

    private SceneObject? FindActive(string path)
    {
        if (!ActiveInHierarchy)
            return null;
        if (name == path)
            return this;
        // A path counts from a root; a plain name is found at any depth.
        if (path.StartsWith(name, StringComparison.Ordinal) && path.Length > name.Length && path[name.Length] == '/'
            && Child(path[(name.Length + 1)..]) is { ActiveInHierarchy: true } below)
            return below;
        foreach (var child in Transform)
            if (child.SceneObject.FindActive(path) is { } found)
                return found;
        return null;
    }
}
