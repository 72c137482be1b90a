namespace Stage;

/// <summary>Draws the picture: every active camera in its order.</summary>
public static class Rendering
{
    internal static void Draw() { }
}
