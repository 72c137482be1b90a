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

    public virtual void Start() => ForEach(static child => child.Start());

    public virtual void Update() => ForEach(static child => child.Update());

    public virtual void Dispose()
    {
        ForEach(static child => child.Dispose());
        childs = [];
    }

    /// <summary>A part may add others, which then have their turn too, or take itself off.</summary>
    private void ForEach(Action<ComponentObject> turn)
    {
        for (var i = 0; i < childs.Count;)
        {
            var child = childs[i];
            turn(child);
            if (childs.ElementAtOrDefault(i) == child)
                i++;
        }
    }
}
