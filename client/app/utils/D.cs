using System.Globalization;
using Stage;

namespace Utils;

/// <summary>The game's log. A text is formatted only when there are arguments, so that one with braces can be logged.</summary>
public static class D
{
    public static void log(object? format, params object?[]? paramList) => Log.Info(Text(format, paramList));

    public static void warn(object? format, params object?[]? paramList) => Log.Warn(Text(format, paramList));

    public static void error(object? format, params object?[]? paramList) => Log.Error(Text(format, paramList));

    /// <summary>Only the form that may pause is checked in this edition.</summary>
    public static void assert(bool condition, string assertString = "")
    {
    }

    /// <summary>Reports a failed condition and, if asked to, stops in the debugger.</summary>
    public static void assert(bool condition, string assertString, bool pauseOnFail)
    {
        if (condition)
            return;

        Log.Error("assert failed! " + assertString);
        if (pauseOnFail)
            SysUtil.DebugBreak();
    }

    /// <summary>Where an edition that keeps daily log files hooks <see cref="logCallback"/> to the log. This one keeps none.</summary>
    public static void InitLogCallback()
    {
    }

    public static void logCallback(string log, string stackTrace, LogLevel type) =>
        LogToFile(type == LogLevel.Info ? "Log" : type == LogLevel.Error ? "Error" : "Warning", log, stackTrace);

    /// <summary>Adds an entry to the day's log file.</summary>
    public static void LogToFile(string prefix, string content, string callstack)
    {
        var now = DateTime.Now;
        var file = Path.Combine(SysUtil.getUpdatePath(), $"log_{now.Year}_{now.Month}_{now.Day}.log");
        File.AppendAllText(file, string.Create(CultureInfo.InvariantCulture, $"{now} [{prefix} ]{content}\n{callstack}\n"));
    }

    private static string Text(object? format, object?[]? paramList) =>
        format is string text && paramList is { Length: > 0 }
            ? string.Format(CultureInfo.InvariantCulture, text, paramList)
            : Convert.ToString(format, CultureInfo.InvariantCulture) ?? "";
}
