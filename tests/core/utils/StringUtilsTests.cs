/*
 * Pins down how StringUtils, DateUtil, MathUtil and VectorUtil turn numbers and times into texts,
 * and read texts back. Most tests are tables whose rows sit on the borders between two formats.
 * Those that compare with the present moment build their input from the clock and leave slack for
 * the time that the test itself takes.
 */
using System.Numerics;
using Utils;

namespace Tests.Core;

public class StringUtilsTests
{
    /// <summary>
    /// Without commas the amount is cut to whole units and never rounded up: 123456 / 10000 =
    /// 12.3456 gives 12万. Below 100000 the digits stay as they are.
    /// </summary>
    [Theory]
    [InlineData(99999, false, "99999")]
    [InlineData(123456, false, "12万")]
    [InlineData(100000000, false, "1亿")]
    [InlineData(999, true, "999")]
    [InlineData(1234567, true, "1,234,567")]
    public void Money_is_short_or_grouped(long money, bool comma, string expected) =>
        Assert.Equal(expected, StringUtils.GetMoneyStr(money, comma));

    /// <summary>
    /// Times are in milliseconds. A moment slightly in the future (-5) counts as just now, and the
    /// rest below the largest unit is dropped: 90,000,000 ms are 25 hours, shown as one day.
    /// </summary>
    [Theory]
    [InlineData(-5, "刚刚")]
    [InlineData(59_999, "刚刚")]
    [InlineData(60_000, "1 分钟前")]
    [InlineData(3_600_000, "1 小时前")]
    [InlineData(90_000_000, "1 天前")]
    public void Past_times_show_their_largest_unit(long ago, string expected) =>
        Assert.Equal(expected, StringUtils.DateStringFromNowArena(ago));

    /// <summary>
    /// 150 minutes are two and a half hours, far enough from both borders that a slow run cannot
    /// change the answer.
    /// </summary>
    [Fact]
    public void A_moment_of_the_server_is_as_long_ago_as_it_is() =>
        Assert.Equal("2 小时前", StringUtils.DateStringFromNow(DateTimeOffset.UtcNow.AddMinutes(-150).ToUnixTimeMilliseconds()));

    /// <summary>
    /// A unit of zero is still named once a larger one is shown: two days and five minutes read
    /// with 0 hours between them.
    /// </summary>
    [Theory]
    [InlineData(10, "刚刚")]
    [InlineData(3 * 60, "3 分钟前")]
    [InlineData(2 * 86400 + 5 * 60, "2 天0 小时5 分钟前")]
    public void Past_times_in_detail_name_every_unit_below_the_largest(long seconds, string expected) =>
        Assert.Equal(expected, StringUtils.DateStringFromNowEx(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() - seconds * 1000));

    /// <summary>
    /// 3661 seconds are 1 h 1 min 1 s. Without hours the whole hour is left out and not turned into
    /// 61 minutes; without seconds the colon after the minutes stays.
    /// </summary>
    [Theory]
    [InlineData(3661, true, true, "01:01:01")]
    [InlineData(36000, true, false, "10:00:")]
    [InlineData(3661, false, true, "01:01")]
    [InlineData(300, false, false, "05:")]
    public void Seconds_read_as_a_clock(int seconds, bool hours, bool withSeconds, string expected) =>
        Assert.Equal(expected, StringUtils.toTimeString(seconds, hours, withSeconds));

    [Theory]
    [InlineData(3599, "59:59")]
    [InlineData(3600, "01:00:00")]
    public void A_clock_shows_hours_from_the_first_one_on(int seconds, string expected) =>
        Assert.Equal(expected, DateUtil.toTime(seconds, true, true));

