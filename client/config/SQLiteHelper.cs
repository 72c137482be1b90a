using Microsoft.Data.Sqlite;

namespace BrixGame;

/// <summary>
/// The one connection to the configuration database, and the few questions that are asked of it.
/// A reader is good until the next question. Whatever cannot be answered gives no reader.
/// </summary>
public sealed class SQLiteHelper(string connectionStr)
{
    private static SQLiteHelper? m_instance;

    private readonly HashSet<string> reported = [];
    private SqliteConnection? sqlConnection;
    private SqliteCommand? sqlCommand;
    private SqliteDataReader? sqlDataReader;

    /// <summary>The connection that all tables share.</summary>
    public static SQLiteHelper Instance => m_instance ??= new SQLiteHelper(SQLiteLoad.writeName);

    /// <summary>Closes the connection; the next use of <see cref="Instance"/> opens the file again.</summary>
    public void CloseSql()
    {
        Release();
        sqlConnection?.Dispose();
        sqlConnection = null;
        m_instance = null;
    }

    /// <summary>All rows of a table.</summary>
    public SqliteDataReader? GetReadFullTable(string name) => ExecuteQuery($"SELECT * FROM [{name}]");

    /// <summary>The rows of a table with this key.</summary>
    public SqliteDataReader? GetSelectWhere(string name, object sn, string keyColumn = "sn") => GetSelectWhereCondition(name, keyColumn, sn);

    /// <summary>The rows of a table that have this value in a column.</summary>
    internal SqliteDataReader? GetSelectWhereCondition(string name, string fieldName, object fieldValue) =>
        ExecuteQuery($"SELECT * FROM [{name}] WHERE [{fieldName}] = $value", fieldValue);

    /// <summary>The rows of a table that pass a filter, which becomes part of the query as it stands.</summary>
    internal SqliteDataReader? GetSelectWhereConditionStr(string name, string conditionStr) => ExecuteQuery($"SELECT * FROM [{name}] WHERE {conditionStr}");

    /// <summary>How many rows a table has.</summary>
    public int GetSelectCount(string name)
    {
        var reader = ExecuteQuery($"SELECT count(*) FROM [{name}]");
        return reader != null && reader.Read() ? reader.GetInt32(0) : 0;
    }

    internal SqliteDataReader? ExecuteQuery(string sqlQuery, object? value = null)
    {
        Release();
        // The first question opens the file: there may have been none when this instance was made.
        if (sqlConnection == null && !OpenSql())
            return null;

        try
        {
            sqlCommand = sqlConnection!.CreateCommand();
            sqlCommand.CommandText = sqlQuery;
            if (value != null)
                sqlCommand.Parameters.AddWithValue("$value", value);
            return sqlDataReader = sqlCommand.ExecuteReader();
        }
        catch (Exception fault) when (fault is SqliteException or InvalidOperationException)
        {
            if (reported.Add(sqlQuery))
                ConfigUtil.LogWarning($"{fault.Message} ({sqlQuery})");
            return null;
        }
    }

    private bool OpenSql()
    {
        if (!SQLiteLoad.resLoaded)
            return false;

        var path = Path.Combine(SQLiteLoad.tempPath, connectionStr);
        try
        {
            sqlConnection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Mode = SqliteOpenMode.ReadOnly, Pooling = false }.ToString());
            sqlConnection.Open();
            return true;
        }
        catch (SqliteException fault)
        {
            ConfigUtil.LogError($"{path} cannot be opened: {fault.Message}");
            sqlConnection?.Dispose();
            sqlConnection = null;
            return false;
        }
    }

    private void Release()
    {
        sqlDataReader?.Dispose();
        sqlDataReader = null;
        sqlCommand?.Dispose();
        sqlCommand = null;
    }
}
