/*
 * Checks the word filter: words are added to a tree of DirtWordNode, and a text run through it
 * comes back masked, with a list of finds.
 */
using Utils;

namespace Tests.Core;

public class WordFilterTests
{
    /// <summary>
    /// The walk does not fall back to a shorter word: with "a" and "abc" listed, "abx" leads to b,
    /// where no word ends, so not even a is masked.
    /// </summary>
    [Theory]
    [InlineData("ab", "xaby", "x**y", "ab@1")]
    [InlineData("abc", "abd", "abd", "")]
    [InlineData("abc bd", "abd", "abd", "")]
    [InlineData("a", "banana", "b*n*n*", "a@1 a@3 a@5")]
    [InlineData("ab abc", "abx", "**x", "ab@0")]
    [InlineData("ab abc", "abcd", "***d", "abc@0")]
    [InlineData("abc ab", "xab", "x**", "ab@1")]
    [InlineData("a abc", "abx", "abx", "")]
    public void Listed_words_are_masked_by_the_longest_road_that_the_text_allows(string words, string text, string masked, string finds)
    {
        var root = new DirtWordNode();
        foreach (var word in words.Split(' '))
            DirtWordService.AddDirtWord(word, root);

        Assert.Equal(masked, DirtWordService.ReplaceDirtWord(text, root, out var match));
        Assert.Equal(finds, string.Join(' ', match.Select(find => $"{find.Word}@{find.Index}")));
    }

    [Fact]
    public void Image_keys_are_found_with_their_places()
    {
        DirtWordService.ReplaceOnlyImageDirtWord(":smile:cry:", out var match);
        Assert.Equal([(":smile", 0), (":cry", 6)], match.Select(find => (find.Word, find.Index)));
    }
}
