namespace BrixEngine.Implement;

/// <summary>The channels of the engine's log by name, and its optional file.</summary>
public static class Logger
{
    private static readonly Dictionary<string, BrixLog> _logDic = [];
    private static StreamWriter? writer;

    internal static bool HasFile => writer is not null;

    /// <summary>Writes all channels to a new file in the working folder from now on, if asked to.</summary>
    public static void Start(bool bLogToFile)
    {
        if (bLogToFile)
            writer = new StreamWriter($"Tolk-{DateTime.Now:yyyy-M-d-H-m-s}.log") { AutoFlush = true };
    }

    /// <summary>The channel of that name, made on first use.</summary>
    public static BrixLog GetFile(string key)
    {
        if (!_logDic.TryGetValue(key, out var log))
            _logDic[key] = log = new BrixLog(key);

        return log;
    }

    public static BrixLog GetFile(LogFile key) => GetFile(key.ToString());

    public static void LogMsg(string text) => writer?.Write(text);

    public static void Shutdown()
    {
        LogMsg("end log ---------------------------\n");
        writer?.Dispose();
        writer = null;
    }
}
