/*
 * Checks that settings survive restarts, damaged files and locked files. Each test works on the
 * store "abc" in a temporary data folder, and Reopen plays the restart: it drops the instance held
 * in memory, so that the next one has to read the file. Both the folder setting and the instances
 * are static, so Dispose puts them back.
 */
using BrixGame;
using Stage;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class GamePrefsTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("farm-test-").FullName;
    private readonly string usual = Folders.Data;

    public GamePrefsTests() => Folders.Data = folder;

    public void Dispose()
    {
        GamePrefs.DelInstance("abc");
        Folders.Data = usual;
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Settings_survive_in_the_stores_own_file()
    {
        var prefs = GamePrefs.GetInstance("abc");
        prefs.SetInt("level", 5);
        prefs.SetFloat("volume", 0.25f);
        prefs.SetString("name", "小明");
        prefs.Save();
        // This change is not saved, so the reopened store must still say 5.
        prefs.SetInt("level", 6);

        prefs = Reopen();

        Assert.Equal(Path.Combine(folder, "1677554"), prefs.GetFilePath());
        // A number can be read back as text.
        Assert.Equal("5", prefs.GetString("level", ""));
        Assert.Equal((0.25f, "小明", 7), (prefs.GetFloat("volume", 0), prefs.GetValue("name"), prefs.GetInt("missing", 7)));
        // The file begins with the length of the version text, 5, and then the text itself. This
        // and the file name are fixed, because files already saved depend on them.
        Assert.Equal([5, .. "1.0.0"u8], File.ReadAllBytes(prefs.GetFilePath())[..6]);
    }

    [Fact]
    public void A_damaged_file_is_set_aside_and_what_was_read_of_it_is_kept()
    {
        var prefs = GamePrefs.GetInstance("abc");
        prefs.SetString("first", "1");
        prefs.SetString("second", "2");
        prefs.Save();
        var whole = File.ReadAllBytes(prefs.GetFilePath());
        // Losing the last three bytes spoils the second entry but leaves the first whole.
        File.WriteAllBytes(prefs.GetFilePath(), whole[..^3]);

        prefs = Reopen();

        // A missing value reads as an empty text.
        Assert.Equal(("1", ""), (prefs.GetValue("first"), prefs.GetValue("second")));
        Assert.False(File.Exists(prefs.GetFilePath()));
        // The damaged bytes are kept unchanged beside the usual path, which is left free.
        Assert.Equal(whole[..^3], File.ReadAllBytes(prefs.GetFilePath() + ".damaged"));

        // The cloud still has a good copy: it must not be replaced, not even after the next start.
        prefs.Save();
        prefs = Reopen();
        // The ban on uploading outlasts a save and a restart, although the file on disk is whole
        // again.
        Assert.False(prefs.MayUpload);

        prefs.ReadFromCloud();
        // Writing the whole file here stands for the cloud's copy arriving; reading it as such
        // brings back the second entry and lifts the ban.
        File.WriteAllBytes(prefs.GetFilePath(), whole);
        prefs.Read(isFromCloud: true);
        Assert.Equal(("2", true), (prefs.GetValue("second"), prefs.MayUpload));
    }

    [Fact]
    public void A_file_that_cannot_be_read_for_a_moment_is_not_replaced_by_an_empty_one()
    {
        var prefs = GamePrefs.GetInstance("abc");
        prefs.SetString("old", "1");
        prefs.Save();

        // While this handle is open nobody else can open the file, so both the reading and the
        // saving fail.
        using (File.Open(prefs.GetFilePath(), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            prefs = Reopen();
            prefs.SetString("new", "2");
            Assert.ThrowsAny<IOException>(prefs.Save);
        }

        // With the file free again, saving has to join the old entry from disk with the new one in
        // memory.
        prefs.Save();
        prefs = Reopen();
        Assert.Equal(("1", "2"), (prefs.GetValue("old"), prefs.GetValue("new")));
    }

    [Fact]
    public void A_store_that_was_emptied_is_empty_at_the_next_start_too()
    {
        var prefs = GamePrefs.GetInstance("abc");
        prefs.SetInt("level", 5);
        prefs.Save();

        prefs.DeleteAll();
        // The file goes at once, without a call to Save.
        Assert.Equal((false, false), (prefs.HasKey("level"), File.Exists(prefs.GetFilePath())));

        GamePrefs.DelInstance("abc");
        Assert.False(GamePrefs.GetInstance("abc").HasKey("level"));
    }

    private static GamePrefs Reopen()
    {
        GamePrefs.DelInstance("abc");
        return GamePrefs.GetInstance("abc");
    }
}
