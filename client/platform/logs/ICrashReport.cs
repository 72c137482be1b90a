using Stage;

namespace BrixGame;

/// <summary>The service that collects the errors of all players' games.</summary>
internal interface ICrashReport
{
    void SetDebugMode(bool isOn);

    /// <summary>Entries of the log that are this grave or graver are reported by themselves.</summary>
    void ReportLogFrom(LogLevel level);

    /// <summary>Whether the game ends after an exception that nobody has handled.</summary>
    void SetQuitsAfterException(bool quits);

    void Init(string appId);

    /// <summary>Begins to listen for errors.</summary>
    void EnableExceptionHandler();

    /// <summary>Whose game the next reports are of.</summary>
    void SetUserId(string userId);

    /// <summary>Notes how far the game has come. The next reports tell the latest note.</summary>
    void PrintLog(string text);
}
