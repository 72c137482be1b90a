/*
 * Sets its rectangle's width or height to the minimum or preferred size that Layout gathers from
 * the object's components, and leaves an unconstrained axis alone.
 */
namespace Stage;

/// <summary>Makes its object as large as the object's content asks for.</summary>
public sealed class ContentSizeFitter : Behaviour, ILayoutController
{
    private FitMode horizontalFit, verticalFit;

    public FitMode HorizontalFit { get => horizontalFit; set => Set(ref horizontalFit, value); }

    public FitMode VerticalFit { get => verticalFit; set => Set(ref verticalFit, value); }

    public void ApplyLayout(int axis)
    {
        var rect = SceneObject.UseRect();
        var fit = axis == Axis.Horizontal ? HorizontalFit : VerticalFit;
        if (fit != FitMode.Unconstrained)
            rect.SetSize(axis, fit == FitMode.MinSize ? Layout.MinSize(rect, axis) : Layout.PreferredSize(rect, axis));
    }

    protected internal override void OnEnable() => LayoutQueue.Mark(SceneObject.UseRect());

    private void Set(ref FitMode field, FitMode value)
    {
        if (field == value)
            return;
        field = value;
        // While inactive, a change is only stored; OnEnable marks the rectangle later, so the new
        // mode still takes effect.
        if (IsActive)
            LayoutQueue.Mark(SceneObject.UseRect());
    }
}
