/*
 * Drives the developer console as a user would, and checks the commands that can be typed into the
 * chat. The constructor empties the static command table, listens to outgoing messages and adds
 * the two screens; Dispose undoes the static changes so that later tests find the usual values.
 * Open loads the sample table and shows the console, Press taps something by name, and Run chooses
 * a row, types its inputs and presses the button that executes it. What reached the network is
 * then read from the sent list.
 */
using BrixGame;
using msg;
using Stage;
using Tests.UI;

namespace Tests.Developer;

[Collection("stage")]
public sealed class ConsoleTests : ScreenFixture
{
    /// <summary>
    /// One command per line, its pieces parted by #: the command with its inputs, the title of the
    /// row and the help text come first. Both kinds of line end are mixed on purpose, and the last
    /// line lacks the numbers at the end, so no tab shows it.
    /// </summary>
    private const string Table = "give id num#give#Gives.##1##1\r\nrain#rain#Rains.##2##1\nsnow depth#snow#Snows.##2##0\nshort x#short#Has no tab.#";

    private readonly List<IMessageBase> sent = [];
    /// <summary>
    /// Copied into an array, because the static collection itself is cleared for each test.
    /// </summary>
    private readonly KeyValuePair<string, string>[] usual = [.. GMUILogic.localeValues];

    public ConsoleTests()
    {
        GMUILogic.localeValues.Clear();
        // Send is static, so the handler must be taken off again in Dispose, or messages of later
        // tests would still reach this list.
        BrixGame.Functions.Net.Send += sent.Add;
        AddContent("ui-console/UI-GMTips.template");
        AddContent("ui-console/DebugScreen.template");
    }

    private static SceneObject Box => SceneObject.Find("GMBox")!;

    private static SceneObject List => Box.FindDeep("Panel")!;

    private static List<InputField> Inputs => Box.FindDeep("fieldGrid")!.GetAllInChildren<InputField>();

    private static string Listed => string.Join(' ', List.GetAllInChildren<Text>().Select(static label => label.Content));

    public override void Dispose()
    {
        BrixGame.Functions.Net.Send -= sent.Add;
        GMUILogic.localeValues.Clear();
        foreach (var (key, line) in usual)
            GMUILogic.localeValues.Add(key, line);
        // The test of the setting replaces this word, and the chat tests rely on it.
        FrontGMUtils.GmOpenCommand = "!KOPMZ";
        base.Dispose();
    }

    [Fact]
    public void Every_command_class_of_the_game_is_in_the_console()
    {
        // Classes are collected by reflection, so a new command class that is missing from
        // GmCommand.All fails here. Both sides are sorted, as the order does not matter.
        var classes = typeof(ClientGmObject).Assembly.GetTypes()
            .Union(typeof(CSGmCmd).Assembly.GetTypes())
            .Where(static type => type.IsSubclassOf(typeof(ClientGmObject)) || type.Name.StartsWith("CSGm", StringComparison.Ordinal));
        Assert.Equal(classes.Select(static type => type.FullName).Order(), GmCommand.All.Select(static command => command.SearchKey).Order());
        Assert.Equal(["Id", "Num", "Command"], GmCommand.All.SelectMany(static command => command.Inputs).Select(static input => input.Name));
    }

    [Fact]
    public void The_table_keeps_twins_apart_and_skips_remarks_and_short_lines()
    {
        GMUILogic.ADDGmOrder(null, '=');
        // The second piece is the key. A taken key gets a 1 at its end, so the second k becomes
        // k1; a written \n turns into a line break. "plain" is passed over in silence, while three
        // pieces without a closing # are reported as an error.
        GMUILogic.ADDGmOrder("a#k#h#\nb#k#h#\nc#web#see http://x#\nplain\nd#too#short\ne#two\\nlines#h#", '=');
        // A later call adds to the same table: k and k1 are taken, so the key grows to k11. The
        // stored value is the whole line.
        GMUILogic.ADDGmOrder("f#k#h#", '=');
        Assert.Equal(["k", "k1", "two\nlines", "k11"], GMUILogic.localeValues.Keys);
        Assert.Equal("f#k#h#", GMUILogic.localeValues["k11"]);
        Assert.Equal(["Error GM Order Parse:d#too#short"], Problems);
    }

