/*
 * Registers and removes handlers on two listeners of the object, one for touches and one for
 * drags, which several widgets may use in turn. The Add methods go through PointerListener or
 * DragListener, where CheckListener may first wipe what earlier widgets have left; the Remove
 * methods use the cached listener directly. A widget that leaves only sets IsClearEvent to false
 * in LeaveListeners, which lets a new widget's first registration, or DropHandlers, clear the
 * handlers.
 */
using static BrixGame.EventTriggerListener;

namespace BrixGame;

/// <content>The touches and drags of the object. A handler that is added twice is called twice, but for clicks.</content>
public partial class GameUIComponent
{
    private EventTriggerListener? mCacheEventTriggerlistener;
    private DragEventTriggerListener? mCacheDragEventTriggerListener;

    // Since the widget was last disposed.
    private bool hasRegistered;

    /// <summary>Whether this widget has registered for touches before.</summary>
    public bool FirstLoadClearListener { get; set; }

    /// <summary>Whether this widget has registered for drags before.</summary>
    public bool FirstLoadClearDragListener { get; set; }

    /// <summary>
    /// Fetched on first use and then kept, so the widget must be bound to its object before a
    /// handler is added or removed.
    /// </summary>
    private EventTriggerListener CacheEventTriggerlistener => mCacheEventTriggerlistener ??= EventTriggerListener.Get(sceneObject!);

    private DragEventTriggerListener CacheDragEventTriggerListener => mCacheDragEventTriggerListener ??= DragEventTriggerListener.Get(sceneObject!);

    public virtual void AddClickCallBack(VoidDelegate callback)
    {
        // The listener comes first, because fetching it here may clear all handlers. Removing an
        // absent delegate does nothing, so adding the same one twice leaves a single entry, now
        // the last.
        var listener = PointerListener(asOwner: true);
        listener.onClick -= callback;
        listener.onClick += callback;
    }

    /// <summary>
    /// Goes past CheckListener: a removal neither wipes earlier handlers nor counts as a
    /// registration.
    /// </summary>
    public virtual void RemoveClickCallBack(VoidDelegate callback) => CacheEventTriggerlistener.onClick -= callback;

    public virtual void AddClickCallBackPosition(VectorDelegate callback)
    {
        var listener = PointerListener(asOwner: true);
        listener.onClickPosition -= callback;
        listener.onClickPosition += callback;
    }

    /// <summary>
    /// Entering and leaving do not claim the object: the listener's parameter stays as it was.
    /// </summary>
    public virtual void AddOverCallBack(VoidDelegate callback) => PointerListener(asOwner: false).onEnter += callback;

    public void RemoveOverCallBack(VoidDelegate callback) => CacheEventTriggerlistener.onEnter -= callback;

    public void AddOnPointerExit(VoidDelegate callback) => PointerListener(asOwner: false).onExit += callback;

    public void RemoveOnPointerExit(VoidDelegate callback) => CacheEventTriggerlistener.onExit -= callback;

    public void AddPressDownCallBack(VoidDelegate callback) => PointerListener(asOwner: true).onDown += callback;

    public void RemovePressDownCallBack(VoidDelegate callback) => CacheEventTriggerlistener.onDown -= callback;

    public void AddPressDownPositionCallBack(VectorDelegate callback) => PointerListener(asOwner: true).onDownPosition += callback;

    public void RemovePressDownPositionCallBack(VectorDelegate callback) => CacheEventTriggerlistener.onDownPosition -= callback;

    public void AddPressUpCallBack(VoidDelegate callback) => PointerListener(asOwner: true).onUp += callback;

    public void RemovePressUpCallBack(VoidDelegate callback) => CacheEventTriggerlistener.onUp -= callback;

    public void AddPressUpIgnoreDragCallBack(VoidDelegate callback) => PointerListener(asOwner: true).onUpIgnoreDrag += callback;

    public void RemovePressUpIgnoreDragCallBack(VoidDelegate callback) => CacheEventTriggerlistener.onUpIgnoreDrag -= callback;

    /// <summary>
    /// Drags have flags of their own: the first drag handler clears old drag handlers only, and
    /// leaves touches alone.
    /// </summary>
    public void AddDragCallBack(Vector2Delegate callback) => DragListener().onDrag += callback;

