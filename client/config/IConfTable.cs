namespace BrixGame;

/// <summary>A configuration table as the registry sees it, whatever its rows are.</summary>
internal interface IConfTable
{
    /// <summary>The table's name in the database.</summary>
    string Name { get; }

    /// <summary>Whether the schema wants the table read whole at start.</summary>
    bool Preloaded { get; }

    /// <summary>Whether the whole table has been read.</summary>
    bool resLoaded { get; }

    /// <summary>Whether the table counts as one that is read whole at start.</summary>
    bool cacheLoaded { get; set; }

    /// <summary>Reads the table if it is one of those that are read whole at start.</summary>
    void Init();

    /// <summary>Reads the whole table, unless that has been done.</summary>
    void GetArrrayList();

    /// <summary>Forgets the list of all rows, so that it is read again when next asked for.</summary>
    void Clear();

    /// <summary>Puts the table back to how it was before anything was read.</summary>
    void Reset();
}
