/*
 * Tests the bridge between game and host in both directions. Say delivers a text as the host would
 * and runs the frames in which the game hears it; the outcome shows in Sdk, Connections, Problems
 * or the message box. The other way round, the scripted Host records the calls that the game
 * makes, with their arguments. Much of the state behind this is static or a single instance, so
 * tests that change it put it back by hand, mostly before they assert, so that a failure does not
 * reach the next test.
 */
using System.Globalization;
using System.Reflection;
using BrixGame;
using BrixGame.SDKFunctions;
using Stage;

namespace Tests.Account;

[Collection("stage")]
public sealed class HostAnswerTests : HostFixture
{
    /// <summary>
    /// The form is a name, two colons, then pairs parted by $#. A pair splits at its first equals
    /// sign, so tokenId keeps "a=b"; a further part after another pair of colons is dropped. An
    /// empty last pair, a repeated key or a missing name spoils the whole answer.
    /// </summary>
    [Theory]
    [InlineData("login_result::result=1$#tokenId=a=b$#userId=7", "result=1 tokenId=a=b userId=7")]
    [InlineData("device_status::netstatus=", "netstatus=")]
    [InlineData("app_pause", "none")]
    [InlineData("app_pause::", "none")]
    [InlineData("versioncode::::code=7", "code=7")]
    [InlineData("versioncode::code=7::pId=8", "code=7")]
    [InlineData("Login_Result::result=1", "result=1")]
    [InlineData("versioncode::code=7$#", null)]
    [InlineData("versioncode::code=7$#code=8", null)]
    [InlineData("::", null)]
    public void An_answer_is_understood_whole_or_not_at_all(string text, string? expected)
    {
        string? heard = null;
        // Three outcomes are told apart: "none" for an answer without pairs, the joined pairs, and
        // null when the listener was not called at all.
        Action<Dictionary<string, string>?> listener = answer => heard = answer is null ? "none" : string.Join(' ', answer.Select(static pair => $"{pair.Key}={pair.Value}"));
        Velmora.OnEverySingleInfo += listener;
        Say(text);
        Velmora.OnEverySingleInfo -= listener;

        Assert.Equal(expected, heard);
        Assert.Equal(expected is null, Problems.Count > 0);
    }

    [Fact]
    public void A_name_with_the_marks_of_the_form_in_it_breaks_nothing()
    {
        // The name holds each mark that parts an answer. Written out as it is, it would add a key
        // c or cut off userId, so the test looks at the exact keys and at the value after the
        // name.
        var text = CallbackText.Write("login_result", ("result", "1"), ("userName", "a::b:::c$#c=d"), ("userId", "7"));
        Assert.True(CallbackText.TryRead(text, out _, out var answer));
        Assert.Equal(["result", "userName", "userId"], answer!.Keys);
        Assert.Equal("7", answer["userId"]);
    }

    [Fact]
    public void Six_refused_logins_are_five_new_tries_and_a_word_to_the_player()
    {
        // Each login that the game asks for gets this refusal, so the first try and five more make
        // six calls. The box must still be missing after five frames and be there after ten more.
        Host.Answers["login"] = "login_result::result=0$#code=3";
        Sdk.Login();
        Frames(5);
        Assert.Null(Question());
        Frames(10);

        Assert.Equal(6, Host.CountOf("login"));
        Assert.Equal("SDKLoginFailed", Question());
        Assert.Equal(0, Connections);
    }

    /// <summary>
    /// A login counts only with a result of 1, a token and a user id that is not empty. Each bad
    /// case breaks one of these, and must leave Uid empty and open no connection.
    /// </summary>
    [Theory]
    [InlineData("result=1$#tokenId=t$#userId=7", true)]
    [InlineData("result=1$#tokenId=t$#userId=", false)]
    [InlineData("result=1$#tokenId=t", false)]
    [InlineData("result=1$#userId=7", false)]
    [InlineData("result=yes$#tokenId=t$#userId=7", false)]
    [InlineData("tokenId=t$#userId=7", false)]
    public void Only_a_whole_login_leads_to_the_server(string answer, bool isGood)
    {
        Say("login_result::" + answer);
        Assert.Equal((isGood ? 1 : 0, isGood ? "7" : ""), (Connections, Sdk.Uid));
        // Everything else is tried again.
        Assert.Equal(isGood ? 0 : 1, Host.CountOf("login"));
        // Ends on a whole login, whatever the case was, because the Sdk instance outlives the
        // test.
        Say("login_result::result=1$#tokenId=t$#userId=7");
    }

