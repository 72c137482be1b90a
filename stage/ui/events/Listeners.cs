namespace Stage;

/// <summary>The handlers of a control's event. One that fails is logged, and the others still run.</summary>
public sealed class Listeners
{
    private readonly Listeners<bool> inner = new();

    public void Add(Action handler) => inner.Add(handler);

    public void Remove(Action handler) => inner.Remove(handler);

    public void Clear() => inner.Clear();

    internal void Invoke(Component owner) => inner.Invoke(owner, true);
}
