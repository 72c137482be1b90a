/*
 * Writes a config/sdk.txt into a folder of its own, lets SDKConfig read it, and checks which
 * settings it fills and which lines it reports. SDKConfig and Folders hold static state, so
 * Dispose hands back the values that were found before the test.
 */
using System.Reflection;
using BrixGame;
using Stage;

namespace Tests.Account;

[Collection("stage")]
public sealed class BuildSettingTests : HostFixture
{
    /// <summary>
    /// Field initialisers run before the base constructor, so this path and the settings below are
    /// taken before the fixture sets anything up.
    /// </summary>
    private readonly string packaged = Folders.Packaged;
    private readonly Dictionary<PropertyInfo, object?> usual =
        typeof(SDKConfig).GetProperties().Where(static setting => setting.CanWrite).ToDictionary(static setting => setting, static setting => setting.GetValue(null));

    public BuildSettingTests() => Folders.Packaged = Directory.CreateTempSubdirectory("farm-settings-").FullName;

    public override void Dispose()
    {
        foreach (var (setting, value) in usual)
            setting.SetValue(null, value);
        // Packaged still names the temporary folder here. Were it restored first, the real folder
        // would be deleted.
        Directory.Delete(Folders.Packaged, recursive: true);
        Folders.Packaged = packaged;
        base.Dispose();
    }

    [Fact]
    public void The_settings_that_came_with_the_game_reach_the_login()
    {
        // Comments and empty lines are passed over, blanks around the first equals sign are
        // dropped, and a later equals sign belongs to the value.
        Read("# LoginPassword=none", "LoginPassword = open=sesame", "", "Analytics_androidID=AB12", "Android_BundleCode=205");
        var sent = new List<msg.IMessageBase>();
        BrixGame.Functions.Net.Send = new Action<msg.IMessageBase>(sent.Add);
        new LoginModScript().SendLoginMessage();
        BrixGame.Functions.Net.Send.Dispose();

        Assert.Equal("open=sesame", Assert.IsType<msg.CSLogin>(Assert.Single(sent)).Password);
        Assert.Equal(("AB12", 205), (SDKConfig.Analytics_peltaID, SDKConfig.Android_BundleCode));
        Assert.Empty(Problems);
    }

    /// <summary>
    /// The cases are a name that no setting has, a value that is no number, and a property's own
    /// name where the file's key is Analytics_androidID.
    /// </summary>
    [Theory]
    [InlineData("LoginPasword")]
    [InlineData("Android_BundleCode")]
    [InlineData("Analytics_peltaID")]
    public void A_line_that_sets_nothing_is_named_without_its_value_and_the_others_count(string name)
    {
        Read($"{name}=s3cret", "CrashReport_ID_iOS=ab");

        Assert.Contains(name, Assert.Single(Problems));
        Assert.DoesNotContain("s3cret", Problems[0]);
        Assert.Equal("ab", SDKConfig.CrashReport_ID_iOS);
    }

    private static void Read(params string[] lines)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folders.Packaged, "config"));
        File.WriteAllLines(Path.Combine(folder.FullName, "sdk.txt"), lines);
        SDKConfig.Read();
    }
}
