namespace Builder.Tables;

/// <summary>One row of a table, as the database will hold it.</summary>
public sealed class TableRow(SourceTable table, int line, object[] values)
{
    /// <summary>The row's line in its file.</summary>
    public int Line => line;

    /// <summary>The values in the order of the columns: int, long, float, bool, string or an array.</summary>
    public object[] Values => values;

    public int Int(string column) => (int)values[table.IndexOf(column)];

    public int[] Ints(string column) => (int[])values[table.IndexOf(column)];
}
