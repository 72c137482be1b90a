/*
 * Measures three ways to look up a ConfItem by sn and two ways to load the whole database. SetUp
 * fills the static tables from the compiled bytes, then copies the rows into a dictionary and the
 * bytes into a temporary file, so that the three look-ups ask the same data for the same keys.
 * They return their sums, so the work can't be dropped as unused.
 */
using System.Runtime.CompilerServices;
using BenchmarkDotNet.Attributes;
using BrixGame;
using Builder.Tables;
using Microsoft.Data.Sqlite;

namespace Bench;

/// <summary>The game's tables beside the database asked directly and beside a dictionary filled by hand.</summary>
[MemoryDiagnoser]
public class TableBench
{
    /// <summary>
    /// Look-ups in one benchmark call; the reported time is for all of them together, not for one.
    /// </summary>
    private const int LookUps = 100_000;

    private readonly Dictionary<int, ConfItem> byHand = [];
    /// <summary>
    /// Compiled while the object is constructed, so no benchmark includes the time.
    /// </summary>
    private readonly byte[] database = TableCompiler.Compile(DataFolder()).Database;
    private readonly string file = Path.GetTempFileName();
    private int[] keys = [];
    private SqliteConnection connection = null!;
    private SqliteCommand single = null!;

    [GlobalSetup]
    public void SetUp()
    {
        SQLiteLoad.LoadAll(database);
        foreach (var item in ConfItem.array)
            byHand.Add(item.sn, item);

        // The fixed seed gives the same keys in each run. They are drawn from rows that exist, so
        // no look-up can miss.
        var random = new Random(1);
        keys = [.. Enumerable.Range(0, LookUps).Select(_ => ConfItem.array[random.Next(ConfItem.array.Count)].sn)];

        File.WriteAllBytes(file, database);
        // Without pooling, Dispose really closes the file, which CleanUp needs before it deletes
        // it.
        connection = new SqliteConnection($"Data Source={file};Mode=ReadOnly;Pooling=False");
        connection.Open();
        single = connection.CreateCommand();
        single.CommandText = "SELECT * FROM ConfItem WHERE sn = $sn";
        single.Parameters.Add("$sn", SqliteType.Integer);
        single.Prepare();
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        connection.Dispose();
        File.Delete(file);
    }

    [Benchmark]
    public int LookUpRows()
    {
        var sum = 0;
        foreach (var key in keys)
            sum += ConfItem.Get(key)!.price;
        return sum;
    }

    [Benchmark]
    public int LookUpByHand()
    {
        var sum = 0;
        foreach (var key in keys)
            sum += byHand[key].price;
        return sum;
    }

    [Benchmark]
    public int LookUpInDatabase()
    {
        var sum = 0;
        foreach (var key in keys)
        {
            single.Parameters[0].Value = key;
            using var reader = single.ExecuteReader();
            reader.Read();
            // Read by position: a column added to the table before the seventh would shift what is
            // summed here.
            sum += reader.GetInt32(6);
        }

        return sum;
    }

    /// <summary>Everything that a server does: write the file, open it, read all 64 tables into rows.</summary>
    [Benchmark]
    public void LoadTables()
    {
        // SetUp and each earlier call leave the tables loaded, so they are reset before they are
        // filled again.
        SQLiteLoad.Reset();
        SQLiteLoad.LoadAll(database);
    }

    /// <summary>The same 64 tables into arrays of values, with the packed cells left as they are.</summary>
    [Benchmark]
    public int LoadFromDatabase()
    {
        File.WriteAllBytes(file + ".copy", database);
        using var copy = new SqliteConnection($"Data Source={file}.copy;Mode=ReadOnly;Pooling=False");
        copy.Open();
        var rows = new List<object[]>();
        foreach (var table in ConfTables.All)
        {
            using var command = copy.CreateCommand();
            command.CommandText = $"SELECT * FROM [{table.Name}]";
            using var reader = command.ExecuteReader();
            while (reader.Read())
            {
                var values = new object[reader.FieldCount];
                reader.GetValues(values);
                rows.Add(values);
            }
        }

        return rows.Count;
    }

    /// <summary>
    /// The compiler fills in the path of this source file, so the folder is found from the source
    /// tree, whatever the working directory is.
    /// </summary>
    private static string DataFolder([CallerFilePath] string here = "") => Path.Combine(Path.GetDirectoryName(here)!, "..", "content", "game_conf");
}
