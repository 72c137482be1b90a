/*
 * Catalogues scripted routes to screens and panels, each pairing a goal with the play lines that
 * should lead there. RestlessPlayer draws from All when he sets out and picks among Chores while
 * on the farm, and Reach counts the goals of All among the sights still to be met. Buildings stand
 * in the steps as numbers in angle brackets, which Lines replaces by names only as each step is
 * asked for. RestlessPlayer.Follow plays these lines in turn and drops the rest of a way once the
 * path of a tap, hold or drag stays out of sight.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using BrixGame;

namespace Tests.Playing;

/// <summary>How a player gets from his farm to a screen, or to a panel of one. Steps are lines of a play.</summary>
/// <param name="Goal">The path of what he sees at the end.</param>
internal sealed partial record Way(string Goal, params string[] Steps)
{
    /// <summary>
    /// Keys into ConfBuildingBasics, whose rows supply the names used in paths. A wrong number goes
    /// unnoticed when the list is built, since the lookup happens only when Lines is enumerated.
    /// </summary>
    private const int Farmhouse = 1001, OrderBoard = 1002, Granary = 1003, GoodsDepot = 1004, Harbour = 1006, ParrotHouse = 1009;
    private const int ChickenCoop = 1201, CowShed = 1202, FeedMill = 2001, Bakery = 2002, Fountain = 3006, SmallTree = 4001;

    /// <summary>
    /// Has to come before any step built on Setting: Follow grants a path eight waits of 0.3, about
    /// 2.4 seconds, to come into sight before it gives up.
    /// </summary>
    private const string Settings = "tap UI-Main/Pages/to-UI-shezhi";
    /// <summary>
    /// Only a prefix, ending in a slash; each use appends the name of one entry to complete the
    /// path.
    /// </summary>
    private const string Setting = "tap UI-shezhi/shezhi/Image/shezhi/Mask/VerticalLayoutGroup/";
    private const string Neighbours = "tap UI-Main/Menu/to-UI-Neighbours";
    private const string Chat = "tap UI-Main/Pages/to-UI-Chat";
    private const string Mail = "tap UI-Main/Pages/to-UI-Mail";

    private const string Make = "tap UI-Production/Sheet/Chosen/MakeBtn";
    /// <summary>
    /// Where this is listed twice, the second tap is checked for sight afresh, so the way simply
    /// ends if the button has gone after the first.
    /// </summary>
    private const string Pay = "tap UI-Production/Sheet/Queue/Template(Clone)/PayBtn";
    private const string Refuse = "tap UI-Orders/Window/Order/RefuseBtn";
    private const string Hurry = "tap UI-Orders/Window/Nobody/HurryBtn";

    /// <summary>To and fro over the band of the screen into which an open pen is moved.</summary>
    private const string OverPen = "240,240 340,250 240,280 340,305 130,305 130,245 240,260 1.2";

    private static readonly string[] newFarm = ["as me CSGmClearAccount", "wait 3"];
    /// <summary>
    /// Spread in front of the steps that open a raid screen. Static initialisers run in textual
    /// order, so this array and the one above must stay ahead of All, which would otherwise spread
    /// null and throw.
    /// </summary>
    private static readonly string[] raidTries = ["forgive me", "forgive sam", "prepare me 703=3"];

    /// <summary>
    /// The form of a goal decides how Reach recognises it: with a slash it is looked up as a path
    /// in the scene, without one as a frame on display. Steps that prepare something go before the
    /// tap that relies on it.
    /// </summary>
    public static IReadOnlyList<Way> All { get; } =
    [
        new("UI-Build", "tap UI-Main/Build"),
        new("UI-Granary", Tap(Granary)),
        new("UI-Goods", Tap(GoodsDepot)),
        new("UI-Orders", "prepare me 101=9 102=9", Tap(OrderBoard)),
        new("UI-Production", "prepare me 101=9 102=9", Tap(FeedMill)),
        new("UI-WeiYang", Tap(ChickenCoop)),
        new("UI-Offer", Tap(SmallTree)),
        new("UI-zhuangshi", $"hold {Picture(Fountain)} 0.9"),
        new("UI-ShengQi", Tap(Farmhouse)),
        new("UI-VoiceMessage", Tap(ParrotHouse), "hold UI-VoiceMessage/bg/Button 1.5"),
        new("UI-chuanyun", "tide 0", "wait 6", "cargo me", Tap(Harbour)),
        new("UI-chongwu", [.. raidTries, "tap UI-Main/Menu/to-UI-chongwu", "wait 2.5"]),
        new("UI-chongwu/End", [.. raidTries, "tap UI-Main/Menu/to-UI-chongwu", "wait 3", "tap UI-chongwu/ship01", "wait 3"]),
        new("UI-toucai", [.. raidTries, "tap UI-Main/Menu/to-UI-toucai", "wait 2.5"]),
        new("UI-toucai/End", [.. raidTries, "tap UI-Main/Menu/to-UI-toucai", "wait 3", "tap UI-toucai/dao01", "wait 2"]),
        new("UI-shezhi/shezhi/Image/Message", "tap UI-Main/Player/Portrait"),
        new("UI-shezhi/VolumeSettings", Settings, Setting + "TemplateSound"),
        new("UI-shezhi/ChoosePortrait", Settings, Setting + "TemplatePortrait"),
        new("UI-shezhi/ChooseNationality", Settings, Setting + "TemplateNationality"),
        new("UI-shezhi/ChooseLanguage", Settings, Setting + "TemplateLanguage"),
        new("UI-shezhi/AdvancedSetup", Settings, Setting + "AdvancedSetup"),
        new("UI-Rename", Settings, Setting + "TemplateName"),
        new("UI-AccountSetting", Settings, Setting + "AccountInformation"),
        new("UI-Appeal", Settings, Setting + "TemplateHelp", "tap UI-HostSheet/Sheet/Choices/HostLostFarm"),
        new("UI-ChengJiu", "tap UI-Main/Pages/to-UI-ChengJiu"),
        new("UI-ChengJiuTips", "prepare me farm=NearlyAchieved", Tap(OrderBoard), "tap UI-Orders/Window/Order/DeliverBtn"),
        new("UI-ChongZhi", "tap UI-Main/Purse/to-UI-ChongZhi"),
        new("UI-Neighbours", "as sam CSFriendRequest BeReqId=@me", "as me CSFriendAccept ReqId=@sam", Neighbours),
        new("UI-InviteFacebook", Neighbours, "tap UI-Neighbours/Sheet/Invite"),
        new("UI-Visit", Neighbours, "tap UI-Neighbours/Sheet/People/Viewport/Content/Template(Clone)", "wait 2"),
        new("UI-Chat", Chat),
        new("UI-XinXi", Chat, "as sam CSChatMsg Channel=CC_WORLD Content=Hello", "tap UI-Chat/Window/Conversation/Lines/Content/0/Other/Portrait"),
        new("UI-Mail", Mail),
        new("UI-Mail/Window/Conversation", "as sam CSMailChatSend HumanId=@me Content=Hello", Mail, "tap UI-Mail/Window/Inbox/Content/Template(Clone)"),
        new("UI-GMTips", Chat, "tap UI-Chat/Window/Conversation/Input", "type !KOPMZ", "key Enter"),
        new("DebugScreen", "order FPS 1", "wait 0.5"),
        new("UI-Alert", "ask", "wait 0.5"),
        new("UI-Loading", "host logout", "wait 0.3"),
        new("UI-Reconnect", "servers off", "skip 30", "wait 1", "servers on", "wait 0.1"),
        new("UI-LevelUp", "give 3 1200"),
        new("UI-FunOpen", [.. newFarm, "tap UI-Main/Menu/to-UI-chongwu"]),
        new("UI-FacebookTips", "host switch", "wait 6", "prepare me level=9", "wait 0.5", "give 3 430", "tap UI-LevelUp/LevelBG/Image/closeBtn"),
    ];

    /// <summary>Work that chance would seldom get done.</summary>
    public static IReadOnlyList<Way> Chores { get; } =
    [
        new("UI-WeiYang", Tap(ChickenCoop), $"drag UI-WeiYang/ShouHuo/Image/Image {OverPen}", $"drag UI-WeiYang/WeiYang/Image/Image {OverPen}"),
        new("UI-WeiYang", "give 401 3", Tap(ChickenCoop), $"drag UI-WeiYang/WeiYang/Image/Image {OverPen}"),
        new("UI-WeiYang", "give 402 2", Tap(CowShed), "tap UI-WeiYang/Animals/Slots/Template(Clone)", $"drag UI-WeiYang/WeiYang/Image/Image {OverPen}"),
        new("UI-Production", "prepare me 101=9 102=9", Tap(FeedMill), Make, Make, Pay, Pay),
        new("UI-Production", "prepare me 101=9", Tap(Bakery), Make),
        new("UI-Orders", Tap(OrderBoard), Refuse, Refuse, Hurry, Hurry),
        new("UI-Orders", "prepare me 101=9 102=9", Tap(OrderBoard), "tap UI-Orders/Window/Order/DeliverBtn"),
    ];

    /// <summary>The steps with the buildings' names, which are those of the language that he has chosen last.</summary>
    public IEnumerable<string> Lines => Steps.Select(static step => Kind().Replace(step, static kind => ConfBuildingBasics.Get(int.Parse(kind.Groups[1].Value, CultureInfo.InvariantCulture))!.Name));

    /// <summary>
    /// Group 1 holds the digits alone, so &lt;1002&gt; yields 1002, while Template(Clone) and #1
    /// pass through untouched.
    /// </summary>
    [GeneratedRegex(@"<(\d+)>")]
    private static partial Regex Kind();

    /// <summary>
    /// Quoted so that a building name with a space remains one word of the line. The path must
    /// begin with BuildingRoot, because Follow tests for that prefix before it adds an approach.
    /// </summary>
    private static string Picture(int kind) => $"\"BuildingRoot/building/<{kind}>#1/sprite\"";

    /// <summary>
    /// For 1002 this gives: tap "BuildingRoot/building/&lt;1002&gt;#1/sprite", with the number
    /// still to be replaced by Lines.
    /// </summary>
    private static string Tap(int kind) => $"tap {Picture(kind)}";
}
