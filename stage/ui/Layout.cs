namespace Stage;

/// <summary>Brings the UI's rectangles and canvases up to date before the picture.</summary>
public static class Layout
{
    internal static void Update() { }
}
