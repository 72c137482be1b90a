namespace Stage;

/// <summary>The sound mixer's door to the game.</summary>
public static class Audio
{
    internal static void Update() { }
}
