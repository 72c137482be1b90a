using Stage;

namespace BrixGame;

/// <summary>The time stamps of the frame, and the server's clock as the client carries it on.</summary>
[ForScripts]
public static class TimeUtil
{
    private static long mServerTimeStamp;
    private static float mClientTimeStamp;

    /// <summary>Seconds since the application started, as of the last <see cref="UpdateTime"/>.</summary>
    public static float RealtimeSinceStartup;

    /// <summary>Seconds that the frame took, as of the last <see cref="UpdateTime"/>.</summary>
    public static float DeltaTime;

    /// <summary>Takes the time of the frame. Until the next call all clocks here stand still.</summary>
    public static void UpdateTime()
    {
        RealtimeSinceStartup = (float)Time.RealNow;
        DeltaTime = Time.Delta;
    }

    /// <summary>Sets the server's clock, in milliseconds.</summary>
    public static void SynchronizeServerTime(long time)
    {
        mServerTimeStamp = time;
        mClientTimeStamp = RealtimeSinceStartup;
    }

    /// <summary>The server's time in milliseconds; it moves on by whole seconds.</summary>
    public static long GetServerTime() => mServerTimeStamp + 1000 * (long)(RealtimeSinceStartup - mClientTimeStamp);

    /// <summary>Whole seconds since a server time; negative before it.</summary>
    public static int GetTimeDiff(long logicTime) => (int)((GetServerTime() - logicTime) / 1000);
}
