using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Builder;

/// <summary>One line of a source that people write: words and numbers between blanks, in groups between commas. A word with blanks stands in double quotes.</summary>
internal sealed partial class SourceLine
{
    private readonly string file, text;
    private readonly string[][] groups;
    private int group, word;

    public SourceLine(string file, int number, string text)
    {
        (this.file, Number, this.text) = (file, number, text);
        Indent = text.Length - text.TrimStart(' ').Length;
        if (text.Contains('\t'))
            throw Problem("indent with blanks, not with tabs");
        groups = [.. text.Split(',').Select(part => Words().Matches(part).Select(match => match.Groups["word"].Value).ToArray())];
    }

    /// <summary>All lines of a source that say something. A comment starts with a sign and a blank, so that colours can start with the sign too.</summary>
    public static List<SourceLine> ReadAll(string text, string file)
    {
        var lines = new List<SourceLine>();
        var number = 0;
        foreach (var line in text.Split('\n'))
        {
            number++;
            var comment = (line + " ").IndexOf("# ", StringComparison.Ordinal);
            var content = (comment < 0 ? line : line[..comment]).TrimEnd();
            if (content.Length > 0)
                lines.Add(new SourceLine(file, number, content));
        }
        return lines;
    }

    public int Number { get; }

    /// <summary>What follows the first word, blanks and all.</summary>
    public string Rest => text.Trim() is var all && all.IndexOf(' ') is > 0 and var blank ? all[blank..].Trim() : "";

    public int Indent { get; }

    public bool IsAtEnd => group == groups.Length - 1 && word == groups[group].Length;

    /// <summary>Whether a number comes next in this group.</summary>
    public bool HasNumber => word < groups[group].Length && TryNumber(groups[group][word], out _);

    public ContentException Problem(string text) => new(file, Number, text);

    public string Word(string meaning)
    {
        if (word == groups[group].Length)
            throw Problem($"{meaning} is missing");
        return groups[group][word++];
    }

    /// <summary>Takes the next word if it is this one.</summary>
    public bool Take(string expected)
    {
        if (word == groups[group].Length || groups[group][word] != expected)
            return false;
        word++;
        return true;
    }

    public float Value(string meaning)
    {
        var text = Word(meaning);
        return TryNumber(text, out var value) ? value : throw Problem($"{meaning} should be a number, not \"{text}\"");
    }

    public Vector3 Vector(string meaning) => new(Value($"{meaning} x"), Value($"{meaning} y"), Value($"{meaning} z"));

    /// <summary>Goes on behind the next comma; false when there is none.</summary>
    public bool NextGroup()
    {
        if (word < groups[group].Length || group == groups.Length - 1)
            return false;
        group++;
        word = 0;
        return true;
    }

    public void End()
    {
        if (!IsAtEnd)
            throw Problem(word < groups[group].Length ? $"\"{groups[group][word]}\" means nothing here" : "the comma is too many");
    }

    [GeneratedRegex("\"(?<word>[^\"]+)\"|(?<word>[^ ]+)")]
    private static partial Regex Words();

    private static bool TryNumber(string text, out float value) => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out value);
}
