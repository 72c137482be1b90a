namespace Stage;

/// <summary>Touches, mouse and keys as the window reported them.</summary>
public static class Input
{
    internal static void Update() { }
}
