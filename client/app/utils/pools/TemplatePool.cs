using System.Numerics;
using BrixGame;
using Stage;

namespace Utils;

/// <summary>Copies of templates, kept for reuse after they were given back.</summary>
[ForScripts]
public sealed class TemplatePool
{
    private static TemplatePool? _inst;

    private readonly Dictionary<Component, Queue<Component>> _template2objects = [];
    private readonly Dictionary<Component, Component> _object2template = [];

    public static TemplatePool Inst => _inst ??= new TemplatePool();

    public static TemplatePool inst => Inst;

    public T Spawn<T>(T template, Vector3 position = default, Quaternion rotation = default)
        where T : Component
    {
        var idle = getObjectsByTemplate(template);
        T? instance = null;
        // What was idle in a scene that is gone has gone with it.
        while (!instance && idle.TryDequeue(out var next))
            instance = (T)next;

        var isNew = !instance;
        instance = isNew ? Copy(template) : instance!;
        instance.Transform.SetParent(null);
        instance.Transform.LocalPosition = position;
        instance.Transform.LocalRotation = rotation;
        if (!isNew)
            instance.SceneObject.SetActive(true);

        _object2template[instance] = template;
        return instance;
    }

    /// <summary>Takes an instance back. What the pool has not handed out is destroyed.</summary>
    public void Recycle(Component instance)
    {
        if (!_object2template.Remove(instance, out var template))
        {
            StageObject.Destroy(instance.SceneObject);
            return;
        }

        getObjectsByTemplate(template).Enqueue(instance);
        instance.Transform.SetParent(null);
        instance.SceneObject.SetActive(false);
    }

    /// <summary>How many instances of the template are idle.</summary>
    public int Count(Component template) => _template2objects.TryGetValue(template, out var idle) ? idle.Count : 0;

    public Queue<Component> getObjectsByTemplate(Component template)
    {
        if (!_template2objects.TryGetValue(template, out var idle))
            _template2objects[template] = idle = new Queue<Component>();

        return idle;
    }

    /// <summary>Forgets all instances, idle or not, and leaves them as they are.</summary>
    public void Clear()
    {
        _template2objects.Clear();
        _object2template.Clear();
    }

    // The same component of the copied object.
    private static T Copy<T>(T template)
        where T : Component
    {
        var place = 0;
        while (template.SceneObject.Components[place] != template)
            place++;

        return (T)template.SceneObject.Clone().Components[place];
    }
}
