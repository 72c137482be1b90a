namespace Stage;

/// <summary>The space that is left free at each edge; in templates, one number for all four.</summary>
[TemplateRecord]
public record struct Padding
{
    public Padding(float all) => All = all;

    [TemplateMain]
    public float All { readonly get => Left; set => Left = Right = Top = Bottom = value; }

    public float Left { get; set; }

    public float Right { get; set; }

    public float Top { get; set; }

    public float Bottom { get; set; }

    public readonly float Along(int axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;

    /// <summary>The space where children begin: at the left or at the top.</summary>
    public readonly float Before(int axis) => axis == Axis.Horizontal ? Left : Top;
}
