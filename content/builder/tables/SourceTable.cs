using Generator.Tables;

namespace Builder.Tables;

/// <summary>A table as it is written: its file, the names of its rows, and the rows once they are read.</summary>
public sealed class SourceTable(SchemaTable schema, int number, string file, List<CsvRecord> records)
{
    /// <summary>The column that names rows whose key is a plain number.</summary>
    public const string NameColumn = "id";

    private readonly List<string> header = records.Count > 0 ? records[0].Cells : [];

    public SchemaTable Schema => schema;

    /// <summary>The table's place in the schema, counted from 1.</summary>
    public int Number => number;

    /// <summary>The file's name, for whoever has to mend it.</summary>
    public string File => file;

    public IReadOnlyList<string> Header => header;

    public IEnumerable<CsvRecord> Records => records.Skip(1);

    /// <summary>The keys of the rows by their names.</summary>
    public Dictionary<string, int> Keys { get; } = [];

    public List<TableRow> Rows { get; } = [];

    /// <summary>What the record has in a column; nothing when the file does without that column.</summary>
    public string Cell(CsvRecord record, string column)
    {
        var index = header.IndexOf(column);
        return index >= 0 && index < record.Cells.Count ? record.Cells[index] : "";
    }

    public int IndexOf(string column) => schema.Columns.FindIndex(c => c.Name == column);

    public TableRow? Find(int key) => Rows.Find(row => row.Values[0] is int sn && sn == key);

    public TableFault Fault(TableRow row, string column, string message) => new(file, row.Line, column, message);
}
