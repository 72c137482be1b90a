namespace Stage;

/// <summary>The space that a layout leaves free at each edge.</summary>
public readonly record struct Padding(float Left, float Right, float Top, float Bottom)
{
    public Padding(float all) : this(all, all, all, all) { }

    public float Along(int axis) => axis == Axis.Horizontal ? Left + Right : Top + Bottom;

    /// <summary>The space where children begin: at the left or at the top.</summary>
    public float Before(int axis) => axis == Axis.Horizontal ? Left : Top;
}
