namespace BrixEngine.Implement;

/// <summary>An engine object made of plain components, to which it passes on its start, its updates and its end.</summary>
public class ComponentObject
{
    private static long msGUID;

    private readonly List<BrixBaseComponent> mListComponent = [];

    /// <summary>Unique within the run; the first object has 1.</summary>
    public long GUID { get; } = ++msGUID;

    /// <summary>The object's component of the type, made when it is missing.</summary>
    public static T Add<T>(ComponentObject owner)
        where T : BrixBaseComponent, new() => owner.GetComponent<T>() ?? owner.AddComponent<T>();

    /// <summary>Switches a component. Switching on makes it when it is missing.</summary>
    public static void EnableComponent<T>(ComponentObject owner, bool bEnable)
        where T : BrixBaseComponent, new()
    {
        if ((bEnable ? Add<T>(owner) : owner.GetComponent<T>()) is { } component)
            component.Enable = bEnable;
    }

    public void EnableComponent<T>(bool bEnable)
        where T : BrixBaseComponent, new() => EnableComponent<T>(this, bEnable);

    /// <summary>Attaches the component. It is not started.</summary>
    public void AddComponent(BrixBaseComponent component)
    {
        component.Owner = this;
        mListComponent.Add(component);
    }

    public T AddComponent<T>()
        where T : BrixBaseComponent, new()
    {
        var component = new T();
        AddComponent(component);
        return component;
    }

    /// <summary>The first component of the type.</summary>
    public T? GetComponent<T>()
        where T : BrixBaseComponent
    {
        foreach (var component in mListComponent)
        {
            if (component is T found)
                return found;
        }

        return null;
    }

    public T[] GetComponents<T>()
        where T : BrixBaseComponent => [.. mListComponent.OfType<T>()];

    public int GetComponentCount() => mListComponent.Count;

    public BrixBaseComponent? GetComponentByIndex(int index) =>
        index >= 0 && index < mListComponent.Count ? mListComponent[index] : null;

    /// <summary>Takes the component off without telling it.</summary>
    public void DelComponent(BrixBaseComponent component) => mListComponent.Remove(component);

    /// <summary>Takes the component off without telling it.</summary>
    public void DelComponentByIndex(int index)
    {
        if (index >= 0 && index < mListComponent.Count)
            mListComponent.RemoveAt(index);
    }

    /// <summary>Updates the enabled components, those included that are added meanwhile, and drops the ones whose life is over.</summary>
    public virtual void Update()
    {
        for (var index = 0; index < mListComponent.Count;)
        {
            var component = mListComponent[index];
            if (component.Enable)
                component.Update();

            if (!component.LifeOver)
            {
                index++;
                continue;
            }

            mListComponent.Remove(component);
            component.OnDestroy();
        }
    }

    public virtual void Start()
    {
        for (var index = 0; index < mListComponent.Count; index++)
            mListComponent[index].Start();
    }

    public virtual void OnDestroy()
    {
        for (var index = 0; index < mListComponent.Count; index++)
            mListComponent[index].OnDestroy();

        ClearList();
    }

    public virtual void ClearList() => mListComponent.Clear();
}
