using System.Numerics;
using BrixEngine;
using Stage;
using Utils;

namespace BrixGame;

/// <summary>
/// A panel of seeds or tools. A copy of the item that the player drags floats above the finger, and every step of the
/// finger is a stroke over the farm.
/// </summary>
[ForScripts]
public partial class OperationBase : GameUIComponent
{
    private const float ReturnTime = 0.2f;

    /// <summary>The id of the tray that holds the items; set before <see cref="FakeOnInit"/>.</summary>
    public string DragItemRootStr = "";

    /// <summary>The finger has moved over the farm: from one point of the map to another.</summary>
    public SafeAction<Vector3, Vector3> CheckDragEvent;

    /// <summary>An item was picked up. Argument: its parameter.</summary>
    public SafeAction<object?> StartDragEvent;

    /// <summary>From the floating copy to the finger, in canvas units.</summary>
    public Vector2 StartOffset;

    private Vector2 saveDragItemRootPos;
    private TweenPosition? tweenPosition;
    private bool isDraging;

    // The copy that floats; there is one for all fingers.
    private DragItem? dragItem;

    // The items whose places on the tray are empty, and the one of them to which the copy glides back.
    private readonly List<DragItem> carried = [];
    private DragItem? returning;

    public GameUIComponent? DragRoot { get; private set; }

    public GameImage? DragItemRoot { get; private set; }

    /// <summary>Whether the tray is out of sight, although the panel is not hidden: a drag goes on.</summary>
    public bool IsInDragItemRootHide { get; private set; }

    /// <summary>Finds the tray.</summary>
    public virtual void FakeOnInit()
    {
        DragRoot = this;
        DragItemRoot = Make<GameImage>(DragItemRootStr);
    }

    /// <summary>Makes the floating copy for items that look like this one.</summary>
    public void CreateCopyCompoent<T>(T template) where T : DragItem, new()
    {
        var copy = template.CreateCopy();
        copy.Transform.SetParent(DragRoot!.sceneObject!.Transform, keepWorld: false);
        copy.Transform.LocalScale = Vector3.One;
        var rect = copy.UseRect();
        rect.Pivot = rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f);

        dragItem = Make<T>(copy);
        tweenPosition = copy.Add<TweenPosition>();
        tweenPosition.Enabled = false;
        Park();
    }

    /// <summary>Leaves the panel as it was found: its objects serve the next screen of the kind.</summary>
    public override void Dispose()
    {
        base.Dispose();
        StageObject.Destroy(dragItem?.sceneObject);
    }

    /// <param name="delta">The finger's first step in pixels.</param>
    /// <param name="position">The finger's place on the screen.</param>
    public virtual void OnDragStart(Vector2 delta, Vector2 position, GameUIComponent? item)
    {
        if (StartsScrolling(delta) || dragItem is null)
            return;

        // The first step is told again as a move, and a fast finger has gone far in it.
        if (Widget!.TryScreenToLocal(position - delta, FrameMgr.Instance.UICamera, out var finger))
            dragItem.UIPosition = finger - Widget!.Rect.Center - StartOffset;

        tweenPosition!.Enabled = false;
        EndReturn(item);

        dragItem.InDragShow();
        dragItem.CopyFrom(item as DragItem);
        tweenPosition.to = dragItem.Widget!.AnchoredPosition3D;
        if (item is DragItem taken && !carried.Contains(taken))
            carried.Add(taken);
        isDraging = true;
        if (item is not null)
            StartDragEvent.SafeInvoke(item.Parameter);
    }

    /// <param name="delta">The finger's step in pixels.</param>
    public virtual void OnDrag(Vector2 delta, GameUIComponent? item)
    {
        if (IsInScrollDraging)
        {
            mScrollView!.SrollViewMove(delta.X, 0);
            return;
        }

        if (!isDraging || dragItem is null)
            return;

        dragItem.UIPosition += StartOffset;
        var from = dragItem.Position;
        dragItem.UIPosition += delta / UiKitUtils.CanvasScalerValue;
        var to = dragItem.Position;
        dragItem.UIPosition -= StartOffset;
        CheckDragEvent.SafeInvoke(ToMap(from), ToMap(to));
    }

    public virtual void OnDragEnd(GameUIComponent? item, Vector2 delta)
    {
        if (IsInScrollDraging)
        {
            IsInScrollDraging = false;
            ScrollViewDragEnd(delta);
            return;
        }

        isDraging = false;
        if (dragItem is null)
            return;

        if (IsInDragItemRootHide)
        {
            ShowDragItemRootUI();
            Visible = false;
            PutBackAll();
            Park();
            dragItem.InDragShowEnd();
            return;
        }

        // Let go above the tray, the item glides back into its place.
        EndReturn(item);
        returning = item as DragItem;
        tweenPosition!.from = dragItem.Widget!.AnchoredPosition3D;
        tweenPosition.duration = ReturnTime;
        tweenPosition.SetOnFinished(OnReturned);
        tweenPosition.ResetToBeginning();
        tweenPosition.PlayForward();
    }

    /// <summary>Whether the present drag scrolls the list.</summary>
    public bool IsValidDarg() => IsInScrollDraging;

    /// <summary>Ends the drag of an item at once, wherever the finger is.</summary>
    public void InterruptDragEnd()
    {
        isDraging = false;
        if (IsInDragItemRootHide)
        {
            ShowDragItemRootUI();
            Visible = false;
        }

        PutBackAll();
        if (dragItem is null)
            return;

        tweenPosition!.Enabled = false;
        Park();
        dragItem.InDragShowEnd();
    }

    /// <summary>Takes the tray out of sight. The panel stays, so that the drag can go on, and is hidden when it ends.</summary>
    public void HideDragItemRootUI()
    {
        if (IsInDragItemRootHide)
            return;

        IsInDragItemRootHide = true;
        saveDragItemRootPos = DragItemRoot!.UIPosition;
        DragItemRoot.UIPosition = UiKitUtils.InvalidUIPostion;
    }

    public void ShowDragItemRootUI()
    {
        if (IsInDragItemRootHide)
            DragItemRoot!.UIPosition = saveDragItemRootPos;
        IsInDragItemRootHide = false;
    }

    /// <summary>The floating copy has done its work once.</summary>
    public void UpdateOperOnce() => dragItem?.UpdateOperOnce();

    private void OnReturned()
    {
        Park();
        EndReturn(null);
    }

    /// <summary>The copy has arrived, or is needed elsewhere: its item lies in its place at once, unless it is the next one too.</summary>
    private void EndReturn(GameUIComponent? next)
    {
        if (returning is { } item && item != next)
        {
            carried.Remove(item);
            item.OnDragEndShow();
        }

        returning = null;
    }

    /// <summary>A panel that is hidden does not hear what becomes of the other fingers.</summary>
    private void PutBackAll()
    {
        returning = null;
        foreach (var item in carried)
            item.OnDragEndShow();
        carried.Clear();
    }

    private void Park() => dragItem!.UIPosition = UiKitUtils.InvalidUIPostion;

    /// <summary>The point of the map that is seen where a point of the panel is.</summary>
    private Vector3 ToMap(Vector3 point)
    {
        var screen = LogicHandler!.Canvas!.Camera!.WorldToScreen(point);
        return BrixRoot.BrixCamera.Camera.ScreenRay(new Vector2(screen.X, screen.Y)).Origin with { Z = 0 };
    }
}