    [Fact]
    public void An_answer_that_lacks_a_key_changes_nothing()
    {
        Say("channelid_result::serviceID=s$#channelID=c$#serviceCode=x$#localeID=en");
        Say("device_info::device=D$#osVersion=1$#macaddr=m$#idfa=i$#companyStr=c");
        Say("login_result::result=1$#tokenId=t$#userId=7");
        // From here on each answer lacks something: two keys of the channel, everything of the
        // device, the token of the new account. Even the values that are there, such as
        // channelID=other and userId=8, must not be taken over.
        Say("channelid_result::channelID=other");
        Say("device_info");
        Say("switch_account_result::result=1$#userId=8");

        Assert.Equal(("s", "c", "D", "7", "t"), (Sdk.ServiceId, Sdk.ChannelId, Sdk.DClientLocatConfig.DeviceDesc, Sdk.Uid, Sdk.Token));
    }

    [Fact]
    public void A_crash_report_tells_whose_game_has_failed()
    {
        // Keeps the shared service and folder, since the report must go to a file that this test
        // can read and delete.
        var (service, data) = (Sdk.CrashReport, Folders.Data);
        (Sdk.CrashReport, Folders.Data, SDKConfig.CrashReport_ID_Android) = (new LocalCrashReport(), Directory.CreateTempSubdirectory("farm-reports-").FullName, "0123456789");
        Sdk.initCrashReport();
        Sdk.SetGameInfo(3, "Anna", "4711", "1", "0", "1", "Village");
        Log.Warn("a hen is late");
        Log.Error("the barn is on fire");
        // Read into memory now, because the folder is gone before the assertion. Only the error
        // may have made a report: a second line for the warning would fail Single.
        var reports = File.ReadAllLines(Path.Combine(Folders.Data, "crash-reports.txt"));
        Sdk.CrashReport.Init("");
        Directory.Delete(Folders.Data, recursive: true);
        (Sdk.CrashReport, Folders.Data, SDKConfig.CrashReport_ID_Android) = (service, data, "");

        Assert.EndsWith("app 0123456789 player 4711: the barn is on fire", Assert.Single(reports));
    }

    [Fact]
    public void What_the_host_answers_is_noted_without_its_values()
    {
        var lines = new List<string>();
        Action<LogLevel, string> listener = (_, text) => lines.Add(text);
        Log.Written += listener;
        SDKUtils.IS_VELMORA_DEBUG_LOG = true;
        Say("login_result::result=1$#tokenId=s3cret$#userId=7$#userName=Anna");
        Say("device_info::device=D$#osVersion=1$#macaddr=02:11:22$#idfa=ad-7$#companyStr=c");
        Say("""FB_GetFriendList::result=1$#msg=$#datalist={"data":[{"id":"f1","name":"Bertha","picture":{}}]}""");
        // The repeated key makes this answer unreadable, so the complaint about it is tested too:
        // it must not quote the token either.
        Say("login_result::tokenId=s3cret$#tokenId=s3cret");
        SDKUtils.IS_VELMORA_DEBUG_LOG = false;
        Log.Written -= listener;

        // Guards the next check, which a log without any lines would pass as well.
        Assert.Contains(lines, static line => line.Contains("login_result"));
        Assert.DoesNotContain(lines, static line => line.Contains("s3cret") || line.Contains("02:11:22") || line.Contains("ad-7") || line.Contains("Bertha"));
    }

    [Fact]
    public void Analytics_keep_only_the_latest_events()
    {
        AnalyticsInterface.VirtualCurrency_OnChargeRequest("7", "gems", 0.99, "EUR", 50, "card");
        AnalyticsInterface.VirtualCurrency_OnChargeSuccess("7");
        // With the two events above, 199 more make 201. The limit is 200, so the request falls out
        // and the success becomes the oldest.
        for (var i = 0; i < 199; i++)
            AnalyticsInterface.Item_OnUse("saw", 1);

        Assert.Equal(200, Analytics.Events.Count);
        Assert.Equal(nameof(AnalyticsInterface.VirtualCurrency_OnChargeSuccess), Analytics.Events.First());
    }

    /// <summary>
    /// The answer with the further page does not say which list it continues. The game has to
    /// remember that from the answer before it, and the flag on the new friend shows which one it
    /// took.
    /// </summary>
    [Theory]
    [InlineData("FB_GetFriendList", true)]
    [InlineData("FB_GetFriendList_invitable", false)]
    public void A_further_page_of_friends_joins_the_list_that_was_asked_for_last(string list, bool arePlayers)
    {
        Say(list + """::result=1$#datalist={"data":[]}""");
        Say("""FB_GetFriendList_next::result=1$#datalist={"data":[{"id":"f9","name":"Otto","picture":{}}]}""");

        Assert.Equal(arePlayers, PlatformFriendsMod.Instance.GetPlatformFriend("f9")!.IsGameFriend);
        PlatformFriendsMod.Instance.ClearFriend();
    }

