using BrixGame;

namespace Utils;

/// <summary>Server times as local dates, and durations as clocks.</summary>
[ForScripts]
public static class DateUtil
{
    /// <summary>The local time of that many milliseconds since 1970, UTC, without the fraction of a second.</summary>
    public static DateTime ToDateTime(long miliseconds) => DateTime.UnixEpoch.AddSeconds(miliseconds / 1000).ToLocalTime();

    /// <summary>Seconds as a clock; the hours stand there only from the first one on.</summary>
    public static string toTime(int sec, bool showHour, bool showSecond) =>
        StringUtils.toTimeString(sec, showHour && sec >= 3600, showSecond);
}
