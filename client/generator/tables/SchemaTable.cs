namespace Generator.Tables;

/// <summary>One table of the schema.</summary>
public sealed class SchemaTable(string name, int line)
{
    /// <summary>The table's name, which is also the name of its row class.</summary>
    public string Name { get; } = name;

    /// <summary>The line of the schema on which the table begins.</summary>
    public int Line { get; } = line;

    /// <summary>What the table is for, from the comment above it.</summary>
    public string Meaning { get; internal set; } = "";

    /// <summary>Whether the table is read whole at start.</summary>
    public bool Preloaded { get; internal set; }

    /// <summary>The operations that downloaded scripts may call.</summary>
    public List<string> ScriptOperations { get; } = [];

    /// <summary>The columns in the order of the database; the first is the key.</summary>
    public List<SchemaColumn> Columns { get; } = [];

    /// <summary>The column by which rows are found.</summary>
    public SchemaColumn Key => Columns[0];
}
