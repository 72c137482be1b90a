using System.Text;
using BrixGame;
using Generator.Tables;
using Microsoft.Data.Sqlite;

namespace Builder.Tables;

/// <summary>Writes the configuration database. The same rows give the same bytes.</summary>
public static class DatabaseWriter
{
    public static byte[] Write(IEnumerable<SourceTable> tables)
    {
        var folder = Directory.CreateTempSubdirectory("farm-tables-");
        var file = Path.Combine(folder.FullName, "ConfData.db");
        try
        {
            using (var connection = new SqliteConnection($"Data Source={file};Pooling=False"))
            {
                connection.Open();
                // Most tables are small, and each takes two pages at least.
                Run(connection, "PRAGMA page_size = 1024");
                using var transaction = connection.BeginTransaction();
                foreach (var table in tables)
                    WriteTable(connection, table);
                transaction.Commit();
            }

            return File.ReadAllBytes(file);
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>An array as the game reads it: the number of values, then the values.</summary>
    public static byte[] Pack(Array values)
    {
        var bytes = new MemoryStream();
        using var writer = new BinaryWriter(bytes, Encoding.UTF8);
        writer.Write(values.Length);
        foreach (var value in values)
        {
            switch (value)
            {
                case int number:
                    writer.Write(number);
                    break;
                case float number:
                    writer.Write(number);
                    break;
                default:
                    writer.Write((string)value);
                    break;
            }
        }

        return bytes.ToArray();
    }

    private static void WriteTable(SqliteConnection connection, SourceTable table)
    {
        var columns = table.Schema.Columns;
        // Rows come back in the order in which they are written. A primary key would sort them, and so would an index that holds all there is.
        Run(connection, $"CREATE TABLE [{table.Schema.Name}] ({string.Join(", ", columns.Select(c => $"[{c.Name}] {SqlType(c)} NOT NULL"))})");
        if (columns.Count > 1)
            Run(connection, $"CREATE INDEX [{table.Schema.Name}Key] ON [{table.Schema.Name}] ([{table.Schema.Key.Name}])");

        using var insert = connection.CreateCommand();
        insert.CommandText = $"INSERT INTO [{table.Schema.Name}] VALUES ({string.Join(", ", columns.Select((_, i) => $"${i}"))})";
        foreach (var row in table.Rows)
        {
            insert.Parameters.Clear();
            for (var i = 0; i < columns.Count; i++)
                insert.Parameters.AddWithValue($"${i}", row.Values[i] is Array values ? Pack(values) : row.Values[i]);
            insert.ExecuteNonQuery();
        }
    }

    private static void Run(SqliteConnection connection, string sql)
    {
        using var command = connection.CreateCommand();
        command.CommandText = sql;
        command.ExecuteNonQuery();
    }

    private static string SqlType(SchemaColumn column) => column.IsArray ? "BLOB" : column.Type switch { "text" => "TEXT", "float" => "REAL", _ => "INTEGER" };
}
