using BrixGame;

namespace VelmoraBuild;

/// <summary>The settings with which the generated project of the edition for phones is finished and signed.</summary>
public static class XCodePostProcess
{
    public static string bundleName = SDKConfig.IOS_Velmora_BundleId;
    public static string? pathToBuiltProject;
    public static string version = SDKConfig.IOS_Velmora_Version;
    public static string signingId = SDKConfig.IOS_Velmora_SigningId;
    public static string provision = SDKConfig.IOS_Velmora_Provision;

    /// <summary>The game's folder on the publisher's servers.</summary>
    public static string folder = "kvx";

    public static string? arguments;

    /// <summary>Whether this is the publisher's edition.</summary>
    public static bool isVelmora = true;

    public static string projectname = "velmora";
}
