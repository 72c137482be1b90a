namespace Stage;

/// <summary>The keywords that are on for all materials.</summary>
internal static class GlobalKeywords
{
    private static readonly HashSet<string> on = [];

    /// <summary>Grows with every change.</summary>
    public static int Version { get; private set; }

    public static bool Has(string keyword) => on.Contains(keyword);

    public static void Set(string keyword, bool value)
    {
        if (value ? on.Add(keyword) : on.Remove(keyword))
            Version++;
    }

    public static void Clear()
    {
        on.Clear();
        Version++;
    }
}
