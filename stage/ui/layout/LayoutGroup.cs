using System.Numerics;

namespace Stage;

/// <summary>Base of the components that place their object's children.</summary>
public abstract class LayoutGroup : Behaviour, ILayoutGroup, ILayoutElement
{
    private Vector2 min = Vector2.Zero, preferred = Vector2.Zero, flexible = Vector2.Zero;
    private Padding padding;
    private Alignment childAlignment;

    public Padding Padding { get => padding; set => Set(ref padding, value); }

    /// <summary>Where the children stand when they do not fill the rectangle.</summary>
    public Alignment ChildAlignment { get => childAlignment; set => Set(ref childAlignment, value); }

    public RectTransform Rect => SceneObject.UseRect();

    /// <summary>The children that take part, in order; gathered before the widths are measured.</summary>
    protected List<RectTransform> Children { get; } = [];

    /// <summary>Derived groups add to this what their children want, see <see cref="SetSizes"/>.</summary>
    public virtual void MeasureLayout(int axis)
    {
        if (axis == Axis.Horizontal)
            GatherChildren();
    }

    public abstract void ApplyLayout(int axis);

    public float MinSize(int axis) => min[axis];

    public float PreferredSize(int axis) => preferred[axis];

    public float FlexibleSize(int axis) => flexible[axis];

    protected internal override void OnEnable() => MarkLayout();

    protected internal override void OnDisable() => MarkLayout();

    protected void MarkLayout() => LayoutQueue.Mark(Rect);

    /// <summary>Changes a setting and asks for a new layout if it differs.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsActive)
            MarkLayout();
    }

    /// <summary>What the group itself wants along an axis.</summary>
    protected void SetSizes(float min, float preferred, float flexible, int axis)
    {
        this.min[axis] = min;
        this.preferred[axis] = preferred;
        this.flexible[axis] = flexible;
    }

    /// <summary>Places a child at a distance from the left or top edge, with a size along that axis.</summary>
    protected static void Place(RectTransform child, int axis, float distance, float size)
    {
        var anchor = axis == Axis.Horizontal ? 0f : 1f;
        var (anchorMin, anchorMax, sizeDelta, position) = (child.AnchorMin, child.AnchorMax, child.SizeDelta, child.AnchoredPosition);
        anchorMin[axis] = anchorMax[axis] = anchor;
        sizeDelta[axis] = size;
        var pivot = child.Pivot[axis];
        position[axis] = axis == Axis.Horizontal ? distance + size * pivot : -distance - size * (1 - pivot);
        child.Place(new RectPlace(anchorMin, anchorMax, child.Pivot, sizeDelta, position));
    }

    /// <summary>The distance from the left or top edge at which content of that size begins.</summary>
    protected float StartOf(float content, int axis)
    {
        var free = Rect.Size[axis] - Padding.Along(axis) - content;
        return Padding.Before(axis) + free * ChildAlignment.Shares()[axis];
    }

    private void GatherChildren()
    {
        Children.Clear();
        foreach (var child in Transform)
            if (child is RectTransform { SceneObject.ActiveSelf: true } rect && !Ignores(rect))
                Children.Add(rect);
    }

    private static bool Ignores(RectTransform child)
    {
        var components = child.SceneObject.ComponentList;
        for (var i = 1; i < components.Count; i++)
            if (components[i] is ILayoutIgnorer { IgnoresLayout: true } && components[i].Enabled)
                return true;
        return false;
    }
}
