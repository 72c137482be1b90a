using System.Globalization;
using System.Text;
using BrixGame.SDKFunctions;
using Stage;

namespace BrixGame;

/// <summary>Writes the game's errors into a file, and now and then hands that to the publisher.</summary>
/// <remarks>
/// It records after <see cref="Init"/>, and uploads after <see cref="Start"/> once a player is known. What is to be uploaded
/// waits in an outbox until the host says that it has arrived.
/// </remarks>
public sealed class GameClientLog
{
    /// <summary>Neither file grows beyond this by more than one record or upload; what comes then is lost.</summary>
    public const int MostBytes = 256 * 1024;

    private const int FewestBytes = 11, LongestRecord = 8 * 1024;

    private readonly List<LogInfo> appendingList = [];
    private int logTimes, mainThread;
    private float lastUpdateTime;
    private bool bUploadingLog;

    /// <summary>The key under which the outbox is on its way.</summary>
    private string? awaitedKey;

    /// <summary>The kinds of lines; their numbers are the bits of <see cref="LogTypeMask"/>.</summary>
    public enum Kind
    {
        Error = 0,
        Assert = 1,
        Warning = 2,
        Log = 3,
        Exception = 4,
    }

    [ForScripts]
    public static GameClientLog Instance { get; } = new();

    /// <summary>Nothing follows from it in this edition.</summary>
    public bool EnableVelmora { get; set; }

    /// <summary>Whether the file is uploaded.</summary>
    public bool Enable { get; set; }

    /// <summary>More records than so many are uploaded at once.</summary>
    public int MaxLog { get; set; }

    public int UploadIntervalSec { get; set; }

    public int LogTypeMask { get; set; }

    private static string logFileName => $"{Folders.Data}/error.log";

    private static string Outbox => logFileName + ".outbox";

    [ForScripts]
    public void Init()
    {
        mainThread = Environment.CurrentManagedThreadId;
        Log.Written -= Hear;
        Log.Written += Hear;
        (MaxLog, UploadIntervalSec) = (50, 3600);
        LogTypeMask |= 1 << (int)Kind.Error | 1 << (int)Kind.Exception;
        (EnableVelmora, Enable) = (false, false);
    }

    [ForScripts]
    public void Start()
    {
        if (Enable)
            return;

        Velmora.OnLogin += onLoginResult;
        Velmora.OnUploadUserFile += OnUploaded;
        (Enable, lastUpdateTime) = (true, (float)Time.RealNow);
    }

    /// <summary>Neither records nor uploads any more.</summary>
    [ForScripts]
    public void Stop()
    {
        Log.Written -= Hear;
        Velmora.OnLogin -= onLoginResult;
        Velmora.OnUploadUserFile -= OnUploaded;
        (Enable, awaitedKey) = (false, null);
    }

    public void logCallback(string message, string stackTrace, Kind type)
    {
        if (!bUploadingLog)
        {
            foreach (var held in appendingList)
                logToFile(held.type, held.content, held.stackTrace);
            appendingList.Clear();
        }

        if (Time.RealNow - lastUpdateTime > UploadIntervalSec)
        {
            uploadLogFile();
            lastUpdateTime = (float)Time.RealNow;
        }

        if ((LogTypeMask & 1 << (int)type) == 0)
            return;

        logTimes++;
        if (bUploadingLog)
        {
            appendingList.Add(new LogInfo(type.ToString(), message, stackTrace));
            return;
        }

        logToFile(type.ToString(), message, stackTrace);
        CheckAndUpload(false);
    }

    public static void logToFile(string type, string message, string stackTrace) => OnDisk(() =>
    {
        if (SizeOf(logFileName) >= MostBytes)
            return;

        var record = WithoutSecrets($"{Time.Calendar.GetLocalNow().ToString("G", CultureInfo.InvariantCulture)} [{type}]{message}\n{stackTrace}");
        File.AppendAllText(logFileName, record[..Math.Min(record.Length, LongestRecord)] + "\n", Encoding.UTF8);
    });

    public static void emptyLogFile() => OnDisk(static () => File.WriteAllBytes(logFileName, Encoding.UTF8.Preamble));

    public void CheckAndUpload(bool force)
    {
        if (force || logTimes > MaxLog || (long)(DateTime.UtcNow - File.GetLastWriteTimeUtc(logFileName)).TotalSeconds > UploadIntervalSec)
            uploadLogFile();
    }

    public void uploadLogFile()
    {
        if (!Enable || PlatformSDK.Instance.Uid is not { Length: > 0 } user || bUploadingLog || awaitedKey is not null)
            return;

        OnDisk(FillOutbox);
        if (SizeOf(Outbox) == 0)
            return;

        var today = Time.Calendar.GetLocalNow();
        (bUploadingLog, awaitedKey) = (true, $"clientlog/{user}_log_{today.Year.Written()}_{today.Month.Written()}_{today.Day.Written()}");
        AndroidAgent.UploadUserFile(SDKConfig.ALi_BucketListName, awaitedKey, Outbox, append: true);
        (logTimes, bUploadingLog) = (0, false);
    }

    private static long SizeOf(string file) => new FileInfo(file) is { Exists: true } found ? found.Length : 0;

    private static void FillOutbox()
    {
        if (SizeOf(logFileName) < FewestBytes || SizeOf(Outbox) >= MostBytes)
            return;

        File.AppendAllText(Outbox, File.ReadAllText(logFileName), Encoding.UTF8);
        emptyLogFile();
    }

    private static string WithoutSecrets(string text)
    {
        string[] secrets = [PlatformSDK.Instance.Token, SDKConfig.LoginPassword, SDKConfig.SignedTranslationSecret, SDKConfig.KeyedTranslationKey];
        return secrets.Where(static secret => secret.Length > 0).Aggregate(text, static (rest, secret) => rest.Replace(secret, "***", StringComparison.Ordinal));
    }

    private static void OnDisk(Action work)
    {
        try
        {
            work();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Telling of it would be the next error to write down.
        }
    }

    private void Hear(LogLevel level, string text)
    {
        if (Environment.CurrentManagedThreadId != mainThread)
        {
            Tasks.Post(() => Hear(level, text));
            return;
        }

        var trace = text.IndexOf("\n   at ", StringComparison.Ordinal);
        if (level == LogLevel.Error && trace >= 0)
            logCallback(text[..trace], text[(trace + 1)..], Kind.Exception);
        else
            logCallback(text, "", level == LogLevel.Error ? Kind.Error : level == LogLevel.Warn ? Kind.Warning : Kind.Log);
    }

    private void onLoginResult(Dictionary<string, string>? answer)
    {
        if (answer?.GetValueOrDefault("result") == "1")
            CheckAndUpload(force: File.Exists(Outbox));
    }

    private void OnUploaded(Dictionary<string, string>? answer)
    {
        if (awaitedKey is null || answer?.GetValueOrDefault("key") != awaitedKey)
            return;

        awaitedKey = null;
        if (answer.GetValueOrDefault("result") == "1")
            OnDisk(static () => File.Delete(Outbox));
    }

    private readonly record struct LogInfo(string type, string content, string stackTrace);
}
