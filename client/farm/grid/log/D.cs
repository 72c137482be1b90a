/*
 * Passes the map's messages on to the handlers held in three static fields, one for each severity;
 * the format and its arguments travel separately, and no text is put together here.
 */
using Utils;

namespace Tiled.Utils;

/// <summary>How the map reports. Silent until the game attaches its log.</summary>
public static class D
{
    public static SafeAction<string, object[]> OnLogInfo;
    public static SafeAction<string, object[]> OnLogWarn;
    public static SafeAction<string, object[]> OnLogError;

    public static void log(string format, params object[] args) => OnLogInfo.SafeInvoke(format, args);

    public static void warn(string format, params object[] args) => OnLogWarn.SafeInvoke(format, args);

    public static void error(string format, params object[] args) => OnLogError.SafeInvoke(format, args);
}
