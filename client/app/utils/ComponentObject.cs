using BrixGame;

namespace Utils;

/// <summary>An object made of parts that are found by their type, and that start, update and end with it.</summary>
[ForScripts]
public class ComponentObject
{
    private List<ComponentObject> childs = [];

    /// <summary>Makes a part and adds it. It is not started.</summary>
    public T AddComponent<T>()
        where T : ComponentObject, new()
    {
        var child = new T();
        childs.Add(child);
        return child;
    }

    public T? GetComponent<T>()
        where T : ComponentObject => childs.OfType<T>().FirstOrDefault();

    public T[] GetComponents<T>()
        where T : ComponentObject => [.. childs.OfType<T>()];

    /// <summary>Removes the first part of the type without disposing it.</summary>
    public void RemoveComponent<T>()
        where T : ComponentObject
    {
        if (GetComponent<T>() is { } child)
            childs.Remove(child);
    }

    public virtual void Start() => childs.ForEach(static child => child.Start());

    public virtual void Update() => childs.ForEach(static child => child.Update());

    public virtual void Dispose()
    {
        childs.ForEach(static child => child.Dispose());
        childs = [];
    }
}
