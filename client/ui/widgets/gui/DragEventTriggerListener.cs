using Stage;

namespace BrixGame;

/// <summary>Passes the drags of one UI object on to whoever registered on it.</summary>
public class DragEventTriggerListener : Behaviour, IDragBeginHandler, IDragHandler, IDragEndHandler, IDropHandler
{
    /// <summary>The handlers of the object's earlier widgets are gone; the present one's stay.</summary>
    [NoTemplate] public bool IsClearEvent;

    private SceneObject? go;
    private EventTriggerListener.Vector2Delegate? drag;
    private EventTriggerListener.PointerEvent2Delegate? dragPointer, dragStartPointer, dragEndPointer;
    private EventTriggerListener.VectorDelegate? dragStart, dragEnd, drop;

    public event EventTriggerListener.Vector2Delegate? onDrag { add => drag += value; remove => drag -= value; }

    public event EventTriggerListener.PointerEvent2Delegate? onDragPointer { add => dragPointer += value; remove => dragPointer -= value; }

    public event EventTriggerListener.VectorDelegate? onDragStart { add => dragStart += value; remove => dragStart -= value; }

    public event EventTriggerListener.PointerEvent2Delegate? onDragStartPointer { add => dragStartPointer += value; remove => dragStartPointer -= value; }

    public event EventTriggerListener.VectorDelegate? onDragEnd { add => dragEnd += value; remove => dragEnd -= value; }

    public event EventTriggerListener.PointerEvent2Delegate? onDragEndPointer { add => dragEndPointer += value; remove => dragEndPointer -= value; }

    /// <summary>Something that was dragged is let go over the object.</summary>
    public event EventTriggerListener.VectorDelegate? onDrop { add => drop += value; remove => drop -= value; }

    /// <summary>The object's listener, added if it has none.</summary>
    public static DragEventTriggerListener Get(SceneObject target)
    {
        var listener = target.GetOrAdd<DragEventTriggerListener>();
        listener.go = target;
        return listener;
    }

    public static DragEventTriggerListener Get(Transform target) => Get(target.SceneObject);

    /// <summary>Forgets the handlers of drags; those of drops stay.</summary>
    public void ClearAllListener()
    {
        drag = null;
        dragPointer = dragStartPointer = dragEndPointer = null;
        dragStart = dragEnd = null;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        Chains.Call(drag, go, e.Delta, e.Position);
        Chains.Call(dragPointer, go, e);
    }

    public virtual void OnDragBegin(PointerEvent e)
    {
        Chains.Call(dragStart, go, e.Position);
        Chains.Call(dragStartPointer, go, e);
    }

    public virtual void OnDragEnd(PointerEvent e)
    {
        Chains.Call(dragEnd, go, e.Position);
        Chains.Call(dragEndPointer, go, e);
    }

    public virtual void OnDrop(PointerEvent e) => Chains.Call(drop, go, e.Position);
}
