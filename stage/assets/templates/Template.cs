namespace Stage;

/// <summary>A tree of objects with components and values, written as data, from which instances are made.</summary>
public sealed class Template : StageObject
{
    private readonly TemplateNode[] nodes;

    internal Template(string name, TemplateNode[] nodes, AssetReference[] assets)
    {
        Name = name;
        this.nodes = nodes;
        Assets = assets;
    }

    /// <summary>The assets that the template names; an instance made before they are there shows nothing in their place.</summary>
    public IReadOnlyList<AssetReference> Assets { get; }

    /// <summary>Reads a template. What is wrong in it is logged with file and line, and left out.</summary>
    /// <exception cref="AssetException">It is no JSON at all.</exception>
    public static Template Parse(string json, string name)
    {
        var problems = new List<string>();
        var template = TemplateCompiler.Compile(DataNode.Parse(json, name), name, problems);
        foreach (var problem in problems)
            Log.Error(problem);
        return template;
    }

    /// <summary>Makes an instance. Its components are created when the whole tree stands, with all values and references.</summary>
    public SceneObject Create(SceneObject? parent = null) => CreateAll(parent)[0];

    /// <summary>The plain value that the first component of a type is given; null where the template leaves it as it is.</summary>
    public object? ValueOf<T>(string member) where T : Component =>
        nodes.SelectMany(static node => node.Components).Where(static component => component.Type == typeof(T)).Take(1)
            .SelectMany(static component => component.Settings).Where(setting => setting.Member.Name == member)
            .Select(static setting => setting.Value.Make([])).FirstOrDefault();

    /// <summary>Makes the objects of a scene in the active one.</summary>
    internal void CreateScene() => CreateAll(null);

    private SceneObject[] CreateAll(SceneObject? parent)
    {
        var objects = new SceneObject[nodes.Length];
        for (var i = 0; i < nodes.Length; i++)
            objects[i] = CreateObject(nodes[i], nodes[i].Parent < 0 ? parent : objects[nodes[i].Parent]);
        for (var i = 0; i < nodes.Length; i++)
            SetValues(nodes[i], objects[i], objects);
        // Roots were held back so far: every component now wakes among finished neighbours.
        for (var i = 0; i < nodes.Length; i++)
            if (nodes[i].Parent < 0)
                objects[i].SetActive(nodes[i].IsActive);
        return objects;
    }

    private SceneObject CreateObject(TemplateNode node, SceneObject? parent)
    {
        if (node.Bone is { } bone && parent is not null)
        {
            if (parent.FindDeep(bone) is { } found)
                parent = found;
            else
                Log.Error($"{Name}: {parent.Path} has no bone \"{bone}\"");
        }
        var thing = new SceneObject(node.Name, parent, active: node.Parent >= 0 && node.IsActive, rect: node.Rect is not null)
        {
            Tag = node.Tag,
            IsStatic = node.IsStatic,
        };
        if (node.Layer is { } layer)
            thing.Layer = layer;
        var transform = thing.Transform;
        transform.LocalScale = node.Scale;
        if (!node.Rotation.IsIdentity)
            transform.LocalRotation = node.Rotation;
        transform.LocalPosition = node.Position;
        if (node.Rect is { } rect)
            thing.Rect!.Place(rect);
        foreach (var component in node.Components)
            thing.Add((Component)Activator.CreateInstance(component.Type)!, wake: false);
        if (node.Model?.Asset is Model model && model)
            model.AddTo(thing);
        return thing;
    }

    private void SetValues(TemplateNode node, SceneObject thing, SceneObject[] objects)
    {
        for (var i = 0; i < node.Components.Length; i++)
            foreach (var setting in node.Components[i].Settings)
                Set(thing.Components[i + 1], setting, objects);
    }

    private void Set(Component component, TemplateSetting setting, SceneObject[] objects)
    {
        try
        {
            setting.Member.Set(component, setting.Value.Make(objects));
        }
        catch (Exception e)
        {
            Log.Error($"{Name}: {component.SceneObject.Path} ({component.GetType().Name}) refuses its {setting.Member.Name}: {e.Message}");
        }
    }
}