    /// <summary>
    /// Below one second the text has one decimal, so 999 ms round to 1.0, while exactly 1000 ms
    /// read 1. From a full day on this row expects an empty text.
    /// </summary>
    [Theory]
    [InlineData(61_000, true, "01:01")]
    [InlineData(999, false, "1.0")]
    [InlineData(1000, false, "1")]
    [InlineData(60_000, false, "1m")]
    [InlineData(7_200_000, false, "2h")]
    [InlineData(86_400_000, false, "")]
    public void Milliseconds_read_as_a_short_duration(long value, bool colon, string expected) =>
        Assert.Equal(expected, StringUtils.ToTimeString(value, colon));

    /// <summary>
    /// Neither a skipped ten nor a single ten gets an extra character: 105 reads as hundred-five
    /// and 110 as hundred-ten. 100000 lies beyond the five digits that are read and gives the same
    /// text as 0.
    /// </summary>
    [Theory]
    [InlineData(0, "零")]
    [InlineData(10, "十")]
    [InlineData(25, "二十五")]
    [InlineData(105, "一百五")]
    [InlineData(110, "一百十")]
    [InlineData(10000, "一万")]
    [InlineData(98765, "九万八千七百六十五")]
    [InlineData(100000, "零")]
    public void Numbers_read_in_Chinese(int value, string expected) => Assert.Equal(expected, StringUtils.ToChineseString(value));

    [Fact]
    public void A_counter_is_red_while_there_is_too_little()
    {
        // Having exactly as much as needed counts as enough, so 5/5 carries no colour marks.
        Assert.Equal("[ff4545]3[-]/5", StringUtils.PercentStr(3, 5));
        Assert.Equal("5/5", StringUtils.PercentStr(5, 5));
    }

    [Fact]
    public void Texts_are_cut_or_filled()
    {
        // Only the first character of the filler is used, again and again, hence xx and not xy.
        // When the text is cut the filler may be empty, and a negative length gives an empty text.
        Assert.Equal("abxx", StringUtils.ExpandToLength("ab", 4, "xyz"));
        Assert.Equal("abc", StringUtils.ExpandToLength("abcdef", 3, ""));
        Assert.Equal("", StringUtils.ExpandToLength("abc", -1, "x"));
    }

    [Fact]
    public void Numbers_and_times_in_a_text_are_replaced()
    {
        // The index counts from zero, so 1 means the second number; signs and decimals belong to a
        // number, as in -2.5.
        Assert.Equal("1 of 77, -2.5 left", StringUtils.ReplaceNum("1 of 2, -2.5 left", 1, "77"));
        Assert.Equal("a 7 b 8", StringUtils.ReplaceNum("a 1 b 2.5", [7, 8]));
        // An empty text gives an error message as its result instead of an exception.
        Assert.Equal("ERR:字符串为空", StringUtils.ReplaceNum("", [1]));
        // The text has one number, so index 1 does not exist; the word "one" is not counted.
        Assert.ThrowsAny<ArgumentException>(() => StringUtils.ReplaceNum("one 1", 1, "2"));
        Assert.Equal("at now", StringUtils.ReplaceTimeStr("at 12:30:05", "now", true));
        Assert.Equal("at now", StringUtils.ReplaceTimeStr("at 12:30", "now", false));
    }

    [Fact]
    public void Vectors_are_read_from_texts()
    {
        // A part with fewer than three components becomes a zero vector and keeps its place in the
        // array; an empty text gives null.
        Assert.Equal([new Vector3(1, 2, 3), Vector3.Zero], StringUtils.ToVector3Array("1,2,3|4,5")!);
        Assert.Null(StringUtils.ToVector3Array(""));
        // The two readers differ: MathUtil ignores a fourth component, VectorUtil answers zero for
        // the whole text.
        Assert.Equal(new Vector3(1, 2, 3), MathUtil.ToVector3("1,2,3,4"));
        Assert.All(["", "1,", "1,2,3,4"], static text => Assert.Equal(Vector3.Zero, VectorUtil.StringToVector3(text)));
        Assert.Equal(new Vector2(1.5f, 2), VectorUtil.StringToVector2("1.5,2"));
    }
}
