/*
 * Checks the configuration tables against the compiled game database. Start hands that database,
 * changed by SQL if a test asks for it, to SQLiteLoad.OnLoadFile; the tests then query the static
 * table classes and compare the answers with the file on disk or with known rows. Messages from
 * Log.Written gather in a list, so a test can demand silence or one exact complaint. Loader,
 * tables and log are static, so the state is reset before and after each test.
 */
using BrixEngine;
using BrixGame;
using Builder.Tables;
using Microsoft.Data.Sqlite;
using Stage;
using Tests.Core;

namespace Tests.Tables;

[Collection(GlobalsCollection.Name)]
public sealed class TableTests : IDisposable
{
    /// <summary>
    /// Listen drops the level, so an empty list means that nothing was logged at all, not merely
    /// that there was no error.
    /// </summary>
    private readonly List<string> log = [];

    public TableTests()
    {
        SQLiteLoad.Reset();
        Log.Written += Listen;
    }

    public void Dispose()
    {
        // The event is static and would otherwise go on calling this instance while later tests
        // run.
        Log.Written -= Listen;
        SQLiteLoad.Reset();
    }

    [Fact]
    public void All_tables_load_and_give_every_row_by_list_and_by_key()
    {
        Start();

        var rows = 0;
        foreach (var schema in TableCompiler.ReadSchema())
        {
            // The schema's names are used as they are: a table must have a class of the same name
            // in BrixGame, and its key column a public field of the same name.
            var type = typeof(ConfFact).Assembly.GetType("BrixGame." + schema.Name)!;
            var key = type.GetField(schema.Key.Name)!;
            // By key first: the list would put every row at hand.
            var keys = Keys(schema.Name, schema.Key.Name);
            foreach (var wanted in keys)
                Assert.Equal(wanted, key.GetValue(type.GetMethod("Get")!.Invoke(null, [wanted])));

            var list = ((System.Collections.IEnumerable)type.GetProperty("array")!.GetValue(null)!).Cast<object>().ToList();
            // Equal sequences prove more than equal counts: the list keeps the rowid order in
            // which Keys reads the file.
            Assert.Equal(keys, list.Select(row => key.GetValue(row)!));
            rows += list.Count;
        }

        // Without a lower bound the test would also pass if the schema were empty and the loop
        // checked nothing.
        Assert.True(rows > 1000);
        Assert.Empty(log);
    }

    [Fact]
    public void Rows_are_read_once_and_shared()
    {
        Start();

        Assert.Same(ConfBuildingType.Get(1003), ConfBuildingType.Get(1003));
        Assert.Same(ConfItem.Get(101), ConfItem.array.Find(item => item.sn == 101));
        Assert.True(ConfPayCharge.GetConfig("android_pid", "farm.coins.2", out var product));
        Assert.Equal(202, product.sn);
        // The search by column and value above has found its row without filling this dictionary.
        Assert.Empty(ConfPayCharge.dic);
    }

    [Fact]
    public void Preloaded_tables_answer_without_the_database()
    {
        Start();
        // The connection must be closed first, because Windows refuses to delete a file that is
        // still open.
        SQLiteHelper.Instance.CloseSql();
        File.Delete(Path.Combine(SQLiteLoad.tempPath, SQLiteLoad.writeName));

        Assert.Equal("item-wheat.png", ConfItem.Get(101)!.Icon);
        Assert.Null(ConfItem.Get(99));
        // Neither the preloaded row nor the unknown key 99 may cause a message. ConfState is asked
        // only after this, as it does need the file: it answers null and logs once.
        Assert.Empty(log);
        Assert.Null(ConfState.Get(1));
        Assert.Single(log);
    }

    [Fact]
    public void The_tables_work_although_they_were_asked_before_they_were_there()
    {
        BrixRootCore.ResMgrImp = new ProjectResource();
        BrixRootCore.ResMgr.RegisterAsset("ConfData.bytes", new TextAsset("ConfData.bytes", GameData.Compiled.Database));
        // This early null must not be remembered, or the same question inside the callback below
        // would fail too.
        Assert.Null(ConfParam.Get("DEFAULT_MUSIC_VOLUME"));

        var volume = "";
        SQLiteLoad.LoadSQLite(loaded => volume = ConfParam.Get("DEFAULT_MUSIC_VOLUME")?.value);
        // Nothing is awaited, so the callback must have run before LoadSQLite returned. The empty
        // start value tells a callback that never ran from one that got null.
        Assert.Equal("0.6", volume);
    }

