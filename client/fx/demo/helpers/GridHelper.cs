using Stage;

namespace BrixGame;

/// <summary>The settings of a grid to lay a scene out by.</summary>
public sealed class GridHelper : Component
{
    public bool center;
    public float length = 30;
    public float gridsize = 1;

    public static bool show { get; set; } = true;
}
