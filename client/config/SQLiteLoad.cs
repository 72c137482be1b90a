using System.Diagnostics;
using Stage;

namespace BrixGame;

/// <summary>Brings the configuration database from its bundle into a file, and the tables to life.</summary>
public static class SQLiteLoad
{
    private const string loadName = "ConfData.bytes";

    private const string FolderPrefix = "farm-tables-";

    internal const string writeName = "ConfData.db";

    /// <summary>Whether the database can be asked.</summary>
    public static bool resLoaded { get; private set; }

    /// <summary>The folder of the database file.</summary>
    internal static string tempPath { get; private set; } = "";

    /// <summary>
    /// Loads the database once. What needs the tables belongs into <paramref name="finished"/>, which learns whether they are there:
    /// the asset may come in a later frame.
    /// </summary>
    public static void LoadSQLite(Action<bool>? finished = null)
    {
        if (resLoaded)
        {
            finished?.Invoke(true);
            return;
        }

        ConfigUtil.LoadRes(loadName, (name, asset) =>
        {
            try
            {
                OnLoadFile(name, (asset as TextAsset)?.Bytes);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                ConfigUtil.LogError($"The tables cannot be written: {e.Message}");
            }

            ConfigUtil.ReleaseAsset(name, asset);
            finished?.Invoke(resLoaded);
        });
    }

    /// <summary>
    /// Reads every table whole from a database that is at hand, as servers do. Afterwards rows can be looked up by key and listed on any thread.
    /// </summary>
    public static void LoadAll(byte[] database)
    {
        OnLoadFile(loadName, database);
        foreach (var table in ConfTables.All)
            table.GetArrrayList();
    }

    internal static void OnLoadFile(string name, byte[]? bytes)
    {
        if (name != loadName)
        {
            ConfigUtil.LogWarning($"invalid file: {name}, need: {writeName}");
            return;
        }

        if (bytes == null)
        {
            ConfigUtil.LogError("text asset is null");
            return;
        }

        if (tempPath == "")
        {
            // Only the player can look into this folder, so nobody else can put other prices in.
            RemoveOrphans();
            tempPath = Directory.CreateTempSubdirectory($"{FolderPrefix}{Environment.ProcessId}-").FullName;
            AppDomain.CurrentDomain.ProcessExit += (_, _) => RemoveFolder();
        }

        SQLiteHelper.Instance.CloseSql();
        File.WriteAllBytes(Path.Combine(tempPath, writeName), bytes);
        resLoaded = true;

        CacheLoaded();
        ConfFact.Register();
    }

    /// <summary>Forgets the database and everything read from it.</summary>
    internal static void Reset()
    {
        SQLiteHelper.Instance.CloseSql();
        foreach (var table in ConfTables.All)
            table.Reset();
        resLoaded = false;
    }

    private static void CacheLoaded()
    {
        foreach (var table in ConfTables.All)
            table.cacheLoaded = table.Preloaded;
    }

    private static void RemoveFolder()
    {
        SQLiteHelper.Instance.CloseSql();
        Remove(tempPath);
    }

    /// <summary>Clears away the folders of processes that were killed. A folder's name has the id of its process.</summary>
    private static void RemoveOrphans()
    {
        foreach (var folder in Directory.GetDirectories(Path.GetTempPath(), FolderPrefix + "*"))
        {
            if (int.TryParse(Path.GetFileName(folder)[FolderPrefix.Length..].Split('-')[0], out var owner) && !IsRunning(owner))
                Remove(folder);
        }
    }

    private static bool IsRunning(int process)
    {
        try
        {
            Process.GetProcessById(process).Dispose();
            return true;
        }
        catch (ArgumentException)
        {
            return false;
        }
    }

    private static void Remove(string folder)
    {
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Another user's, or gone meanwhile.
        }
    }
}