    [Theory]
    [InlineData("Other.bytes", true, "Config: invalid file: Other.bytes, need: ConfData.db")]
    [InlineData("ConfData.bytes", false, "Config: text asset is null")]
    public void A_wrong_asset_loads_nothing(string name, bool hasBytes, string complaint)
    {
        // One case has good bytes under a wrong name, the other the right name without bytes, so
        // each check is met on its own.
        SQLiteLoad.OnLoadFile(name, hasBytes ? GameData.Compiled.Database : null);

        Assert.False(SQLiteLoad.resLoaded);
        Assert.Equal([complaint], log);
    }

    [Fact]
    public void The_database_lies_where_only_the_player_can_reach_it()
    {
        Start();

        // Windows has no such mode bits, and GetUnixFileMode throws there.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute, File.GetUnixFileMode(SQLiteLoad.tempPath));
        Assert.Equal(GameData.Compiled.Database, File.ReadAllBytes(Path.Combine(SQLiteLoad.tempPath, "ConfData.db")));
    }

    [Fact]
    public void A_damaged_cell_is_named_and_costs_only_its_own_row()
    {
        // A count of two thousand million values must not be believed.
        Start("UPDATE ConfFeed SET GrowSn = X'FFFFFF7F01000000' WHERE sn = 1203; DROP TABLE ConfMail");

        // The cell starts with a little-endian count, FFFFFF7F = 2147483647, and only the four
        // bytes 01000000 follow, which is room for one int.
        Assert.Equal("Config: ConfFeed row 1203 cannot be read: GrowSn is damaged: 2147483647 elements do not fit into 4 bytes", Assert.Single(log));
        // One unreadable row leaves the whole list empty, while sound rows such as 1201 can still
        // be had by key.
        Assert.Empty(ConfFeed.array);
        Assert.Null(ConfFeed.Get(1203));
        Assert.Equal(6, ConfFeed.Get(1201)!.MaxNum);
        // Tables that are read after it are whole.
        Assert.True(ConfManufacture.resLoaded);

        Assert.Null(ConfMail.Get(1));
        Assert.Contains("no such table: ConfMail", log[^1]);
        Assert.NotNull(ConfMailContent.Get(1));
    }

    [Fact]
    public void A_text_that_is_missing_is_named()
    {
        // Giving back the id's own digits is how a missing text shows itself, so the name becomes
        // "260000070" and is logged. The delegate is kept in a variable so that the same one can
        // be removed from the static event.
        Func<int, string?> texts = id => id.ToString();
        BrixGame.Events.Language.Get += texts;
        try
        {
            var item = new ConfItem { sn = 7, _name = 260000070, _wap = -1 };
            Assert.Equal("260000070", item.name);
            Assert.Equal("Config: ConfItem._name: text 260000070 does not exist in this language", Assert.Single(log));
        }
        finally
        {
            BrixGame.Events.Language.Get -= texts;
        }
    }

    [Theory]
    [InlineData("sn = 1 OR 1")]
    [InlineData("sn] = 1 OR [sn")]
    [InlineData("nothing")]
    public void Only_columns_of_the_table_can_be_searched(string column)
    {
        // The whole string is compared with the column names. The first two cases would change the
        // condition if they were pasted into SQL, yet they get the same answer as a plain unknown
        // name.
        Start();

        Assert.False(ConfSharingConditions.GetConfig(column, 1, out _));
        Assert.Equal($"Config: ConfSharingConditions has no column '{column}'", Assert.Single(log));
    }

    [Fact]
    public void A_reload_is_reported_once_and_brings_new_rows()
    {
        Start();
        var before = ConfItem.Get(101);

        // Asking takes the flag down: false before the reload, true once after it, then false
        // again.
        Assert.False(ConfFact.IsReloadCompleted());
        ConfFact.ReloadConfig();
        Assert.True(ConfFact.IsReloadCompleted());
        Assert.False(ConfFact.IsReloadCompleted());
        // A row that was fetched before the reload remains the old object, so callers must fetch
        // it anew.
        Assert.NotSame(before, ConfItem.Get(101));
    }

