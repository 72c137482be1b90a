/*
 * Reports the minimum and preferred size that Layout works out for its own object, separately for
 * each axis as its FitMode says. Changes to the object or the modes mark the layout through
 * SetDirty; the measuring that follows runs Fit, which stores the results that MinSize and
 * PreferredSize hand out.
 */
using System.Numerics;
using Stage;

namespace BrixGame;

/// <summary>Asks the parent's layout for the size that its object's content wants; it resizes nothing itself.</summary>
public class LayoutContentSizeFitter : Behaviour, ILayoutElement, ILayoutController, ILayoutIgnorer
{
    private const float NoOpinion = -1;

    private FitMode horizontalFit, verticalFit;
    private Vector2 min = new(NoOpinion), prefered = new(NoOpinion);

    public FitMode HorizontalFit { get => horizontalFit; set => Set(ref horizontalFit, value); }

    public FitMode VerticalFit { get => verticalFit; set => Set(ref verticalFit, value); }

    public int LayoutPriority => 1;

    public bool IgnoresLayout => false;

    private RectTransform rectTrans => SceneObject.UseRect();

    public float MinSize(int axis) => min[axis];

    public float PreferredSize(int axis) => prefered[axis];

    public float FlexibleSize(int axis) => NoOpinion;

    /// <summary>
    /// Fit reads the sizes of the whole object, so active elements further down the component list
    /// are measured first, from the last one back to this one.
    /// </summary>
    public void MeasureLayout(int axis)
    {
        // Those that stand after this component have not had their turn yet.
        for (var i = SceneObject.Components.Count - 1; SceneObject.Components[i] != this; i--)
        {
            if (SceneObject.Components[i] is ILayoutElement element and Component { IsActive: true })
                element.MeasureLayout(axis);
        }

        Fit(axis);
    }

    public void ApplyLayout(int axis) => Fit(axis);

    public void SetDirty()
    {
        if (IsActive)
            Layout.Mark(rectTrans);
    }

    protected override void OnEnable() => SetDirty();

    /// <summary>
    /// Marks without asking IsActive, as SetDirty would, because the layout must also be redone
    /// when this component stops taking part.
    /// </summary>
    protected override void OnDisable() => Layout.Mark(rectTrans);

    protected override void OnRectChanged() => SetDirty();

    protected override void OnParentChanged() => SetDirty();

    protected override void OnAnimated() => SetDirty();

    private void Fit(int axis)
    {
        var fit = axis == Axis.Horizontal ? horizontalFit : verticalFit;
        if (fit == FitMode.Unconstrained)
            return;
        // Its own last answer would outrank the content's for ever.
        min[axis] = prefered[axis] = NoOpinion;
        var least = Layout.MinSize(rectTrans, axis);
        // For content with a minimum of 40 and a preferred size of 120, MinSize reports 40 for
        // both; the other mode reports 40 and 120.
        prefered[axis] = fit == FitMode.MinSize ? least : Layout.PreferredSize(rectTrans, axis);
        min[axis] = least;
    }

    private void Set(ref FitMode field, FitMode value)
    {
        // An unchanged mode causes no new layout.
        if (field == value)
            return;
        field = value;
        SetDirty();
    }
}
