namespace BrixGame;

/// <summary>The registry of the configuration tables.</summary>
public static class ConfFact
{
    private static bool reloadStarted;

    /// <summary>Prepares every table; those that are read whole at start are read now.</summary>
    public static void Register()
    {
        foreach (var table in ConfTables.All)
            table.Init();
    }

    /// <summary>Reads the tables again from the open database. Rows that callers hold stay as they are.</summary>
    public static void ReloadConfig()
    {
        foreach (var table in ConfTables.All)
        {
            table.Clear();
            table.Init();
        }

        reloadStarted = true;
    }

    /// <summary>Tells once after each reload that it is done.</summary>
    public static bool IsReloadCompleted()
    {
        if (!reloadStarted || !ResLoaded())
            return false;

        reloadStarted = false;
        return true;
    }

    /// <summary>Whether any table has been read as far as it is meant to be at start.</summary>
    public static bool ResLoaded() => Array.Exists(ConfTables.All, table => table.resLoaded == table.cacheLoaded);
}
