using System.Numerics;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>A seed or tool on a panel that the player drags over the farm. The panel decides what the drag does.</summary>
[ForScripts]
public abstract class DragItem : GameUIComponent
{
    protected GameUIComponent? drag;

    /// <summary>The finger has moved: by how many pixels, and which item it drags.</summary>
    public SafeAction<Vector2, GameUIComponent?> SyncDragPos;

    /// <summary>A drag has begun: the first step in pixels, the place on the screen, the item.</summary>
    public SafeAction<Vector2, Vector2, GameUIComponent?> SyncOnDragStart;

    public SafeAction<GameUIComponent?, Vector2> SyncOnDragEnd;

    /// <summary>Whether the present drag scrolls the panel's list instead of moving the item.</summary>
    public SafeFunc<bool> IsValidDargFun;

    private bool isLed;

    /// <summary>The id of the child that takes the drags; empty for the item itself.</summary>
    protected abstract string DragStr { get; }

    /// <summary>Lets the panel lead the item's drags.</summary>
    public virtual void UpdateInfo(OperationBase operation)
    {
        RegiestEvent();
        SyncDragPos += operation.OnDrag;
        SyncOnDragStart += operation.OnDragStart;
        SyncOnDragEnd += operation.OnDragEnd;
        IsValidDargFun += operation.IsValidDarg;
    }

    public bool IsValidDarg() => IsValidDargFun.SafeInvoke();

    /// <summary>The object's next widget clears away the handlers of drags, but not that of drops.</summary>
    public override void Dispose()
    {
        if (isLed)
            drag!.RemoveOnDropCallBack(OnDragEnd);
        base.Dispose();
    }

    /// <summary>A new object that looks like the item.</summary>
    public SceneObject CreateCopy() => sceneObject!.Clone();

    /// <summary>The item lies in its place again after a drag.</summary>
    public virtual void OnDragEndShow()
    {
    }

    /// <summary>The floating copy is picked up.</summary>
    public virtual void InDragShow()
    {
    }

    /// <summary>The floating copy is put away.</summary>
    public virtual void InDragShowEnd()
    {
    }

    /// <summary>The floating copy has done its work once, such as sown one plot.</summary>
    public virtual void UpdateOperOnce()
    {
    }

    /// <summary>The floating copy takes the look of the item that is dragged.</summary>
    public abstract void CopyFrom(DragItem? item);

    protected override void OnInit()
    {
        base.OnInit();
        drag = DragStr.Length > 0 ? Make<GameUIComponent>(DragStr) : this;
    }

    protected virtual void OnDrag(SceneObject go, Vector2 delta, Vector2 position) => SyncDragPos.SafeInvoke(delta, this);

    protected virtual void OnDragStart(SceneObject go, PointerEvent e) => SyncOnDragStart.SafeInvoke(e.Delta, e.Position, this);

    protected virtual void OnDragEnd(SceneObject go, Vector2 delta) => SyncOnDragEnd.SafeInvoke(this, delta);

    private void RegiestEvent()
    {
        if (drag is null)
            return;
        isLed = true;
        drag.RemoveDragCallBack(OnDrag);
        drag.AddDragCallBack(OnDrag);
        drag.RemoveDragStartPointerCallBack(OnDragStart);
        drag.AddDragStartPointerCallBack(OnDragStart);
        drag.RemoveDragEndCallBack(OnDragEnd);
        drag.AddDragEndCallBack(OnDragEnd);
        drag.RemoveOnDropCallBack(OnDragEnd);
        drag.AddOnDropCallBack(OnDragEnd);
    }
}
