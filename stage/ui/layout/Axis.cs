namespace Stage;

/// <summary>The two directions of layout, as indices into vectors.</summary>
public static class Axis
{
    public const int Horizontal = 0;
    public const int Vertical = 1;
}
