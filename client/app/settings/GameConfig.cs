using System.Globalization;
using BrixEngine;
using Stage;

namespace BrixGame;

/// <summary>
/// Where the servers are and how this build behaves. On the first scene's root it carries the build's switches; all else
/// is set by the configuration files at start-up, by the publisher's SDK, and by scripts.
/// </summary>
public class GameConfig : Behaviour
{
    public const string Game_Name = "Orbelune";
    public const string Package_Name = "game.orbelune";
    public const string UI_TEMPLATE_NAME = "ui.bundle";
    public const string GAME_CONF_BUNDLE_NAME = "game_conf.bundle";
    public const string GAME_ACT_BUNDLE_NAME = "act.bundle";
    public const string GAME_VIDEO_BUNDLE_NAME = "video_Open.bundle";
    public const string Game_MAPBundle_Name = "scn_info_map.bundle";
    public const string Game_MAP_Name = "Map.txt";
    public const string CONFIG_FILE = "config/config.txt";
    public const string CONFIG_FILE_NAME = "/Config.txt";
    public const string GAME_GM_ORDER = "GM.txt";
    public const string PAX_FILE = "pax.bin";
    public const string SERVER_FILE = "servers.txt";

    /// <summary>The patterns of the locale files, with the language's mark for {0}.</summary>
    public const string GAME_LOCALE_FILE_PER = "language_{0}.txt";
    public const string ExcelE_LOCALE_FILE_PER = "LangStr_{0}.txt";
    public const string GAME_TEMPLATE_TEXT_CONTENT_PER = "TemplateText_{0}.txt";

    /// <summary>Tells which language a device means by its own name for it. It comes with the game.</summary>
    public const string LANGUAGES_FILE = "languages.txt";

    public static bool isDebug;
    public static bool enableGM;
    public static bool showFPS = true;

    /// <summary>The game server.</summary>
    [ForScripts] public static string serverIP = "127.0.0.1";
    [ForScripts] public static int serverPort = 5000;
    [ForScripts] public static bool IsIPv6;

    /// <summary>The selected server, set by the scripts.</summary>
    [ForScripts] public static string serverID = "";
    [ForScripts] public static string serverName = "";

    /// <summary>The client's version: it chooses what the servers answer.</summary>
    [ForScripts] public static string VERSION_CODE = "1.1.3";

    /// <summary>The base addresses of the configuration server and the content server, each with a "/" behind it.</summary>
    public static string SERVER_LIST_HOST = "http://127.0.0.1/config/";
    public static string GameResURL = "http://127.0.0.1/content/";

    /// <summary>The address of the notices, with the platform, the service and the device for {0} to {2}.</summary>
    public static string GAME_NOTICE_URL = "http://127.0.0.1/notice?platform={0}&service={1}&uuid={2}";

    public static string RES_CONFIG_FILENAME = "Config.txt";

    /// <summary>The game's short name for the publisher's SDK.</summary>
    public static string SERVER_FOLDER = "kvx";
    public static string SERVER_LIST_PATH = "kvx";

    /// <summary>Whether a developer's file sends this client to the test configuration.</summary>
    public static bool InvalidConfig;

    /// <summary>The resource version that the developer's file asks for; 0 for none.</summary>
    public static int Res_Version;

    /// <summary>The locale files of the chosen language.</summary>
    [ForScripts] public static string GAME_LOCALE_FILE = GAME_LOCALE_FILE_PER;
    [ForScripts] public static string ExcelE_LOCALE_FILE = ExcelE_LOCALE_FILE_PER;
    [ForScripts] public static string GAME_TEMPLATE_TEXT_CONTENT = GAME_TEMPLATE_TEXT_CONTENT_PER;

    public static PlatFormType PLATFORM_TYPE = PlatFormType.Android;

    /// <summary>The service id that the publisher's SDK reports.</summary>
    public static string channelID = "";

    /// <summary>The device's id.</summary>
    public static string MacAddr = "";

    [ForScripts] public static string? chargeCallbackUrl;
    [ForScripts] public static string ClientCode = "";

    /// <summary>What the publisher's channel offers.</summary>
    public static bool bShowGameCenter;
    public static bool bShowLogou;
    public static bool bShowSwitch;
    public static bool bTencent;

    /// <summary>Kept for editions of other stores; this one reads none of them.</summary>
    public static string appID = "";
    public static string giftCallbackUrl = "";
    public static string IphoneIdfa = "";
    public static string GameServiceCode = "";
    public static bool BTEST_LIST = true;
    public static bool APPSTORE_EXAMINE;
    public static readonly Dictionary<string, bool> firstRunDic = [];

    /// <summary>The build's switches, set in the first scene.</summary>
    public bool IsDebug;
    public bool EnableGM;
    public bool ShowFps = true;

    /// <summary>Takes the game server and the console's word from the local file: lines such as "SERVERIP = 10.0.0.1", "#" for comments.</summary>
    public static void ParseConfig(string text)
    {
        foreach (var line in text.Split('\n', StringSplitOptions.TrimEntries))
        {
            if (line.StartsWith('#') || line.Split('=', StringSplitOptions.TrimEntries) is not [var key, var value])
                continue;

            switch (key.ToUpperInvariant())
            {
                case "SERVERIP":
                    serverIP = value;
                    break;
                case "GMOPENCOMMAND":
                    FrontGMUtils.GmOpenCommand = value;
                    break;
                case "SERVERPORT" when int.TryParse(value, CultureInfo.InvariantCulture, out var port):
                    serverPort = port;
                    break;
                case "SERVERPORT":
                    Log.Warn($"{CONFIG_FILE}: \"{value}\" is no port");
                    break;
            }
        }
    }

    [ForScripts]
    public static string GetDeviceType() => "android";

    [ForScripts]
    public static int GetDeviceTypeEnum() => (int)PlatFormType.Android;

    public static string GetUUID() => MacAddr;

    public static string GetNoticeURL() =>
        string.Format(CultureInfo.InvariantCulture, GAME_NOTICE_URL, GetDeviceType(), Uri.EscapeDataString(channelID), Uri.EscapeDataString(GetUUID()));

    protected override void OnCreate()
    {
        isDebug = IsDebug;
        enableGM = EnableGM;
        showFPS = ShowFps;
        SysConf.GAME_RES_URL = GameResURL;
    }
}
