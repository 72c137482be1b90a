/*
 * Hands each text to D as a format without arguments; fatal texts and exceptions go out as errors,
 * an exception with its message alone.
 */
namespace Tiled.Utils;

/// <summary>Plain texts for the map's log.</summary>
public static class Logger
{
    public static void Info(string text) => D.log(text);

    public static void Warn(string text) => D.warn(text);

    public static void Error(string text) => D.error(text);

    public static void Error(Exception exception) => D.error(exception.Message);

    public static void Fatal(string text) => D.error(text);
}
