using Stage;

namespace BrixEngine.Implement;

/// <summary>Reads texts of keys and values: a line each, "//" for comments, "\n" for a line break inside a value.</summary>
public static class KeyTexts
{
    /// <summary>Adds the pairs to the table; a key that is there keeps its value. The first separator of a line counts.</summary>
    public static void Read(string? text, char separator, Dictionary<string, string> table, Predicate<string>? isSkipped = null)
    {
        foreach (var line in (text ?? "").Replace("\r", "").Split('\n'))
        {
            var split = line.IndexOf(separator);
            if (split < 0 || line.Contains("//") || isSkipped?.Invoke(line) == true)
                continue;

            var key = line[..split];
            if (!table.TryAdd(key, line[(split + 1)..].Replace("\\n", "\n")))
                Log.Warn("Duplicate locale text for:" + key);
        }
    }

    /// <summary>The text with the parameters in place of "{0}", "{1}" and so on.</summary>
    public static string Insert(string text, IReadOnlyList<string> param)
    {
        for (var i = 0; i < param.Count; i++)
            text = text.Replace($"{{{i}}}", param[i]);

        return text;
    }
}