    [Fact]
    public void Search_and_tabs_narrow_the_list()
    {
        const string Classes = "CloseGuide 显示改名UI 显示地图边框 CSGmAddItem CSGmClearAccount CSGmCmd";
        Open();
        Assert.Equal(Classes + " give rain snow short", Listed);
        Assert.Equal("rain", After("Level"));
        Assert.Equal("snow", After("More"));
        Assert.Equal("", After("Game"));
        Assert.Equal(Classes + " give", After("Main"));
        Assert.Equal("CSGmAddItem CSGmClearAccount CSGmCmd", Search("CSGm"));
        // A row is not found by its label: this text is part of a label that is listed above. For
        // rows from the table the help text counts, as "Snows" shows.
        Assert.Equal("", Search("改名"));
        Assert.Equal("snow", Search("Snows"));
        Assert.Equal(Classes + " give rain snow short", Search(""));
        // The same tab gave only rain at first; after the search was emptied it lists both rows
        // that have a 2 behind their help text.
        Assert.Equal("rain snow", After("Level"));

        string After(string tab)
        {
            Press(tab);
            return Listed;
        }

        static string Search(string text)
        {
            Box.Child("Center-Box-Left/InputField")!.Get<InputField>()!.Text = text;
            return Listed;
        }
    }

    [Fact]
    public void A_request_leaves_only_when_its_inputs_are_right()
    {
        Open();
        // A text where a number belongs, and then an empty input, must each hold the request back.
        Run("CSGmAddItem", "12", "abc");
        Run("CSGmAddItem", "", "3");
        Assert.Empty(sent);
        Press("CSGmAddItem");
        // The 3 typed before is still there when the row is chosen again, so the next Run types
        // only the first input and sends 12 and 3.
        Assert.Equal("3", Inputs[1].Text);
        Run("CSGmAddItem", "12");
        Run("CSGmCmd");
        // This row sends nothing: the list at the end has no message for it.
        Run("rain");
        Press("give");
        Assert.Contains(Box.GetAllInChildren<Text>(), static label => label.Content == "数量");
        Assert.Equal("说明：\nGives.", Box.FindDeep("DaoJuDengJi-Text")!.Get<Text>()!.Content);
        Run("give", "7", "8");
        // A class without typed text still sends its empty command, and a row of the table sends
        // its command word followed by the inputs.
        Assert.True(sent is [CSGmAddItem { Id: 12, Num: 3 }, CSGmCmd { HasCommand: true, Command: "" }, CSGmCmd { Command: "give 7 8" }]);
    }

    [Fact]
    public void The_device_forgets_the_first_steps_before_the_account_is_cleared()
    {
        var player = $"{PlayerInfo.Instance.HumanId}";
        string[] keys = [player + "ShowedLevelUI", player + "GetManufactureItem", player + "DidOrder", player + "OrderDel"];
        foreach (var key in keys)
            Preferences.Set(key, 5);
        (bool IsSaved, int Sent)? comic = null;
        // Hear notes how many messages had left when the event came. The 0 expected below proves
        // that the event precedes the request; null would mean that it never came.
        BrixGame.Events.Game.OnActSaveComic += Hear;
        Open();
        Run("CSGmClearAccount");
        BrixGame.Events.Game.OnActSaveComic -= Hear;

        // Only the first key is set to 0. The others are removed, so reading them gives the
        // fallback of -1.
        Assert.Equal([0, -1, -1, -1], keys.Select(static key => Preferences.GetInt(key, -1)));
        Assert.Equal((false, 0), comic);
        Assert.IsType<CSGmClearAccount>(Assert.Single(sent));

        void Hear(bool isSaved) => comic = (isSaved, sent.Count);
    }

