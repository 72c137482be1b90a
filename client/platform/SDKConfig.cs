using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>The build's settings for the services behind the publisher's SDK. A setting without a value switches its service off.</summary>
public static class SDKConfig
{
    private const string FileName = "config/sdk.txt";

    public static string Analytics_appstoreID { get; set; } = "";

    public static string Analytics_androidID { get; set; } = "";

    public static string Analytics_peltaID => Analytics_androidID;

    public static string AnalyticsAndroidAPPID { get; set; } = "";

    public static string CrashReport_ID_Android { get; set; } = "";

    public static string CrashReport_ID_iOS { get; set; } = "";

    /// <summary>The cloud's storage: its host, and the folders for settings and for voice messages.</summary>
    public static string ALi_HostName { get; set; } = "";

    public static string ALi_BucketListName { get; set; } = "list";

    public static string ALi_BucketChatName { get; set; } = "chat";

    /// <summary>What the game server asks of every client beside the player's token.</summary>
    public static string LoginPassword { get; set; } = "";

    /// <summary>The first translation service: the game's number there, what it signs with, and where it asks.</summary>
    public static string SignedTranslationId { get; set; } = "";

    public static string SignedTranslationSecret { get; set; } = "";

    public static string SignedTranslationUrl { get; set; } = "";

    /// <summary>The second translation service.</summary>
    public static string KeyedTranslationUrl { get; set; } = "";

    public static string KeyedTranslationKey { get; set; } = "";

    public static string Android_BundleVersion { get; set; } = "1.0.0";

    public static string Android_ShortBundleVersion { get; set; } = "1.0.0";

    public static string Android_BundleId { get; set; } = "com.orbelune.farm";

    public static int Android_BundleCode { get; set; } = 100;

    /// <summary>How the publisher's edition for phones is named and signed.</summary>
    public static string IOS_Velmora_BundleId { get; set; } = "";

    public static string IOS_Velmora_Version { get; set; } = "2.0.0";

    public static string IOS_Velmora_SigningId { get; set; } = "";

    public static string IOS_Velmora_Provision { get; set; } = "";

    public static string IOS_Velmora_Provision_Name { get; set; } = "";

    /// <summary>How the edition for the app store is named and signed, for development and for distribution.</summary>
    public static string IOS_Appstore_BundleId { get; set; } = "";

    public static string IOS_Appstore_Version { get; set; } = "1.0.0";

    public static string IOS_Appstore_SigningId { get; set; } = "";

    public static string IOS_Appstore_ProvisionDEV { get; set; } = "";

    public static string IOS_Appstore_ProvisionDIS { get; set; } = "";

    public static string IOS_Appstore_ProvisionDEV_Name { get; set; } = "";

    public static string IOS_Appstore_ProvisionDIS_Name { get; set; } = "";

    /// <summary>Takes the settings that came with the game: NAME=VALUE, one a line.</summary>
    internal static void Read()
    {
        var path = Path.Combine(Folders.Packaged, FileName);
        foreach (var line in File.Exists(path) ? File.ReadAllLines(path) : [])
        {
            if (!line.StartsWith('#') && line.Split('=', 2, StringSplitOptions.TrimEntries) is [var name, var value] && !TrySet(name, value))
                Log.Error($"{FileName}: {name} is no setting, or does not take such a value");
        }
    }

    private static bool TrySet(string name, string value)
    {
        if (typeof(SDKConfig).GetProperty(name) is not { CanWrite: true } setting)
            return false;

        if (setting.PropertyType == typeof(string))
            setting.SetValue(null, value);
        else if (int.TryParse(value, CultureInfo.InvariantCulture, out var number))
            setting.SetValue(null, number);
        else
            return false;
        return true;
    }
}
