namespace Stage;

/// <summary>Moves the particles of all active systems.</summary>
internal static class Particles
{
    public static void Step() { }
}
