using System.Text;

namespace Utils;

/// <summary>Finds the words of a list in a text: words to be masked, or keys that stand for images.</summary>
public static class DirtWordService
{
    private static readonly DirtWordNode root = new();

    /// <summary>Adds words to the list that all share.</summary>
    public static void Initialize(IEnumerable<string> words)
    {
        foreach (var word in words)
            AddDirtWord(word.Trim('\r'), root);
    }

    public static void AddDirtWord(string word, DirtWordNode root)
    {
        var node = root;
        for (var i = 0; i < word.Length; i++)
            node = node.AppendChild(word[i], canTerminate: i == word.Length - 1);
    }

    /// <summary>Masks the words of the list with stars and tells where they stood.</summary>
    /// <remarks>The longest road that the text allows is taken, and a road that leads nowhere is not searched again.</remarks>
    public static string? ReplaceDirtWord(string? str, DirtWordNode root, out List<DirtWordImageNode> match)
    {
        match = [];
        if (str is null)
            return null;

        var masked = new StringBuilder(str.Length);
        for (var start = 0; start < str.Length;)
        {
            var node = root;
            var taken = 0;
            while (start + taken < str.Length && node[str[start + taken]] is { } next)
            {
                node = next;
                taken++;
            }

            if (taken == 0)
            {
                masked.Append(str[start++]);
                continue;
            }

            if (node.CanTerminate)
            {
                match.Add(DirtWordImageNode.At(node.Word, start));
                masked.Append('*', taken);
            }
            else
            {
                masked.Append(node.Word);
            }

            start += taken;
        }

        return masked.ToString();
    }

    /// <summary>Finds the image keys in a text that holds nothing else, such as ":smile:cry:".</summary>
    public static void ReplaceOnlyImageDirtWord(string? str, out List<DirtWordImageNode> match)
    {
        match = [];
        var index = 0;
        foreach (var key in (str ?? "").Split(':', StringSplitOptions.RemoveEmptyEntries))
        {
            match.Add(DirtWordImageNode.At(":" + key, index));
            index += key.Length + 1;
        }
    }
}
