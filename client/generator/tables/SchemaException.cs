namespace Generator.Tables;

/// <summary>The schema of the tables cannot be read.</summary>
public sealed class SchemaException(int line, string message) : Exception(message)
{
    /// <summary>The line at fault, counted from 1.</summary>
    public int Line { get; } = line;
}
