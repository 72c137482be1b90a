using System.Globalization;
using System.Text;
using Stage;

namespace BrixGame;

/// <summary>
/// Small named stores of texts, each in a file of its own. The player's store also goes to the publisher's cloud; it
/// never does so after its file was damaged, until the cloud's copy has been fetched.
/// </summary>
[ForScripts]
public class GamePrefs
{
    private const string Version = "1.0.0";
    private const string DamagedEnding = ".damaged";

    private static readonly Dictionary<string, GamePrefs> gamePrefs = [];

    private readonly string guid;
    private readonly string file;
    private readonly Dictionary<string, string> data = [];

    // The file is there but could not be read just now: what it holds is not in memory yet.
    private bool isUnread;

    private GamePrefs(string name)
    {
        guid = name;
        file = Path.Combine(Folders.Data, BKDRHash(name).ToString(CultureInfo.InvariantCulture));
        Read();
    }

    /// <summary>False after a failed download: then an old copy must not replace the cloud's.</summary>
    public bool AllowedUpload { get; set; } = true;

    /// <summary>Whether this device lacks the store, or has found it damaged: the cloud's copy is the better one then.</summary>
    public bool IsLost => !File.Exists(file) || File.Exists(DamagedFile);

    /// <summary>Whether this copy may replace the cloud's.</summary>
    internal bool MayUpload => AllowedUpload && !File.Exists(DamagedFile);

    private string DamagedFile => file + DamagedEnding;

    /// <summary>The store of that name, read from its file on the first request.</summary>
    public static GamePrefs GetInstance(string name)
    {
        if (!gamePrefs.TryGetValue(name, out var prefs))
            gamePrefs[name] = prefs = new GamePrefs(name);

        return prefs;
    }

    /// <summary>Forgets the store but not its file; what was not saved is lost.</summary>
    public static bool DelInstance(string name) => gamePrefs.Remove(name);

    public static uint BKDRHash(string text)
    {
        var hash = 0u;
        foreach (var c in text)
            hash = hash * 131 + c;

        return hash;
    }

    /// <summary>Takes the entries from the file. A damaged file is set aside, with what could be read of it kept.</summary>
    /// <param name="isFromCloud">Whether the file has just been downloaded: a good one makes up for the damaged one.</param>
    public void Read(bool isFromCloud = false)
    {
        if (!File.Exists(file))
            return;

        byte[] content;
        try
        {
            content = File.ReadAllBytes(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            isUnread = true;
            Log.Warn($"The settings in {file} cannot be read now: {e.Message}");
            return;
        }

        isUnread = false;
        data.Clear();
        try
        {
            ReadEntries(content);
            if (isFromCloud)
                File.Delete(DamagedFile);
        }
        catch (Exception e) when (e is IOException or FormatException or ArgumentException)
        {
            Log.Error($"The settings in {file} are damaged: {e.Message}");
            File.Move(file, DamagedFile, overwrite: true);
        }
    }

    /// <summary>Writes all entries. The old file stays until the new one is whole.</summary>
    public void Save()
    {
        if (isUnread)
            ReadUnder();

        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var draft = file + ".new";
        using (var writer = new BinaryWriter(File.Create(draft), Encoding.UTF8))
        {
            writer.Write(Version);
            writer.Write(data.Count);
            foreach (var (key, value) in data)
            {
                writer.Write(key);
                writer.Write(value);
            }
        }

        File.Move(draft, file, overwrite: true);
    }

    public bool HasKey(string key) => data.ContainsKey(key);

    public string GetValue(string key) => GetString(key, "");

    public string GetString(string key, string defaultValue) => data.GetValueOrDefault(key, defaultValue);

    public int GetInt(string key, int defaultValue) =>
        data.TryGetValue(key, out var value) ? int.Parse(value, CultureInfo.InvariantCulture) : defaultValue;

    public float GetFloat(string key, float defaultValue) =>
        data.TryGetValue(key, out var value) ? float.Parse(value, CultureInfo.InvariantCulture) : defaultValue;

    public void SetString(string key, string value) => data[key] = value;

    public void SetValue(string key, string value) => SetString(key, value);

    public void SetInt(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public void SetFloat(string key, float value) => SetString(key, value.ToString("G7", CultureInfo.InvariantCulture));

    public void DeleteKey(string key) => data.Remove(key);

    public void DeleteAll()
    {
        data.Clear();
        isUnread = false;
        File.Delete(file);
    }

    public string GetFilePath() => file;

    public void SaveToCloud()
    {
        Save();
        if (MayUpload)
            AndroidAgent.UploadUserFile(SDKConfig.ALi_BucketListName, guid, file, false);
    }

    /// <summary>Asks for the cloud's copy. When it has come, the platform layer has it read.</summary>
    public void ReadFromCloud() => AndroidAgent.DownloadUserFile(SDKConfig.ALi_BucketListName, guid, file);

    // What the file holds comes back, under what was set since.
    private void ReadUnder()
    {
        var newer = new Dictionary<string, string>(data);
        Read();
        if (isUnread)
            throw new IOException($"{file} holds settings that cannot be read, so it is not replaced");

        foreach (var (key, value) in newer)
            data[key] = value;
    }

    private void ReadEntries(byte[] content)
    {
        using var reader = new BinaryReader(new MemoryStream(content), Encoding.UTF8);
        reader.ReadString();
        var count = reader.ReadInt32();
        if (count < 0)
            throw new FormatException($"it counts {count} entries");

        for (; count > 0; count--)
            data.Add(reader.ReadString(), reader.ReadString());
    }
}
