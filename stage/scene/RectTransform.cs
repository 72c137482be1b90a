using System.Numerics;

namespace Stage;

/// <summary>The transform of a UI object: a rectangle tied to its parent's by anchors.</summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    private Vector2 sizeDelta = new(100), anchoredPosition;
    private Rect rect = new(-50, -50, 100, 100);

    /// <summary>The layout's notes: whether a new layout was asked for, and the last pass and round that did it.</summary>
    internal bool IsLayoutMarked;

    internal int LayoutPass, LayoutRound;

    /// <summary>The canvas that draws the object; set by the canvas when it reads its tree.</summary>
    internal Canvas? Drawer;

    /// <summary>Which part of the canvas moves with this object alone; 0 for none.</summary>
    internal int Sheet;

    /// <summary>Whether the object is there to be moved, as the content of a list is.</summary>
    internal bool IsScrolled;

    private int lastMove = -1, movedFrames;

    /// <summary>Where the lower left corner is tied, as a share of the parent's rectangle.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }

    public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

    /// <summary>The point of the rectangle that the position means, as a share of its size.</summary>
    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// <summary>The size beyond the distance of the anchors; the plain size when both anchors are one point.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

    /// <summary>The pivot's offset from the anchors' point.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Set(ref anchoredPosition, value); }

    [NoTemplate]
    public Vector3 AnchoredPosition3D
    {
        get => new(anchoredPosition, LocalPosition.Z);
        set
        {
            Place(LocalPosition with { Z = value.Z });
            AnchoredPosition = new Vector2(value.X, value.Y);
        }
    }

    /// <summary>The rectangle in the object's own space: the pivot is at 0, 0.</summary>
    public Rect Rect => rect;

    public Vector2 Size => rect.Size;

    /// <summary>The distance of the lower left corner from its anchor; moving it keeps the upper right one.</summary>
    [NoTemplate]
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var offset = value - OffsetMin;
            sizeDelta -= offset;
            anchoredPosition += offset * (Vector2.One - pivot);
            Refresh();
        }
    }

    [NoTemplate]
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var offset = value - OffsetMax;
            sizeDelta += offset;
            anchoredPosition += offset * pivot;
            Refresh();
        }
    }

    private RectTransform? ParentRect => Parent as RectTransform;

    /// <summary>Sets the whole size along one axis (0 x, 1 y), whatever the anchors are.</summary>
    public void SetSize(int axis, float size)
    {
        var delta = sizeDelta;
        delta[axis] = size - (ParentRect?.rect.Size ?? Vector2.Zero)[axis] * (anchorMax[axis] - anchorMin[axis]);
        SizeDelta = delta;
    }

    /// <summary>Ties both corners anew in one step. One after the other, the size would change twice on the way.</summary>
    public void SetAnchors(Vector2 min, Vector2 max)
    {
        if (anchorMin == min && anchorMax == max)
            return;
        (anchorMin, anchorMax) = (min, max);
        Refresh();
    }

    /// <summary>Fills the parent's rectangle, less a margin.</summary>
    public void Stretch(float margin = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        (anchoredPosition, sizeDelta) = (Vector2.Zero, new Vector2(-2 * margin));
        Refresh();
    }

    /// <summary>Takes all values of its place at once.</summary>
    internal void Place(in RectPlace place)
    {
        if (place == new RectPlace(anchorMin, anchorMax, pivot, sizeDelta, anchoredPosition))
            return;
        (anchorMin, anchorMax, pivot, sizeDelta, anchoredPosition) = (place.AnchorMin, place.AnchorMax, place.Pivot, place.SizeDelta, place.AnchoredPosition);
        Refresh();
    }

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void WorldCorners(Span<Vector3> corners)
    {
        corners[0] = ToWorldPoint(new Vector3(rect.MinX, rect.MinY, 0));
        corners[1] = ToWorldPoint(new Vector3(rect.MinX, rect.MaxY, 0));
        corners[2] = ToWorldPoint(new Vector3(rect.MaxX, rect.MaxY, 0));
        corners[3] = ToWorldPoint(new Vector3(rect.MaxX, rect.MinY, 0));
    }

    /// <summary>Works out rectangle and position from the anchors, and passes a change on to the children.</summary>
    internal void Refresh()
    {
        var parent = ParentRect?.rect ?? default;
        var low = parent.Min + parent.Size * anchorMin;
        var high = parent.Min + parent.Size * anchorMax;
        var size = high - low + sizeDelta;
        var place = low + (high - low) * pivot + anchoredPosition;
        Place(new Vector3(place, LocalPosition.Z));

        var next = new Rect(-pivot * size, size);
        // A handle that only slides must not seem to grow by a rounding error.
        if (Vector2.DistanceSquared(next.Min, rect.Min) + Vector2.DistanceSquared(next.Size, rect.Size) < 1e-6f)
            return;
        rect = next;
        foreach (var child in this)
            (child as RectTransform)?.Refresh();
        SceneObject.TellRectChanged();
        LayoutQueue.Mark(this);
        Drawer?.MarkTree();
    }

    /// <summary>Whether the object was moved in several frames in a row and not long ago.</summary>
    internal bool IsMoving => movedFrames > 2 && Time.FrameCount - lastMove < 30;

    private protected override void OnMoved()
    {
        if (Drawer is null)
            return;
        var frame = Time.FrameCount;
        if (frame != lastMove)
            (movedFrames, lastMove) = (frame == lastMove + 1 ? movedFrames + 1 : 1, frame);
        Drawer.MarkMoved(this);
    }

    private protected override void OnLocalPositionSet()
    {
        var parent = ParentRect?.rect ?? default;
        var low = parent.Min + parent.Size * anchorMin;
        var high = parent.Min + parent.Size * anchorMax;
        anchoredPosition = new Vector2(LocalPosition.X, LocalPosition.Y) - low - (high - low) * pivot;
    }

    private protected override void OnPlaced() => Refresh();

    internal override void ChildrenChanged()
    {
        LayoutQueue.Mark(this);
        Drawer?.MarkTree();
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Refresh();
    }
}
