using System.Globalization;
using System.Numerics;
using System.Text;
using System.Text.RegularExpressions;
using BrixGame;

namespace Utils;

/// <summary>Numbers, times and counters as the player reads them.</summary>
[ForScripts]
public static partial class StringUtils
{
    /// <summary>The digits 0 to 9, then ten, hundred, thousand and ten thousand.</summary>
    private const string ChineseNumbers = "零一二三四五六七八九十百千万";

    private const long WanNum = 10000;
    private const long YiNum = 100000000;
    private const long NeedShowWan = 100000;
    private const long NeedShowYi = 100000000;

    [GeneratedRegex("[-]?[0-9]+[.]?[0-9]*")]
    private static partial Regex AnyNumber { get; }

    [GeneratedRegex("[0-9]{1,2}[:][0-9]{1,2}[:][0-9]{1,2}")]
    private static partial Regex ClockWithHours { get; }

    [GeneratedRegex("[0-9]{1,2}[:][0-9]{1,2}")]
    private static partial Regex Clock { get; }

    /// <summary>An amount with thousands separators, or shortened with the Chinese units.</summary>
    public static string GetMoneyStr(long Money, bool IsShowComma)
    {
        if (IsShowComma)
            return Money.ToString("#,0", CultureInfo.InvariantCulture);

        return Money switch
        {
            < NeedShowWan => $"{Money}",
            < NeedShowYi => LocaleMod.GetTextOr("TenThousands", "{0}万", Money / WanNum),
            _ => LocaleMod.GetTextOr("HundredMillions", "{0}亿", Money / YiNum),
        };
    }

    /// <summary>How long ago a moment was, in its largest unit. The moment is in milliseconds since 1970, UTC.</summary>
    public static string DateStringFromNow(long serverUnixTime) => Ago(Since(serverUnixTime));

    /// <summary>How long ago a moment was, in days, hours and minutes.</summary>
    public static string DateStringFromNowEx(long serverUnixTime)
    {
        var past = Since(serverUnixTime);
        var hasDays = past.TotalDays >= 1;
        var text = new StringBuilder();
        if (hasDays)
            text.Append(LocaleMod.GetTextOr("DaysPast", "{0} 天", past.Days));

        if (past.Hours > 0 || hasDays)
            text.Append(LocaleMod.GetTextOr("HoursPast", "{0} 小时", past.Hours));

        if (past.Minutes > 0 || past.Hours > 0 || hasDays)
            text.Append(LocaleMod.GetTextOr("MinutesAgo", "{0} 分钟前", past.Minutes));

        return text.Length == 0 ? LocaleMod.GetTextOr("JustNow", "刚刚") : text.ToString();
    }

    /// <summary>That many milliseconds ago, in the largest unit.</summary>
    public static string DateStringFromNowArena(long timePast) => Ago(TimeSpan.FromMilliseconds(timePast));

    /// <summary>Seconds as a clock. Without seconds it ends with the colon behind the minutes.</summary>
    public static string toTimeString(int sec, bool showHour, bool showSecond)
    {
        var hours = showHour ? $"{sec / 3600:00}:" : "";
        var seconds = showSecond ? $"{sec % 60:00}" : "";
        return $"{hours}{sec / 60 % 60:00}:{seconds}";
    }

    /// <summary>Milliseconds as minutes and seconds, or in their largest unit up to a day.</summary>
    public static string ToTimeString(long val, bool IsShowColon)
    {
        if (IsShowColon)
            return $"{val / 60000:00}:{val % 60000 / 1000:00}";

        return val switch
        {
            < 1000 => string.Create(CultureInfo.InvariantCulture, $"{val / 1000f:f1}"),
            < 60000 => $"{val / 1000}",
            < 3600000 => $"{val / 60000}m",
            < 86400000 => $"{val / 3600000}h",
            _ => "",
        };
    }

    /// <summary>A number below 100,000 in Chinese numerals, without zeros inside.</summary>
    public static string ToChineseString(int val)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(val);

        var text = new StringBuilder();
        for (int unit = 10000, sign = 13; unit >= 10; unit /= 10, sign--)
        {
            var digit = val / unit % 10;
            if (digit == 0)
                continue;

            // Ten is "ten", not "one ten".
            if (digit > 1 || unit > 10)
                text.Append(ChineseNumbers[digit]);

            text.Append(ChineseNumbers[sign]);
        }

        if (val % 10 > 0 || text.Length == 0)
            text.Append(ChineseNumbers[val % 10]);

        return text.ToString();
    }

    /// <summary>Cuts or fills the text to that length; only the first character of the filling counts.</summary>
    public static string ExpandToLength(string oriStr, int len, string withChar)
    {
        len = Math.Max(len, 0);
        return oriStr.Length >= len ? oriStr[..len] : oriStr.PadRight(len, withChar[0]);
    }

    public static string ToColorText(string oriStr, ColorDef color) => $"[{(int)color:x}]{oriStr}[-]";

    /// <summary>What there is of what is needed; red while it is not enough.</summary>
    public static string PercentStr(long now, long need) =>
        now < need ? $"{ToColorText(now.ToString(CultureInfo.InvariantCulture), ColorDef.COLOR_RED)}/{need}" : $"{now}/{need}";

    /// <summary>The text with another value for its number at that index.</summary>
    public static string ReplaceNum(string str, int index, string value) =>
        AnyNumber.Replace(str, value, 1, AnyNumber.Matches(str)[index].Index);

    /// <summary>The text with new values for its numbers, in turn.</summary>
    public static string ReplaceNum(string? str, IReadOnlyList<object> values)
    {
        if (string.IsNullOrEmpty(str))
            return "ERR:字符串为空";

        for (var i = 0; i < values.Count; i++)
            str = ReplaceNum(str, i, Convert.ToString(values[i], CultureInfo.InvariantCulture) ?? "");

        return str;
    }

    /// <summary>The text with another time for every clock time in it.</summary>
    public static string ReplaceTimeStr(string str, string time, bool withHour) => (withHour ? ClockWithHours : Clock).Replace(str, time);

    /// <summary>Vectors such as "1,2,3|4,5,6"; none for an empty text.</summary>
    public static Vector3[]? ToVector3Array(string? str) =>
        string.IsNullOrEmpty(str) ? null : Array.ConvertAll(str.Split('|'), static part => MathUtil.ToVector3(part));

    [NativeOnly]
    public static void copyDirectory(string sourceDirectory, string destDirectory) => FileUtil.copyDirectory(sourceDirectory, destDirectory);

    [NativeOnly]
    public static void copyFile(string sourceDirectory, string destDirectory) => FileUtil.copyFile(sourceDirectory, destDirectory);

    private static TimeSpan Since(long unixTime) => Stage.Time.Calendar.GetUtcNow() - DateTimeOffset.FromUnixTimeSeconds(unixTime / 1000);

    private static string Ago(TimeSpan past) => past switch
    {
        { TotalDays: >= 1 } => LocaleMod.GetTextOr("DaysAgo", "{0} 天前", past.Days),
        { Hours: >= 1 } => LocaleMod.GetTextOr("HoursAgo", "{0} 小时前", past.Hours),
        { Minutes: >= 1 } => LocaleMod.GetTextOr("MinutesAgo", "{0} 分钟前", past.Minutes),
        _ => LocaleMod.GetTextOr("JustNow", "刚刚"),
    };
}
