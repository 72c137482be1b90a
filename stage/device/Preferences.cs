/*
 * Holds the settings as a dictionary of texts, read from one JSON file on first use and then kept
 * in memory. Numbers are stored as culture-invariant text and parsed on the way out. A change
 * alters the dictionary at once and, unless a write is already pending, starts a timer whose Save
 * writes the whole dictionary. Save also runs at process exit, for changes still waiting. The
 * dictionary and the pending flag are used under one lock, since the timer fires on another
 * thread.
 */
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Stage;

/// <summary>Small settings that this device keeps between runs: texts and numbers by key.</summary>
/// <remarks>Changes reach the disk within half a second, and at the latest when the game ends.</remarks>
public static class Preferences
{
    private const string FileName = "preferences.json";

    private static readonly object gate = new();
    private static Dictionary<string, string>? values;
    private static string folder = "";
    /// <summary>
    /// True while the dictionary holds changes that Save has not yet taken up.
    /// </summary>
    private static bool isSaving;

    static Preferences() => AppDomain.CurrentDomain.ProcessExit += static (_, _) => Save();

    private static Dictionary<string, string> Values
    {
        get
        {
            // Reads again once Folders.Data names another folder. Callers must hold gate.
            if (values is null || folder != Folders.Data)
                (values, folder) = (Read(Path.Combine(Folders.Data, FileName)), Folders.Data);
            return values;
        }
    }

    public static bool Has(string key)
    {
        lock (gate)
            return Values.ContainsKey(key);
    }

    public static string GetText(string key, string fallback = "")
    {
        lock (gate)
            return Values.GetValueOrDefault(key, fallback);
    }

    /// <summary>
    /// Text that is no whole number, such as "1.5", gives the fallback too.
    /// </summary>
    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(GetText(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(GetText(key), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static void Set(string key, string value) => Change(all => all[key] = value);

    public static void Set(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Set(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static void Delete(string key) => Change(all => all.Remove(key));

    /// <summary>Writes what has changed at once.</summary>
    public static void Save()
    {
        lock (gate)
        {
            // A Save called before the timer fires leaves it nothing to do, unless another change
            // came in between.
            if (!isSaving)
                return;
            isSaving = false;
            Write(Path.Combine(folder, FileName), Values);
        }
    }

    private static void Change(Action<Dictionary<string, string>> change)
    {
        lock (gate)
        {
            change(Values);
            // Changes at 0, 200 and 400 ms share the timer of the first and are written together
            // at about 500 ms.
            if (isSaving)
                return;
            isSaving = true;
        }
        // A slider that is being dragged changes its value every frame: one writing is enough for many changes.
        _ = Task.Delay(500).ContinueWith(static _ => Save(), TaskScheduler.Default);
    }

    private static Dictionary<string, string> Read(string file)
    {
        try
        {
            return File.Exists(file) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(file)) ?? [] : [];
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file}: the settings cannot be read: {e.Message}");
            // Moves unparsable text aside, over any earlier .broken file, so that the next save
            // does not overwrite it.
            if (e is JsonException)
                File.Move(file, file + ".broken", overwrite: true);
            return [];
        }
    }

    private static void Write(string file, Dictionary<string, string> all)
    {
        try
        {
            // Beside, then over the old file: a crash in between loses nothing.
            File.WriteAllText(file + ".new", JsonSerializer.Serialize(all), Encoding.UTF8);
            File.Move(file + ".new", file, overwrite: true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{file}: the settings cannot be saved: {e.Message}");
        }
    }
}
