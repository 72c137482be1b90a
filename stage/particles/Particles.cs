/*
 * Holds the particle systems and trails that are to be moved; each one enters and leaves the lists
 * itself as it wakes or goes to sleep. Step moves the systems first, then the trails, by one
 * frame.
 */
namespace Stage;

/// <summary>Moves the particles and trails of all active systems.</summary>
internal static class Particles
{
    private static readonly List<ParticleSystem> systems = [];
    private static readonly List<TrailRenderer> trails = [];

    public static void Add(ParticleSystem system) => systems.Add(system);

    public static void Remove(ParticleSystem system) => systems.Remove(system);

    public static void Add(TrailRenderer trail) => trails.Add(trail);

    public static void Remove(TrailRenderer trail) => trails.Remove(trail);

    public static void Step()
    {
        // Counted by index, because foreach would throw if a step changed the list.
        for (var i = 0; i < systems.Count; i++)
            systems[i].Step();
        for (var i = 0; i < trails.Count; i++)
            trails[i].Step();
    }
}
