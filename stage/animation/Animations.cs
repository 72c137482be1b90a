namespace Stage;

/// <summary>Writes the playing clips of all players to their bones.</summary>
internal static class Animations
{
    public static void Apply() { }
}
