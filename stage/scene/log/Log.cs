namespace Stage;

/// <summary>Where the stage and everything above it report: listeners decide what becomes of a line.</summary>
public static class Log
{
    /// <summary>Gets every line; may be called from any thread.</summary>
    public static event Action<LogLevel, string>? Written;

    public static void Info(string text) => Write(LogLevel.Info, text);

    public static void Warn(string text) => Write(LogLevel.Warn, text);

    public static void Error(string text) => Write(LogLevel.Error, text);

    private static void Write(LogLevel level, string text)
    {
        if (Written is { } listeners)
            listeners(level, text);
        else
            Console.Error.WriteLine($"{level}: {text}");
    }
}
