namespace BrixGame;

/// <summary>The build's settings for the services behind the publisher's SDK. A setting without a value switches its service off.</summary>
public static class SDKConfig
{
    public static string Analytics_appstoreID { get; set; } = "";

    public static string Analytics_androidID { get; set; } = "";

    public static string CrashReport_ID_Android { get; set; } = "";

    /// <summary>The cloud's storage: its host, and the folders for settings and for voice messages.</summary>
    public static string StorageHost { get; set; } = "";

    public static string ListBucket { get; set; } = "list";

    public static string ChatBucket { get; set; } = "chat";

    /// <summary>What the game server asks of every client beside the player's token.</summary>
    public static string LoginPassword { get; set; } = "";

    public static string Android_BundleVersion { get; set; } = "1.0.0";

    public static int Android_BundleCode { get; set; } = 100;

    /// <summary>How the publisher's iOS edition is named and signed.</summary>
    public static string IOS_Velmora_BundleId { get; set; } = "";

    public static string IOS_Velmora_Version { get; set; } = "2.0.0";

    public static string IOS_Velmora_SigningId { get; set; } = "";

    public static string IOS_Velmora_Provision { get; set; } = "";

    public static string IOS_Velmora_Provision_Name { get; set; } = "";
}