    public void RemoveDragCallBack(Vector2Delegate callback) => CacheDragEventTriggerListener.onDrag -= callback;

    public void AddDragPointerCallBack(PointerEvent2Delegate callback) => DragListener().onDragPointer += callback;

    public void RemoveDragPointerCallBack(PointerEvent2Delegate callback) => CacheDragEventTriggerListener.onDragPointer -= callback;

    public void AddDragStartCallBack(VectorDelegate callback) => DragListener().onDragStart += callback;

    public void RemoveDragStartCallBack(VectorDelegate callback) => CacheDragEventTriggerListener.onDragStart -= callback;

    public void AddDragStartPointerCallBack(PointerEvent2Delegate callback) => DragListener().onDragStartPointer += callback;

    public void RemoveDragStartPointerCallBack(PointerEvent2Delegate callback) => CacheDragEventTriggerListener.onDragStartPointer -= callback;

    public void AddDragEndCallBack(VectorDelegate callback) => DragListener().onDragEnd += callback;

    public void RemoveDragEndCallBack(VectorDelegate callback) => CacheDragEventTriggerListener.onDragEnd -= callback;

    public void AddDragEndPointerCallBack(PointerEvent2Delegate callback) => DragListener().onDragEndPointer += callback;

    public void RemoveDragEndPointerCallBack(PointerEvent2Delegate callback) => CacheDragEventTriggerListener.onDragEndPointer -= callback;

    public void AddOnDropCallBack(VectorDelegate callback) => DragListener().onDrop += callback;

    public void RemoveOnDropCallBack(VectorDelegate callback) => CacheDragEventTriggerListener.onDrop -= callback;

    /// <summary>The listener for a registration.</summary>
    /// <param name="asOwner">Whether the object shall lead back to this widget.</param>
    protected EventTriggerListener PointerListener(bool asOwner)
    {
        var listener = CacheEventTriggerlistener;
        CheckListener(listener);
        // Set anew at each such registration, so of two widgets on one object the later to
        // register is found.
        if (asOwner)
            listener.parameter = this;
        return listener;
    }

    private DragEventTriggerListener DragListener()
    {
        var listener = CacheDragEventTriggerListener;
        CheckListener(listener);
        return listener;
    }

    /// <summary>The first registration of a new widget removes what the object's earlier widgets have left.</summary>
    private void CheckListener(EventTriggerListener listener)
    {
        // Both flags must be false. Say A has registered and left, so IsClearEvent is false: B's
        // first handler clears A's and sets it to true, and B's second clears nothing. Had A not
        // left, IsClearEvent would still be true, and the handlers of both would stand side by
        // side.
        if (!FirstLoadClearListener && !listener.IsClearEvent)
        {
            listener.ClearAllListener();
            listener.IsClearEvent = true;
        }

        // Set even when nothing was cleared, so that this widget's next call does not wipe what it
        // has just added.
        FirstLoadClearListener = hasRegistered = true;
    }

    private void CheckListener(DragEventTriggerListener listener)
    {
        if (!FirstLoadClearDragListener && !listener.IsClearEvent)
        {
            listener.ClearAllListener();
            listener.IsClearEvent = true;
        }

        FirstLoadClearDragListener = hasRegistered = true;
    }

    /// <summary>Removes the handlers of a widget that has left them, unless somebody has registered since.</summary>
    private void DropHandlers()
    {
        // Looks at the field, not the property, so a widget that never used its listener does not
        // fetch one. True means that the handlers are in use, perhaps by a successor, and they
        // stay.
        if (mCacheEventTriggerlistener is { IsClearEvent: false } touches)
            touches.ClearAllListener();
        if (mCacheDragEventTriggerListener is { IsClearEvent: false } drags)
            drags.ClearAllListener();
    }

    /// <summary>Lets the next widget of the object remove this one's handlers.</summary>
    private void LeaveListeners()
    {
        // One that was only brought back has done so before, and the handlers on the object may be its successor's by now.
        if (!hasRegistered)
            return;
        hasRegistered = false;
        // The widget's own FirstLoad flags stay true: if it registers again, its new handlers join
        // the old ones instead of clearing them. Empty resets those flags where a fresh start is
        // wanted.
        mCacheDragEventTriggerListener?.IsClearEvent = false;
        mCacheEventTriggerlistener?.IsClearEvent = false;
    }
}
