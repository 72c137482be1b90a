namespace Stage;

/// <summary>The handlers of a control's event that comes with a value. One that fails is logged, and the others still run.</summary>
public sealed class Listeners<T>
{
    private Delegate[] handlers = [];

    /// <summary>Adds a handler at the end.</summary>
    public void Add(Action<T> handler) => Add((Delegate)handler);

    /// <summary>Takes out the last handler that equals this one; nothing happens when there is none.</summary>
    public void Remove(Action<T> handler) => Remove((Delegate)handler);

    public void Clear() => handlers = [];

    internal void Add(Delegate handler) => handlers = [.. handlers, handler];

    internal void Remove(Delegate handler)
    {
        var at = Array.LastIndexOf(handlers, handler);
        if (at >= 0)
            handlers = [.. handlers[..at], .. handlers[(at + 1)..]];
    }

    internal void Invoke(Component owner, T value)
    {
        // The array is never changed in place, so handlers may add and remove others.
        foreach (var handler in handlers)
        {
            try
            {
                if (handler is Action<T> withValue)
                    withValue(value);
                else
                    ((Action)handler)();
            }
            catch (Exception e)
            {
                Guard.Report(owner, e);
            }
        }
    }
}
