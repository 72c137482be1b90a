using Stage;

namespace BrixEngine.Implement;

/// <summary>A named channel: what is written to it reaches the game's log, the log file and whoever listens.</summary>
public sealed class BrixLog(string name = "") : IBrixLog
{
    /// <summary>Raised with every finished text: local time, level, channel and message.</summary>
    public static event Action<string>? OnLogMsg;

    public string Name { private get; set; } = name;

    public void LogError(string msg)
    {
        Log.Error($"{Name}: {msg}");
        Collect("error", msg);
    }

    public void LogWarning(string msg)
    {
        Log.Warn($"{Name}: {msg}");
        Collect("warning", msg);
    }

    public void LogMsg(string msg)
    {
        Log.Info($"{Name}: {msg}");
        Collect("normal", msg);
    }

    public void LogException(Exception ex)
    {
        Log.Error($"{Name}: {ex}");
        Collect("exception", $"type: {ex.GetType().FullName}\nmsg: {ex.Message}\nstack:\n{ex.StackTrace}");
    }

    private void Collect(string level, string msg)
    {
        if (OnLogMsg is null && !Logger.HasFile)
            return;

        var now = DateTime.Now;
        var text = $"{now:yyyy-M-d H:m:s}\n{level}:\n{Name}: {msg}";
        Logger.LogMsg(text);
        OnLogMsg?.Invoke(text);
    }
}
