using System.Diagnostics.CodeAnalysis;
using Microsoft.Data.Sqlite;

namespace BrixGame;

/// <summary>
/// The rows of one configuration table: found by key, found by any column, or listed whole. Every row class has one.
/// Rows are shared and only read. Everything here belongs to the main thread.
/// </summary>
internal sealed class ConfTable<TKey, TRow>(
    string name, string[] columns, bool preloaded, Func<SqliteDataReader, TRow> read, Func<TRow, TKey> keyOf) : IConfTable
    where TKey : notnull
    where TRow : class
{
    private bool reported;

    public string Name => name;

    public bool Preloaded => preloaded;

    public bool resLoaded { get; private set; }

    public bool cacheLoaded { get; set; }

    public List<TRow> cacheArray { get; private set; } = [];

    public Dictionary<TKey, TRow> dic { get; } = [];

    public List<TRow> array
    {
        get
        {
            GetArrrayList();
            return cacheArray;
        }
    }

    public bool GetConfig(TKey id, [NotNullWhen(true)] out TRow? config)
    {
        if (dic.TryGetValue(id, out config))
            return true;
        // What a whole table lacks, the database lacks too. A table that cannot be read whole still answers for its sound rows.
        if (resLoaded)
            return false;

        config = First(SQLiteHelper.Instance.GetSelectWhere(name, id, columns[0]));
        if (config == null)
            return false;

        dic[id] = config;
        return true;
    }

    public bool GetConfig(string fieldName, object fieldValue, [NotNullWhen(true)] out TRow? config)
    {
        config = null;
        // The name becomes part of the query, so only the table's own columns will do.
        var column = Array.Find(columns, c => c.Equals(fieldName, StringComparison.OrdinalIgnoreCase));
        if (column == null)
        {
            ConfigUtil.LogWarning($"{name} has no column '{fieldName}'");
            return false;
        }

        config = First(SQLiteHelper.Instance.GetSelectWhereCondition(name, column, fieldValue));
        return config != null;
    }

    public void GetArrrayList()
    {
        if (cacheArray.Count > 0)
            return;

        var reader = SQLiteHelper.Instance.GetReadFullTable(name);
        if (reader == null)
            return;

        // Nobody sees the rows before all of them are there: half a table would pass for a whole one.
        var rows = new List<TRow>();
        try
        {
            while (reader.Read())
                rows.Add(read(reader));
        }
        catch (Exception fault)
        {
            Report(reader, fault);
            return;
        }

        foreach (var row in rows)
            dic[keyOf(row)] = row;
        cacheArray = rows;
        resLoaded = true;
    }

    public void Init()
    {
        if (cacheLoaded)
            GetArrrayList();
    }

    public void Clear() => cacheArray = [];

    public void Reset()
    {
        cacheArray = [];
        dic.Clear();
        resLoaded = cacheLoaded = reported = false;
    }

    private TRow? First(SqliteDataReader? reader)
    {
        if (reader == null)
            return null;

        try
        {
            return reader.Read() ? read(reader) : null;
        }
        catch (Exception fault)
        {
            Report(reader, fault);
            return null;
        }
    }

    private void Report(SqliteDataReader reader, Exception fault)
    {
        if (reported)
            return;

        reported = true;
        var row = reader.IsClosed || !reader.HasRows ? "" : $" row {reader.GetValue(0)}";
        ConfigUtil.LogWarning($"{name}{row} cannot be read: {fault.Message}");
    }
}
