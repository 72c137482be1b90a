/*
 * Checks that settings come back after a save and a reload, and that a half-written file is moved
 * away and reported. Each test gets its own temporary folder through the static Folders.Data,
 * which Dispose deletes and then puts back.
 */
using Stage;

namespace Tests.Stage;

[Collection("stage")]
public sealed class PreferencesTests : StageFixture
{
    /// <summary>
    /// Field initialisers run before the constructor body, so this holds the folder from before the
    /// swap.
    /// </summary>
    private readonly string old = Folders.Data;

    public PreferencesTests() => Folders.Data = Directory.CreateTempSubdirectory("farm-test").FullName;

    [Fact]
    public void Settings_outlive_the_game_and_a_torn_file_is_set_aside()
    {
        var home = Folders.Data;
        Preferences.Set("Key_Language", "zh 中文");
        Preferences.Set("volume", 0.25f);
        Preferences.Set("firstStartup", 1);
        Preferences.Set("gone", 1);
        Preferences.Delete("gone");
        Preferences.Save();

        Restart(home);
        Assert.Equal(
            ("zh 中文", 0.25f, 1, 7),
            (Preferences.GetText("Key_Language"), Preferences.GetFloat("volume"), Preferences.GetInt("firstStartup"), Preferences.GetInt("gone", 7)));

        // Cut-off JSON cannot be parsed, so no setting survives and exactly one problem is logged.
        File.WriteAllText(Path.Combine(home, "preferences.json"), "{\"Key_Lang");
        Restart(home);
        Assert.False(Preferences.Has("volume"));
        Assert.Contains("preferences.json", Assert.Single(Problems));
        Assert.True(File.Exists(Path.Combine(home, "preferences.json.broken")));
    }

    public override void Dispose()
    {
        Directory.Delete(Folders.Data, true);
        Folders.Data = old;
        base.Dispose();
    }

    /// <summary>Another player's folder in between makes the settings be read afresh.</summary>
    private static void Restart(string home)
    {
        Folders.Data = Directory.CreateTempSubdirectory("farm-test").FullName;
        // Called for the reading it triggers; its answer does not matter.
        Preferences.Has("");
        Directory.Delete(Folders.Data, true);
        Folders.Data = home;
    }
}
