/*
 * Checks the reading of indented manifest text on two levels: the tree of nodes that
 * AssetBundleManifestDocument builds and the tokens that ManifestParser hands out. Tests of the
 * tree go through Read, which joins its lines with CR LF and returns the root. The others pass
 * their text directly, so that positions and line ends are exactly as written.
 */
using BrixGame;

namespace Tests.Core;

public class ManifestTests
{
    [Fact]
    public void Lists_stand_at_the_indentation_of_their_entry()
    {
        var root = Read("Count: 123", "Items:", "- a", "- b: 1", "- c: c", "- long", "  name", "Next: x");

        Assert.Equal(["Count", "Items", "Next"], root.Children.Select(child => child.Name));
        Assert.Equal("123", root["Count"]!.InnerText);
        // The wrapped item "- long", "name" ends up with both words joined in its name but just
        // the last one as its text.
        Assert.Equal(["a=", "b=1", "c=c", "longname=name"], root["Items"]!.Values.Select(value => $"{value.Name}={value.InnerText}"));
    }

    [Fact]
    public void Deeper_lines_are_below_their_entry()
    {
        var root = Read("Outer:", "  Inner:", "    Key: 0f1e", "  Other: 1", "  - x");

        Assert.Equal("0f1e", root["Outer"]!["Inner"]!["Key"]!.InnerText);
        // A list item has no name among the children; its word is found in InnerText.
        Assert.Equal(["Inner", "Other", null], root["Outer"]!.Children.Select(child => child.Name));
        Assert.Equal("x", root["Outer"]!.Children[2].InnerText);
    }

    /// <summary>
    /// Of several bare words the last one stays, so "a b" gives "b". Quotes keep blanks and colons
    /// together.
    /// </summary>
    [Theory]
    [InlineData("x: \"a: b\"", "a: b")]
    [InlineData("x: a b", "b")]
    [InlineData("x: \\u0041", "A")]
    public void A_value_is_one_word_unless_it_is_quoted(string line, string value) => Assert.Equal(value, Read(line)["x"]!.InnerText);

    [Fact]
    public void Pairs_stand_in_braces()
    {
        var properties = Read("Info: {a: 1, b: 2, a: 3}", "None: {}")["Info"]!.Properties;
        // The later value of a replaces the first one but keeps its place ahead of b.
        Assert.Equal([("a", "3"), ("b", "2")], properties.Select(pair => (pair.Key, pair.Value)));
    }

    /// <summary>
    /// Lines and columns count from 1: "A: {a: 1" has eight characters, so its line end is at
    /// column 9.
    /// </summary>
    [Theory]
    [InlineData("A: 1\n: x\n", "[Node]:(Line:2 Column:1)")]
    [InlineData("A: {a: 1: 2}\n", "[Node]:(Line:1 Column:9)")]
    [InlineData("A: {a: {b}}\n", "[PropertyBegin]{(Line:1 Column:8)")]
    [InlineData("A: {a: 1\n", "[EOL](Line:1 Column:9)")]
    [InlineData("A, b\n", "[Comma],(Line:1 Column:2)")]
    public void A_token_in_the_wrong_place_is_named(string text, string token) =>
        Assert.Equal("Unexpected token:" + token, Assert.Throws<NotSupportedException>(() => new AssetBundleManifestDocument(text)).Message);

    [Fact]
    public void Looking_ahead_takes_no_token_away()
    {
        var parser = new ManifestParser("Count: 123\nNext: x");
        var third = parser.PeekNextToken(3);

        // The three reads after the peek must still begin at the first token, or the third would
        // differ.
        Assert.Equivalent(third, Enumerable.Range(0, 3).Select(_ => parser.GetNextToken()).ToList()[2]);
    }

    [Fact]
    public void The_end_of_the_text_is_a_token_and_after_a_reset_the_same_tokens_come_again()
    {
        var parser = new ManifestParser("a:\n");
        List<ManifestToken> ReadAll() => [.. Enumerable.Range(0, 4).Select(_ => parser.GetNextToken())];

        var tokens = ReadAll();
        parser.Reset();

        Assert.Equal(ManifestTokenTypes.EOF, tokens[^1].Type);
        Assert.Null(parser.LastToken);
        Assert.Equal(tokens, ReadAll());
    }

    private static ManifestNode Read(params string[] lines) => new AssetBundleManifestDocument(string.Join("\r\n", lines) + "\n").Root;
}
