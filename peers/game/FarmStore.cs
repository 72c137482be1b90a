using System.Runtime.Versioning;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Peers.Game.Rules;

namespace Peers.Game;

/// <summary>
/// The farms on disk. Everything that happens in one round of the server is saved together, by <see cref="Commit"/>;
/// from then on no crash can take it back.
/// </summary>
public sealed class FarmStore : IDisposable
{
    private const string Schema = """
        PRAGMA journal_mode = WAL;
        PRAGMA synchronous = FULL;
        CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, account TEXT NOT NULL UNIQUE, name TEXT NOT NULL, level INTEGER NOT NULL, state TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS player_name ON player (name);
        CREATE TABLE IF NOT EXISTS building (id INTEGER PRIMARY KEY, player INTEGER NOT NULL, state TEXT NOT NULL);
        CREATE INDEX IF NOT EXISTS building_player ON building (player);
        CREATE TABLE IF NOT EXISTS item (player INTEGER NOT NULL, sn INTEGER NOT NULL, amount INTEGER NOT NULL, PRIMARY KEY (player, sn)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS stored (player INTEGER NOT NULL, sn INTEGER NOT NULL, amount INTEGER NOT NULL, PRIMARY KEY (player, sn)) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS page (player INTEGER NOT NULL, name TEXT NOT NULL, state TEXT NOT NULL, PRIMARY KEY (player, name)) WITHOUT ROWID;
        """;

    // The database's own numbers for what has gone wrong.
    private const int InputOutput = 10, Corrupt = 11, Full = 13, NoDatabase = 26;

    private const long LeastRoom = 1 << 20;

    private readonly SqliteConnection connection;
    private readonly Dictionary<string, SqliteCommand> commands = [];
    private SqliteTransaction? transaction;
    private long lastBuilding;

