using System.Globalization;

namespace Stage;

/// <summary>Keeps pictures of the screen: an album is a folder below "albums" in the game's data.</summary>
public static class PhotoAlbum
{
    /// <summary>A picture is in its album, as that file.</summary>
    public static event Action<string>? Saved;

    /// <summary>Saves what the window shows under the name and the time. It never replaces another picture.</summary>
    public static void SaveScreen(string name, string album, bool tellsSaved)
    {
        var folder = Path.Combine(Folders.Data, "albums", Plain(album));
        var stem = Path.Combine(folder, $"{Plain(name)} {Time.Calendar.GetLocalNow().ToString("yyyy-MM-dd HH.mm.ss", CultureInfo.InvariantCulture)}");
        var file = $"{stem}.png";
        for (var number = 2; File.Exists(file); number++)
            file = $"{stem} ({number}).png";

        try
        {
            Directory.CreateDirectory(folder);
            Rendering.SaveScreen(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The photo is not saved: {e.Message}");
            return;
        }

        if (tellsSaved && File.Exists(file))
            Saved?.Invoke(file);
    }

    private static string Plain(string name) => string.Concat(name.Select(static letter => char.IsLetterOrDigit(letter) || letter == ' ' ? letter : '_'));
}
