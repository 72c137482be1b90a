/*
 * Checks how language texts are read and filled in by three readers: the static table of
 * LocaleMod, a LocaleResource and a LanguageMod. The static table is shared by the whole process,
 * so the constructor and Dispose put an empty one in its place around each test.
 */
using BrixEngine.Implement;
using BrixGame;

namespace Tests.Core;

[Collection(GlobalsCollection.Name)]
public sealed class LocaleTests : IDisposable
{
    public LocaleTests() => LocaleMod.localeValues = [];

    public void Dispose() => LocaleMod.localeValues = [];

    [Fact]
    public void A_language_file_gives_texts_by_key()
    {
        // Only the first '=' splits a line, spaces stay in key and value, and a later "a" does not
        // replace the first. For "empty" GetString falls back to the key.
        LocaleMod.AddLanguageResource("a=b=c\r\nk = v\nx=a//b\nempty=\nno separator\nline=A\\nB\na=again", '=');

        Assert.Equal("b=c", LocaleMod.GetStringByKey("a"));
        Assert.Equal(" v", LocaleMod.GetStringByKey("k "));
        Assert.Equal("", LocaleMod.GetStringByKey("x"));
        Assert.Equal("empty", LocaleMod.GetString("empty"));
        Assert.Equal("A\nB", LocaleMod.GetString("line"));
    }

    [Theory]
    [InlineData("Level {0}", "Level 12")]
    [InlineData("{0:0.0} stars", "12.0 stars")]
    [InlineData("Level {1}", "Level {1}")] // no such value
    [InlineData("Level {0", "Level {0")]
    public void A_text_with_wrong_placeholders_is_shown_as_it_is(string text, string expected)
    {
        LocaleMod.localeValues["key"] = text;
        Assert.Equal(expected, LocaleMod.GetString("key", 12));
    }

    [Fact]
    public void Parameters_digits_and_sizes()
    {
        LocaleMod.localeValues["both"] = "{0} and {1}";
        // A missing second value leaves its placeholder standing, while the first is still filled
        // in.
        Assert.Equal("x and {1}", LocaleMod.GetStringByKey("both", ["x"]));
        Assert.Equal(":ZL-:ZL1:ZL2", LocaleMod.getCombat(-12));
        Assert.Equal(["1.5 MB", "1 MB", "0 MB"], new[] { 1572864, 1048576, 0 }.Select(LocaleMod.BytesChange));
    }

    [Fact]
    public void The_engines_table_has_stricter_lines()
    {
        var table = new LocaleResource();
        table.AddLanguageResource("a=1\r\nb=x=y\n#c=2\nd=line1\\nline2\na=2\nof={0} of {1}", '=');

        Assert.Equal(["1", "", "", "line1\nline2"], new[] { "a", "b", "#c", "d" }.Select(table.GetStringByKey));
        Assert.Equal("3 of 5", table.GetStringByKey("of", ["3", "5"]));
    }

    /// <summary>
    /// The expected text joins the entries 12, 34, -1 and 56. An unknown number gives itself and -1
    /// gives nothing. A line without a tab continues the text above it, unless that line was bad.
    /// </summary>
    [Theory]
    [InlineData("12\tApple\r\n34\tPear", "Apple|Pear||56")]
    [InlineData("stray\n12\tApple\nand more\n34\t", "Apple\r\nand more|||56")]
    [InlineData("12\tApple\tworm\nlost\n34\tPear\nx\ty\n34\ttwice\n56\tPlum", "12|Pear||Plum")]
    public void A_bad_line_costs_only_itself(string table, string expected)
    {
        var language = new LanguageMod();
        language.Parse("LangStr_en.txt", table);

        Assert.Equal(expected, string.Join('|', new[] { 12, 34, -1, 56 }.Select(language.Get)));
    }

    /// <summary>
    /// The ID is the last part in the braces, so {A,B,C,5} gives 5. The format number stands
    /// between "}" and "$", and is 0 without them.
    /// </summary>
    [Theory]
    [InlineData("It costs ${ConfItem,Price,7}2$, says {ConfNpc,Name,5}.", "ConfItem Price 7 2|ConfNpc Name 5 0")]
    [InlineData("{A,B,C,5}{6}", "A B 5 0|  6 0")]
    [InlineData("no braces", "")]
    public void Places_for_table_values_are_found(string text, string expected) =>
        Assert.Equal(expected, string.Join('|', LocaleMod.ParseFormatInfo(text).Select(info => $"{info.TableName} {info.ColumnName} {info.ID} {info.NumberFormatID}")));
}
