using Stage;

namespace Builder.Bundles;

/// <summary>Sees to it that what a template says is translated: a text with words of its own becomes one that looks them up.</summary>
internal static class Wording
{
    private const string Plain = nameof(Text), Translated = nameof(BrixGame.LazyLoadText);

    /// <summary>A copy of an object, or of a list of them, with all that is below.</summary>
    public static DataNode MakeTranslatable(DataNode source)
    {
        var copy = new DataNode(source.Kind, source.File, source.Line) { Text = source.Text };
        copy.Items.AddRange(source.Items.Select(MakeTranslatable));
        foreach (var (key, value) in source.Members)
        {
            if (key == Plain && HasWords(value))
                copy.Members[Translated] = Checked(value);
            else
                copy.Members[key] = key == "children" ? MakeTranslatable(value) : value;
        }

        return copy;
    }

    private static bool HasWords(DataNode text) => !text.IsTrue && (text[""] ?? text[nameof(Text.Content)] ?? text).Text.Any(char.IsLetter);

    private static DataNode Checked(DataNode text)
    {
        var record = new DataNode(DataKind.Record, text.File, text.Line);
        if (text.Kind != DataKind.Record)
            record.Members[""] = text;
        foreach (var (key, value) in text.Members)
            record.Members[key] = value;
        record.Members[nameof(BrixGame.LazyLoadText.NeedCheckText)] = new DataNode(DataKind.Bool, text.File, text.Line) { Text = "true" };
        return record;
    }
}
