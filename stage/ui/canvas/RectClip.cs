namespace Stage;

/// <summary>Cuts off everything below its object at the edges of its rectangle.</summary>
public class RectClip : Behaviour
{
    /// <summary>The space between the rectangle and the edges at which things are cut.</summary>
    public Padding Padding
    {
        get;
        set
        {
            field = value;
            MarkCanvas();
        }
    }

    public RectTransform Rect => SceneObject.UseRect();

    /// <summary>The area that stays visible, in the object's own space.</summary>
    internal Rect Area
    {
        get
        {
            var rect = Rect.Rect;
            return new Rect(rect.MinX + Padding.Left, rect.MinY + Padding.Bottom, rect.Width - Padding.Along(Axis.Horizontal), rect.Height - Padding.Along(Axis.Vertical));
        }
    }

    protected internal override void OnEnable() => MarkCanvas();

    protected internal override void OnDisable() => MarkCanvas();

    private protected void MarkCanvas()
    {
        if (IsCreated)
            GetInParents<Canvas>(includeInactive: true)?.MarkTree();
    }
}
