using System.Text;
using Stage;

namespace BrixGame;

/// <summary>The debug log of the publisher's SDK, and the forms that its texts and numbers take.</summary>
[ForScripts]
public static class SDKUtils
{
    /// <summary>The file in the data folder that switches the debug log on.</summary>
    private const string Marker = "velmora.txt";

    public static bool IS_VELMORA_DEBUG_LOG { get; set; }

    public static void CheckIsEnabledVelmoraDebugLog()
    {
        IS_VELMORA_DEBUG_LOG = File.Exists(Path.Combine(Folders.Data, Marker));
        Log.Info($"0是否开启debug_log模式:{IS_VELMORA_DEBUG_LOG}");
    }

    public static void SDKDebug(string title, string info)
    {
        if (IS_VELMORA_DEBUG_LOG)
            Log.Info($"SDK [{title}] = [{info}]");
    }

    /// <summary>Notes what the host answered by names alone: values hold tokens, devices and the data of friends.</summary>
    public static void DebugCallback(string title, string type, Dictionary<string, string>? parameters)
    {
        if (IS_VELMORA_DEBUG_LOG)
            SDKDebug(title, $"type:[{type}]_param:{string.Join(',', parameters?.Keys ?? Enumerable.Empty<string>())}");
    }

    /// <summary>The text as it survives UTF-8: halves of characters become U+FFFD.</summary>
    public static string GetUtf8String(string? text) => string.IsNullOrEmpty(text) ? "" : Encoding.UTF8.GetString(Encoding.UTF8.GetBytes(text));

    /// <summary>A player's id as voice records carry it: base 32, lowest digit first.</summary>
    public static string Convert10To32(long n)
    {
        var digits = new StringBuilder();
        do
        {
            digits.Append(ConvertToAsc((int)(n & 31)));
            n >>= 5;
        }
        while (n > 0);
        return digits.ToString();
    }

    public static string ConvertToAsc(int a) => ((char)(a < 10 ? '0' + a : 'A' + a - 10)).ToString();
}