    public FarmStore(string file)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        if (!OperatingSystem.IsWindows())
            MakePrivate(file);
        connection.Open();
        // One by one: of several statements in one command, a later one's failure may go unreported.
        foreach (string statement in Schema.Split('\n'))
        {
            using var create = new SqliteCommand(statement, connection);
            create.ExecuteNonQuery();
        }
        if (Read("PRAGMA quick_check(1)", reader => reader.GetString(0)) is [not "ok" and var damage, ..])
            throw new SqliteException(damage.ReplaceLineEndings(" "), Corrupt);
        lastBuilding = Read("SELECT coalesce(max(id), 0) FROM building", reader => reader.GetInt64(0)).Single();
    }

    /// <summary>What has gone wrong with the farms in a folder, and what their owner can do about it.</summary>
    public static string Explain(SqliteException e, string folder) => e.SqliteErrorCode switch
    {
        Corrupt or NoDatabase => $"the file is damaged ({e.Message}). Put a good copy in its place, or remove it to begin with a new farm.",
        Full or InputOutput when new DriveInfo(folder).AvailableFreeSpace < LeastRoom => "the disk is full. Make some room on it, and start the game again.",
        _ => e.Message,
    };

    /// <summary>The id for a new building, on whichever farm.</summary>
    public long NextBuildingId() => ++lastBuilding;

    public long? FindPlayer(string account)
    {
        List<long> found = Read("SELECT id FROM player WHERE account = $1", reader => reader.GetInt64(0), account);
        return found.Count > 0 ? found[0] : null;
    }

    /// <summary>Everybody's, that of the highest level first.</summary>
    public List<string> Accounts() => Read("SELECT account FROM player ORDER BY level DESC, id", reader => reader.GetString(0));

    public string? AccountOf(long player) => Read("SELECT account FROM player WHERE id = $1", reader => reader.GetString(0), player).FirstOrDefault();

    /// <summary>Gives each of two players the other's account.</summary>
    public void ExchangeAccounts(long one, long other)
    {
        (string first, string second) = (AccountOf(one)!, AccountOf(other)!);
        // No two players may have the same one, not even for a moment.
        foreach ((long player, string account) in ((long, string)[])[(one, ""), (other, first), (one, second)])
            Write("UPDATE player SET account = $2 WHERE id = $1", player, account);
    }

    public bool HasPlayer(long player) => Read("SELECT 1 FROM player WHERE id = $1", reader => true, player).Count > 0;

    public bool IsNameTaken(string name, long except) => Read("SELECT 1 FROM player WHERE name = $1 COLLATE NOCASE AND id <> $2", reader => true, name, except).Count > 0;

    /// <summary>Gives a new account the next free player id.</summary>
    public long AddPlayer(string account)
    {
        Write("INSERT INTO player (account, name, level, state) VALUES ($1, '', 1, '{}')", account);
        return FindPlayer(account)!.Value;
    }

    /// <summary>Players whose name begins like this: id, name and level.</summary>
    public List<(long Id, string Name, int Level)> Search(string beginning, int most) => Read(
        "SELECT id, name, level FROM player WHERE name >= $1 AND name < $1 || char(1114111) ORDER BY name LIMIT $2",
        reader => (reader.GetInt64(0), reader.GetString(1), reader.GetInt32(2)), beginning, most);

    /// <summary>Some other players, each time in another order.</summary>
    public List<long> Others(long player, int most) => Read(
        "SELECT id FROM player WHERE id <> $1 ORDER BY id * $3 % 1000003 LIMIT $2", reader => reader.GetInt64(0), player, most, Random.Shared.Next());

    /// <exception cref="JsonException">What is kept of this farm cannot be read.</exception>
    public Farm Load(long player)
    {
        string state = Read("SELECT state FROM player WHERE id = $1", reader => reader.GetString(0), player).Single();
        Dictionary<string, string> pages = Read("SELECT name, state FROM page WHERE player = $1", reader => (reader.GetString(0), reader.GetString(1)), player).ToDictionary();
        var farm = new Farm(player)
        {
            Player = Parse<Player>(state),
            Deeds = Page<Deeds>(pages),
            Mailbox = Page<Mailbox>(pages),
            Stall = Page<Stall>(pages),
            Circle = Page<Circle>(pages),
            Dragon = Page<Dragon>(pages),
            Harbour = Page<Harbour>(pages),
        };
        farm.Restore(
            Read("SELECT state FROM building WHERE player = $1", reader => Parse<Building>(reader.GetString(0)), player),
            Read("SELECT sn, amount FROM item WHERE player = $1", reader => (reader.GetInt32(0), reader.GetInt32(1)), player),
            Read("SELECT sn, amount FROM stored WHERE player = $1", reader => Enumerable.Repeat(reader.GetInt32(0), reader.GetInt32(1)), player).SelectMany(kinds => kinds));
        return farm;
    }

    /// <summary>Writes what has changed on a farm. It counts from the next <see cref="Commit"/> on.</summary>
    public void Save(Farm farm)
    {
        FarmChanges changes = farm.Changes;
        if (changes.Player)
            Write(
                "UPDATE player SET name = $2, level = $3, state = $4 WHERE id = $1",
                farm.Id,
                farm.Player.Name,
                farm.Player.Level,
                JsonSerializer.Serialize(farm.Player, FarmJson.Default.Player));

        foreach (object page in changes.Pages)
            Write(
                "INSERT OR REPLACE INTO page (player, name, state) VALUES ($1, $2, $3)",
                farm.Id,
                page.GetType().Name,
                JsonSerializer.Serialize(page, page.GetType(), FarmJson.Default));

        foreach (long id in changes.Buildings)
        {
            if (farm.Building(id) is { } building)
                Write("INSERT OR REPLACE INTO building (id, player, state) VALUES ($1, $2, $3)", id, farm.Id, JsonSerializer.Serialize(building, FarmJson.Default.Building));
            else
                Write("DELETE FROM building WHERE id = $1", id);
        }

        foreach (int item in changes.Items.Keys)
            WriteAmount("item", farm.Id, item, farm.Count(item));
        foreach (int sn in changes.Stored.Select(change => change.Sn).Distinct())
            WriteAmount("stored", farm.Id, sn, farm.Stored.Count(kind => kind == sn));
    }

    /// <summary>Takes everything off a farm. The player stays.</summary>
    public void Clear(long player)
    {
        foreach (string table in (string[])["building", "item", "stored", "page"])
            Write($"DELETE FROM {table} WHERE player = $1", player);
    }

    /// <summary>Makes everything that was saved last for good.</summary>
    public void Commit()
    {
        transaction?.Commit();
        transaction?.Dispose();
        transaction = null;
    }

    /// <summary>What has not been committed is dropped: nobody was told of it, and it may be half of something.</summary>
    public void Dispose()
    {
        foreach (SqliteCommand command in commands.Values)
            command.Dispose();
        connection.Dispose();
    }

    private static T Page<T>(Dictionary<string, string> pages) where T : new() =>
        pages.TryGetValue(typeof(T).Name, out string? state) ? Parse<T>(state) : new T();

    private static T Parse<T>(string state) => (T?)JsonSerializer.Deserialize(state, typeof(T), FarmJson.Default) ?? throw new JsonException($"there is no {typeof(T).Name}");

    /// <summary>Players' letters are in it. The files that the database makes beside it take over its mode.</summary>
    [UnsupportedOSPlatform("windows")]
    private static void MakePrivate(string file)
    {
        if (!File.Exists(file))
            File.WriteAllBytes(file, []);
        File.SetUnixFileMode(file, File.GetUnixFileMode(file) & (UnixFileMode.UserRead | UnixFileMode.UserWrite));
    }

    private void WriteAmount(string table, long player, int sn, int amount)
    {
        if (amount > 0)
            Write($"INSERT OR REPLACE INTO {table} (player, sn, amount) VALUES ($1, $2, $3)", player, sn, amount);
        else
            Write($"DELETE FROM {table} WHERE player = $1 AND sn = $2", player, sn);
    }

    private void Write(string sql, params ReadOnlySpan<object> values)
    {
        transaction ??= connection.BeginTransaction();
        Command(sql, values).ExecuteNonQuery();
    }

    private List<T> Read<T>(string sql, Func<SqliteDataReader, T> row, params ReadOnlySpan<object> values)
    {
        List<T> rows = [];
        using SqliteDataReader reader = Command(sql, values).ExecuteReader();
        while (reader.Read())
            rows.Add(row(reader));
        return rows;
    }

    /// <summary>A prepared statement with its values; they are numbered from $1.</summary>
    private SqliteCommand Command(string sql, ReadOnlySpan<object> values)
    {
        if (!commands.TryGetValue(sql, out SqliteCommand? command))
        {
            command = connection.CreateCommand();
            command.CommandText = sql;
            for (int i = 1; i <= values.Length; i++)
                command.Parameters.Add(new SqliteParameter { ParameterName = $"${i}" });
            commands.Add(sql, command);
        }

        for (int i = 0; i < values.Length; i++)
            command.Parameters[i].Value = values[i];
        command.Transaction = transaction;
        return command;
    }
}
