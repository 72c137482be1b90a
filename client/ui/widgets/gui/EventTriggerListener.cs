using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Passes the touches of one UI object on to whoever registered on it, and remembers the widget that wraps the object.</summary>
public class EventTriggerListener : Behaviour,
    IClickHandler, IPressHandler, IReleaseHandler, IEnterHandler, IExitHandler, ISelectHandler, IUpdateSelectedHandler
{
    public delegate void VoidDelegate(SceneObject go);

    /// <summary>The place is in pixels from the lower left corner of the screen.</summary>
    public delegate void VectorDelegate(SceneObject go, Vector2 position);

    public delegate void Vector2Delegate(SceneObject go, Vector2 delta, Vector2 position);

    public delegate void PointerEvent2Delegate(SceneObject go, PointerEvent e);

    public delegate void BoolDelegate(SceneObject go, bool state);

    protected SceneObject? go;

    public VoidDelegate? onClick;
    public VoidDelegate? onDown;
    public VectorDelegate? onDownPosition;
    public VoidDelegate? onEnter;
    public VoidDelegate? onExit;

    /// <summary>Raised after <see cref="onUp"/> when the finger did not drag.</summary>
    public VoidDelegate? onUpIgnoreDrag;

    public VoidDelegate? onUp;
    public VoidDelegate? onSelect;

    /// <summary>Raised in every frame in which the object is the selected one.</summary>
    public VoidDelegate? onUpdateSelect;

    public VectorDelegate? onClickPosition;

    /// <summary>The widget that registered here.</summary>
    [NoTemplate] public object? parameter;

    [NoTemplate] public PointerEvent? LastPointerEvent;

    /// <summary>The handlers of the object's earlier widgets are gone; the present one's stay.</summary>
    [NoTemplate] public bool IsClearEvent;

    /// <summary>The object's listener, added if it has none.</summary>
    public static EventTriggerListener Get(SceneObject target)
    {
        var listener = target.GetOrAdd<EventTriggerListener>();
        listener.go = target;
        return listener;
    }

    public static EventTriggerListener Get(Transform target) => Get(target.SceneObject);

    /// <summary>Forgets the handlers of touches; those of selection stay.</summary>
    public void ClearAllListener()
    {
        onClick = onDown = onEnter = onExit = onUpIgnoreDrag = onUp = null;
        onDownPosition = onClickPosition = null;
    }

    public virtual void OnClick(PointerEvent e)
    {
        LastPointerEvent = e;
        Chains.Call(onClick, go);
        Chains.Call(onClickPosition, go, e.Position);
    }

    public virtual void OnPress(PointerEvent e)
    {
        LastPointerEvent = e;
        Chains.Call(onDown, go);
        Chains.Call(onDownPosition, go, e.Position);
    }

    public virtual void OnEnter(PointerEvent e)
    {
        LastPointerEvent = e;
        Chains.Call(onEnter, go);
    }

    public virtual void OnExit(PointerEvent e)
    {
        LastPointerEvent = e;
        Chains.Call(onExit, go);
    }

    public virtual void OnRelease(PointerEvent e)
    {
        LastPointerEvent = e;
        Chains.Call(onUp, go);
        if (LastPointerEvent is { IsDragging: false })
            Chains.Call(onUpIgnoreDrag, go);
    }

    public void OnSelect()
    {
        LastPointerEvent = null;
        Chains.Call(onSelect, go);
    }

    public void OnUpdateSelected()
    {
        LastPointerEvent = null;
        Chains.Call(onUpdateSelect, go);
    }
}