    [Fact]
    public void Every_call_reaches_the_host_under_the_name_that_it_knows_with_the_arguments_in_order()
    {
        // Maps a method of AndroidAgent to the name that the host knows it by. A method that is
        // not listed here must reach the host under its own name, so a new one with a different
        // name needs an entry.
        Dictionary<string, string> otherNames = new()
        {
            ["Login"] = "login",
            ["SetPurchaseInfo"] = "setPurchaseInfo",
            ["SwitchAccount"] = "switchAccount",
            ["killGame"] = "ExitFromGame",
            ["SetGameInfo"] = "setGameInfo",
            ["OpenServiceQuestion"] = "ServiceQuestion",
            ["YingyongbaoLogin"] = "SetLoginType",
            ["RestartGame"] = "restartApplication",
            ["SendVoraSpecAttr"] = "SendSpecAttr",
            ["CopyTextToClipboard"] = "copyTextToClipboard",
            ["PlaySystemSound"] = "Vibrate500",
            ["SetSystemBrightness"] = "ChangeLight",
            ["SetPhoneBrightness"] = "SetScreenLight",
            ["FBShareInfo"] = "FBPhotoShare",
            ["FB_Friend_Invitation"] = "Friend_Invitation",
        };
        var operations = typeof(AndroidAgent).GetMethods(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly);
        // An entry whose method was renamed or removed fails here instead of going unnoticed.
        Assert.Empty(otherNames.Keys.Except(operations.Select(static operation => operation.Name)));
        foreach (var operation in operations)
        {
            // Each argument is its place: so no two are alike, and of two flags in a row only one is set.
            var arguments = Array.ConvertAll(operation.GetParameters(), static parameter => parameter.ParameterType == typeof(bool)
                ? parameter.Position % 2 == 0
                : Convert.ChangeType(parameter.Position, parameter.ParameterType, CultureInfo.InvariantCulture));
            Host.Calls.Clear();

            operation.Invoke(null, arguments);

            var call = Assert.Single(Host.Calls);
            Assert.Equal(otherNames.GetValueOrDefault(operation.Name, operation.Name), call.Method);
            // EndRecordVoice is the exception: the host must get the text "0" from it, whatever
            // was passed in.
            Assert.Equal(operation.Name == nameof(AndroidAgent.EndRecordVoice) ? ["0"] : arguments, call.Arguments);
        }
    }

    [Fact]
    public void The_recent_list_of_nobody_is_neither_asked_for_nor_saved()
    {
        // Drops what the fixture's own set-up may have asked of the host, so that the list below
        // holds only this test's calls.
        Host.Calls.Clear();
        foreach (var uid in new[] { "", "7" })
        {
            Sdk.RequestRecentList(uid);
            Sdk.SaveRecentList(uid, "north");
        }

        Assert.Equal(["RequestRecentList 7", "SaveRecentList 7"], Host.Calls.Select(static call => $"{call.Method} {call.Arguments[0]}"));
    }

    /// <summary>
    /// The word is compared with its case, so "Success" is a failure. A failure is still announced,
    /// as false, and does not pass in silence.
    /// </summary>
    [Theory]
    [InlineData("pick_picture::result=success", true)]
    [InlineData("pick_picture::result=Success", false)]
    [InlineData("pick_picture::result=cancel", false)]
    public void A_picture_is_picked_only_when_the_host_says_success(string text, bool isPicked)
    {
        var heard = new List<bool>();
        BrixGame.Events.Common.OnPickPictureResult += heard.Add;
        Say(text);
        // This removes the handler although it is a new delegate: two delegates for the same
        // method of the same list are equal.
        BrixGame.Events.Common.OnPickPictureResult -= heard.Add;

        Assert.Equal([isPicked], heard);
    }

    [Fact]
    public void The_store_channel_stays_once_the_host_has_named_it()
    {
        var states = new List<bool>();
        // The second "other" is the point: once "tencent" has set the flag, a different type must
        // not clear it.
        foreach (var type in new[] { "other", "tencent", "other" })
        {
            Say("android_chnnel_type::Type=" + type);
            states.Add(GameConfig.bTencent);
        }

        GameConfig.bTencent = false;
        Assert.Equal([false, true, true], states);
    }
}
