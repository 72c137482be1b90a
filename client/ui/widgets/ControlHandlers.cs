using Stage;

namespace BrixGame;

/// <summary>What one widget has registered on a control, each handler once. The control outlives the widget: entries are used again.</summary>
internal sealed class ControlHandlers<T>(Listeners<T> control)
{
    private readonly List<Action<T>> handlers = [];

    public void Add(Action<T> handler)
    {
        Remove(handler);
        handlers.Add(handler);
        control.Add(handler);
    }

    public void Remove(Action<T> handler)
    {
        handlers.Remove(handler);
        control.Remove(handler);
    }

    /// <summary>Takes the handlers off the control, and remembers them.</summary>
    public void Leave() => handlers.ForEach(control.Remove);

    public void Return()
    {
        Leave();
        handlers.ForEach(control.Add);
    }
}
