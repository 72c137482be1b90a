/*
 * Lines up the children along the axis that a derived class names with Along, and aligns or
 * stretches them across the other one. MeasureLayout adds up their sizes in line and takes the
 * largest across, and the base class stores the totals. PlaceInLine compares those totals with the
 * rectangle's real size, so an axis must be measured before it is applied.
 */
namespace Stage;

/// <summary>Places the children one after the other along an axis.</summary>
public abstract class LinearLayoutGroup : LayoutGroup
{
    private float spacing;
    private bool controlsWidth, controlsHeight;
    private bool expandsWidth = true, expandsHeight = true;

    public float Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>Whether children get the width that they ask for; otherwise they keep their own.</summary>
    public bool ControlsWidth { get => controlsWidth; set => Set(ref controlsWidth, value); }

    public bool ControlsHeight { get => controlsHeight; set => Set(ref controlsHeight, value); }

    /// <summary>Whether the children share the width that is left over.</summary>
    public bool ExpandsWidth { get => expandsWidth; set => Set(ref expandsWidth, value); }

    public bool ExpandsHeight { get => expandsHeight; set => Set(ref expandsHeight, value); }

    private protected abstract int Along { get; }

    public override void MeasureLayout(int axis)
    {
        // The base gathers the children in the horizontal pass; the vertical pass works with the
        // same list.
        base.MeasureLayout(axis);
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var child in Children)
        {
            var (childMin, childPreferred, childFlexible) = SizesOf(child, axis);
            if (axis == Along)
            {
                min += childMin + Spacing;
                preferred += childPreferred + Spacing;
                flexible += childFlexible;
            }
            else
            {
                min = Math.Max(min, childMin);
                preferred = Math.Max(preferred, childPreferred);
                flexible = Math.Max(flexible, childFlexible);
            }
        }
        // The loop added a spacing after every child, one too many: 3 children of 100 with spacing
        // 10 sum to 330 and need 320.
        var extra = Padding.Along(axis) - (axis == Along && Children.Count > 0 ? Spacing : 0);
        SetSizes(min + extra, Math.Max(min, preferred) + extra, flexible, axis);
    }

    public override void ApplyLayout(int axis)
    {
        if (axis == Along)
            PlaceInLine(axis);
        else
            PlaceAcross(axis);
    }

    private void PlaceAcross(int axis)
    {
        var room = Rect.Size[axis] - Padding.Along(axis);
        foreach (var child in Children)
        {
            var (min, preferred, flexible) = SizesOf(child, axis);
            // In a room of 300, a child with minimum 50 and preferred size 120 gets 120, or 300 if
            // it is flexible. The inner Max keeps the upper bound from falling below the lower
            // one, on which Clamp would throw.
            var size = Math.Clamp(room, min, Math.Max(min, flexible > 0 ? Rect.Size[axis] : preferred));
            if (Controls(axis))
                Place(child, axis, StartOf(size, axis), size);
            else
                Place(child, axis, StartOf(child.Size[axis], axis), child.Size[axis]);
        }
    }

    private void PlaceInLine(int axis)
    {
        var size = Rect.Size[axis];
        var free = size - PreferredSize(axis);
        var isFlexible = FlexibleSize(axis) > 0;
        var at = free > 0 && !isFlexible ? StartOf(PreferredSize(axis) - Padding.Along(axis), axis) : Padding.Before(axis);
        // Pixels for each unit of flexibility: 100 spare pixels among children with 1 and 3 give
        // 25 and 75.
        var share = free > 0 && isFlexible ? free / FlexibleSize(axis) : 0;
        // Too little room: everything shrinks from its preferred towards its smallest size alike.
        var squeeze = MinSize(axis) == PreferredSize(axis) ? 0 : Math.Clamp((size - MinSize(axis)) / (PreferredSize(axis) - MinSize(axis)), 0, 1);
        foreach (var child in Children)
        {
            var (min, preferred, flexible) = SizesOf(child, axis);
            // With enough room squeeze is 1 and the slot starts from the preferred size. Halfway
            // between the group's two totals it is 0.5, so a child with 50 and 100 gets 75.
            var slot = min + (preferred - min) * squeeze + flexible * share;
            if (Controls(axis))
                Place(child, axis, at, slot);
            else
                Place(child, axis, at + (slot - child.Size[axis]) * ChildAlignment.Shares()[axis], child.Size[axis]);
            at += slot + Spacing;
        }
    }

    private bool Controls(int axis) => axis == Axis.Horizontal ? ControlsWidth : ControlsHeight;

    private (float Min, float Preferred, float Flexible) SizesOf(RectTransform child, int axis)
    {
        var expands = axis == Axis.Horizontal ? ExpandsWidth : ExpandsHeight;
        // A child that keeps its own size reports it as both minimum and preferred, so squeezing
        // cannot shrink its slot; expanding only widens the slot around it.
        if (!Controls(axis))
            return (child.Size[axis], child.Size[axis], expands ? 1 : 0);
        var flexible = Layout.FlexibleSize(child, axis);
        // Expanding raises the flexibility to at least 1, so children that ask for nothing still
        // take a share.
        return (Layout.MinSize(child, axis), Layout.PreferredSize(child, axis), expands ? Math.Max(flexible, 1) : flexible);
    }
}
