namespace Stage;

/// <summary>What was destroyed during the frame, freed at its end.</summary>
internal static class Graveyard
{
    private static readonly List<StageObject> dead = [];

    public static void Add(StageObject thing) => dead.Add(thing);

    public static void Bury()
    {
        // Freeing one thing may destroy others: those are freed in the same pass.
        for (var i = 0; i < dead.Count; i++)
            dead[i].Free();
        dead.Clear();
    }
}
