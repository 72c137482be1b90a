/*
 * Stores sizes set by hand and returns them when Layout asks the object's components. Changing a
 * value while active, or switching the component on or off, marks the rectangle for a new layout.
 * LayoutGroup also reads IgnoresLayout here when it gathers its children.
 */
namespace Stage;

/// <summary>Tells the parent's layout how large the object wants to be; negative values leave that to other components.</summary>
public sealed class LayoutElement : Behaviour, ILayoutElement, ILayoutIgnorer
{
    /// <summary>
    /// Layout skips negative answers, so -1 leaves the size to the other components, whereas 0 is a
    /// real answer.
    /// </summary>
    private float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1, flexibleHeight = -1;
    private bool ignoresLayout;
    /// <summary>
    /// Above the interface's default of 0, so a minimum of 50 set here beats the 80 that a layout
    /// group on the same object works out.
    /// </summary>
    private int layoutPriority = 1;

    public float MinWidth { get => minWidth; set => Set(ref minWidth, value); }

    public float MinHeight { get => minHeight; set => Set(ref minHeight, value); }

    public float PreferredWidth { get => preferredWidth; set => Set(ref preferredWidth, value); }

    public float PreferredHeight { get => preferredHeight; set => Set(ref preferredHeight, value); }

    public float FlexibleWidth { get => flexibleWidth; set => Set(ref flexibleWidth, value); }

    public float FlexibleHeight { get => flexibleHeight; set => Set(ref flexibleHeight, value); }

    public bool IgnoresLayout { get => ignoresLayout; set => Set(ref ignoresLayout, value); }

    public int LayoutPriority { get => layoutPriority; set => Set(ref layoutPriority, value); }

    public float MinSize(int axis) => axis == Axis.Horizontal ? MinWidth : MinHeight;

    public float PreferredSize(int axis) => axis == Axis.Horizontal ? PreferredWidth : PreferredHeight;

    public float FlexibleSize(int axis) => axis == Axis.Horizontal ? FlexibleWidth : FlexibleHeight;

    protected internal override void OnEnable() => LayoutQueue.Mark(SceneObject.UseRect());

    /// <summary>
    /// The other components' sizes count again from now on, so the layout has to be worked out
    /// anew.
    /// </summary>
    protected internal override void OnDisable() => LayoutQueue.Mark(SceneObject.UseRect());

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (IsActive)
            LayoutQueue.Mark(SceneObject.UseRect());
    }
}
