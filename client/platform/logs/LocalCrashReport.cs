/*
 * Turns log entries and unhandled exceptions into dated text and appends it to a local file. Init
 * has to give an app id before EnableExceptionHandler, which subscribes to both sources. Log
 * entries pass the level filter in Hear, while exceptions go straight to Report. The setters work
 * afterwards too, because their fields are read when an error arrives.
 */
using Stage;

namespace BrixGame;

/// <summary>Crash reports on a desktop computer: nothing is sent. With an app id, they are added to a file in the data folder.</summary>
internal sealed class LocalCrashReport : ICrashReport
{
    private const string FileName = "crash-reports.txt";
    private const int MostReports = 100;

    private readonly Lock gate = new();
    private LogLevel least = LogLevel.Error;
    private string appId = "", userId = "", lastNote = "";
    private bool isDebug, quits, isListening;
    private int reports;

    public void SetDebugMode(bool isOn) => isDebug = isOn;

    public void ReportLogFrom(LogLevel level) => least = level;

    public void SetQuitsAfterException(bool quits) => this.quits = quits;

    public void Init(string appId) => this.appId = appId;

    public void SetUserId(string userId) => this.userId = userId;

    public void PrintLog(string text) => lastNote = $" ({text})";

    public void EnableExceptionHandler()
    {
        // Without an app id this returns before isListening is set, so a later call, after Init,
        // can still subscribe.
        if (isListening || appId.Length == 0)
            return;

        isListening = true;
        Log.Written += Hear;
        AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
        {
            Report($"{crash.ExceptionObject}");
            if (quits)
                Main.QuitGame();
        };
    }

    private void Hear(LogLevel level, string text)
    {
        if (level >= least && appId.Length > 0)
            Report(text);
    }

    private void Report(string text)
    {
        var report = $"{Time.Calendar.GetUtcNow():u} app {appId} player {userId}{lastNote}: {text}\n";
        if (isDebug)
            Console.Error.Write(report);
        lock (gate)
        {
            try
            {
                // The count is compared before it grows: the 100th report sees 99 and is written,
                // the 101st sees 100 and is not. A failed write uses up a place too.
                if (reports++ < MostReports)
                    File.AppendAllText(Path.Combine(Folders.Data, FileName), report);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // To log this would only be the next report.
            }
        }
    }
}