    /// <summary>
    /// Each cell is a little-endian count followed by its elements. Shorts and bytes take four
    /// bytes each and are cut down: FFFF0100 is 131071 and becomes -1 as a short, 2C010000 is 300
    /// and becomes 44 as a byte. A cell may hold 8192 bytes with its count: 4 + 2047 * 4 = 8192
    /// passes, 2048 ints make 8196 and fail.
    /// </summary>
    [Theory]
    [InlineData("SELECT X'00000000'", 11, "")]
    [InlineData("SELECT X'0200000005000000FFFFFFFF'", 11, "5 -1")]
    [InlineData("SELECT X'0100000003616263'", 12, "abc")]
    [InlineData("SELECT X'010000000000C03F'", 13, "1.5")]
    [InlineData("SELECT X'020000000100'", 14, "True False")]
    [InlineData("SELECT X'01000000FFFF0100'", 15, "-1")]
    [InlineData("SELECT X'010000002C010000'", 16, "44")]
    [InlineData("SELECT X'FF070000' || zeroblob(8188)", 11, "8188 bytes")]
    [InlineData("SELECT X'00080000' || zeroblob(8192)", 11, "damaged")] // more than a cell holds
    [InlineData("SELECT X'FFFFFFFF'", 11, "damaged")]
    [InlineData("SELECT X'0100000005616263'", 12, "damaged")]
    [InlineData("SELECT X'01'", 11, "damaged")]
    [InlineData("SELECT X'01000000'", 19, "none")]
    public void Packed_cells_are_read_as_they_are_written(string cell, int code, string expected)
    {
        using var connection = new SqliteConnection("Data Source=:memory:");
        connection.Open();
        using var command = connection.CreateCommand();
        // In SQLite the || operator yields text even for two blobs, so the cast is needed to get a
        // blob back.
        command.CommandText = cell.Replace("SELECT ", "SELECT CAST(") + " AS BLOB)";
        using var reader = command.ExecuteReader();
        reader.Read();

        Assert.Equal(expected, Read());

        // Turns the outcome into text so that one theory covers values, null and damage. Other
        // exceptions than InvalidDataException still fail the test.
        string Read()
        {
            try
            {
                return ConfigUtil.GetArrayData(reader, 0, code) switch
                {
                    null => "none",
                    int[] { Length: > 99 } many => $"{many.Length * 4} bytes",
                    Array values => string.Join(' ', values.Cast<object>()),
                    _ => "?",
                };
            }
            catch (InvalidDataException)
            {
                return "damaged";
            }
        }
    }

    [Fact]
    public void Rows_that_describe_themselves_are_read_by_the_types_that_they_name()
    {
        using var cells = new BinaryWriter(new MemoryStream());
        // Name and type alternate, so eight words describe four columns. The values follow in the
        // same order; for short[] that is the count 2 and then -3 and 4 as four-byte ints.
        foreach (var word in (string[])["sn", "int", "name", "string", "odds", "double", "steps", "short[]"])
            cells.Write(word);
        cells.Write(101);
        cells.Write("小麦");
        cells.Write(0.25);
        foreach (var number in (int[])[2, -3, 4])
            cells.Write(number);
        cells.BaseStream.Position = 0;
        var (reader, types, names, row) = (new BinaryReader(cells.BaseStream), new List<int>(), new List<string>(), new Dictionary<string, object?>());

        // Must run first: it fills types and names and leaves the reader at the first value, where
        // the row begins.
        ConfigUtil.ReadColumnData(reader, 4, types, names);
        ConfigUtil.GetRowIntermData(reader, 4, row, types, names);

        Assert.Equal(new() { ["sn"] = 101, ["name"] = "小麦", ["odds"] = 0.25, ["steps"] = new short[] { -3, 4 } }, row);
    }

    [Fact]
    public void Rows_are_counted_and_a_table_that_is_not_there_has_none()
    {
        Start();
        Assert.Equal(ConfItem.array.Count, SQLiteHelper.Instance.GetSelectCount("ConfItem"));
        Assert.Equal(0, SQLiteHelper.Instance.GetSelectCount("ConfUnicorn"));
    }

    private void Listen(LogLevel level, string text) => log.Add(text);

    /// <summary>Loads the game's data as the game does, after a change to the database if one is given.</summary>
    private static void Start(string change = "")
    {
        var database = GameData.Compiled.Database;
        if (change != "")
        {
            var file = Path.GetTempFileName();
            File.WriteAllBytes(file, database);
            // Without pooling, the end of this block really closes the file, so that it can be
            // read back and deleted below.
            using (var connection = new SqliteConnection($"Data Source={file};Pooling=False"))
            {
                connection.Open();
                using var command = connection.CreateCommand();
                command.CommandText = change;
                command.ExecuteNonQuery();
            }

            database = File.ReadAllBytes(file);
            File.Delete(file);
        }

        SQLiteLoad.OnLoadFile("ConfData.bytes", database);
    }

    /// <summary>
    /// Reads the keys from the file over its own connection, so the expected values do not come
    /// from the classes under test.
    /// </summary>
    private static List<object> Keys(string table, string column)
    {
        var keys = new List<object>();
        using var connection = new SqliteConnection($"Data Source={Path.Combine(SQLiteLoad.tempPath, SQLiteLoad.writeName)};Pooling=False");
        connection.Open();
        using var command = connection.CreateCommand();
        command.CommandText = $"SELECT [{column}] FROM [{table}] ORDER BY rowid";
        using var reader = command.ExecuteReader();
        // SQLite gives integers as long. A boxed long never equals a boxed int, and reflection
        // would not pass it to an int parameter, hence the cast.
        while (reader.Read())
            keys.Add(reader.GetValue(0) is long number ? (int)number : reader.GetString(0));
        return keys;
    }
}