    /// <summary>
    /// An empty reply mostly marks ordinary talk. Rows come in near pairs: the word must start the
    /// line, match in case and stand alone, and longer sentences that begin with it are left alone.
    /// An exclamation mark of full width is accepted too.
    /// </summary>
    [Theory]
    [InlineData("FPS", "InvalidStr", "")]
    [InlineData("FPS 1", "InvalidStr", "counter")]
    [InlineData("fps 1", "", "")]
    [InlineData("FPSs are fun", "", "")]
    [InlineData("FPS is low today, yours too?", "", "")]
    [InlineData("TF 60", "InvalidStr", "rate")]
    [InlineData("TF", "", "")]
    [InlineData("TF60", "", "")]
    [InlineData("TF is that", "", "")]
    [InlineData("ClientCode please", "user 7", "")]
    [InlineData("ClientCodes are secret", "", "")]
    [InlineData("！debug", "", "names")]
    [InlineData("！KOPMZ now", "InvalidStr", "console")]
    [InlineData("say !KOPMZ", "", "")]
    public void A_line_of_the_chat_does_what_its_first_word_says(string line, string reply, string change)
    {
        var (changes, uid) = (new List<string>(), PlatformSDK.Instance.Uid);
        PlatformSDK.Instance.Uid = "user 7";
        BrixGame.Events.MainUILogic.ShowGM += Hear;
        var answer = FrontGMUtils.CheckForntGM(line);
        BrixGame.Events.MainUILogic.ShowGM -= Hear;
        PlatformSDK.Instance.Uid = uid;

        (string Name, bool IsChanged)[] others = [("counter", Screens.IsVisible("DebugScreen")), ("rate", Time.TargetFrameRate != 30), ("names", Screens.bShowFrameName)];
        // Lists whichever effects occurred, so a command that also sets off a second one fails.
        changes.AddRange(others.Where(static other => other.IsChanged).Select(static other => other.Name));
        Assert.Equal((reply, change), (answer, string.Join(' ', changes)));

        void Hear() => changes.Add("console");
    }

    [Theory]
    [InlineData("FPS 0")]
    [InlineData("FPS on")]
    [InlineData("FPS  1")]
    public void Any_other_second_word_hides_the_frame_rate(string line)
    {
        // The counter is shown first, as otherwise a line that did nothing would pass too.
        FrontGMUtils.CheckForntGM("FPS 1");
        Frames(2);
        Assert.Equal(("InvalidStr", false), (FrontGMUtils.CheckForntGM(line), Screens.IsVisible("DebugScreen")));
    }

    [Theory]
    [InlineData("GmOpenCommand = sesame", "InvalidStr")]
    [InlineData("GmOpenCommand =", "")]
    public void The_consoles_word_is_a_setting(string setting, string reply)
    {
        // The new word takes the place of the old one, which then counts as ordinary talk. With an
        // empty setting neither word is answered.
        GameConfig.ParseConfig(setting);
        Assert.Equal(("", reply), (FrontGMUtils.CheckForntGM("!KOPMZ"), FrontGMUtils.CheckForntGM("sesame")));
    }

    private void Open()
    {
        // The table is filled before the frame is shown, so that the rows are there when the
        // console builds its list.
        GMUILogic.ADDGmOrder(Table, '=');
        Screens.ShowFrame(GMUILogic.Template);
        Frames(12);
    }

    private void Press(string name)
    {
        Tap(Box.FindDeep(name)!);
        Frames(2);
    }

    private void Run(string row, params string[] typed)
    {
        Press(row);
        // Zip stops at the shorter side, so inputs without a given text keep what they had.
        foreach (var (input, text) in Inputs.Zip(typed))
            input.Text = text;
        Press("btnZhixing");
    }
}
