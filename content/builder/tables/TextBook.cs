using System.Text;

namespace Builder.Tables;

/// <summary>The texts of all tables, numbered, in every language.</summary>
public sealed class TextBook(IReadOnlyList<string> languages)
{
    private readonly SortedDictionary<int, string[]> texts = [];

    public IReadOnlyList<string> Languages => languages;

    /// <summary>
    /// Files a text under a number that only depends on where it stands, so that new rows leave the other texts as they are.
    /// </summary>
    public int Add(int table, int row, int column, string[] translations)
    {
        var id = (table * 10_000_000) + (row * 10) + column;
        texts[id] = translations;
        return id;
    }

    /// <summary>The numbered texts of a language: number, tab, text. Further lines of a text stand on lines of their own.</summary>
    public string Write(string language)
    {
        var index = languages.ToList().IndexOf(language);
        var file = new StringBuilder();
        foreach (var (id, translations) in texts)
            file.Append(id).Append('\t').Append(translations[index]).Append('\n');
        return file.ToString();
    }
}
