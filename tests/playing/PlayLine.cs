using System.Globalization;
using System.Text.RegularExpressions;

namespace Tests.Playing;

/// <summary>One line of a recorded session: a command and its words.</summary>
/// <param name="Text">All that stands behind the command, as it stands there.</param>
internal sealed record PlayLine(string File, int Number, string Command, string[] Words, string Text)
{
    public static List<PlayLine> ReadAll(string file)
    {
        if (!System.IO.File.Exists(file))
            throw new PlayException($"{file}: there is no such file");
        return
        [
            .. from line in System.IO.File.ReadLines(file).Index()
               let text = line.Item.Trim()
               where text.Length > 0 && text[0] != '#'
               select Read(file, line.Index + 1, text),
        ];
    }

    public static PlayLine Read(string file, int number, string text)
    {
        // Names with blanks stand in quotes.
        string[] words = [.. Regex.Matches(text, """
            "([^"]*)"|[^ ]+
            """).Select(word => word.Groups[1].Success ? word.Groups[1].Value : word.Value)];
        var line = new PlayLine(file, number, words[0], words[1..], text[words[0].Length..].TrimStart());
        Player.Check(line);
        return line;
    }

    /// <summary>A word as a number; the last ones count from the end (-1).</summary>
    public float Value(int index, float otherwise = float.NaN)
    {
        var at = index < 0 ? Words.Length + index : index;
        if (at >= Words.Length && !float.IsNaN(otherwise))
            return otherwise;
        return float.TryParse(Words[at], NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && value >= 0
            ? value
            : throw Fault($"\"{Words[at]}\" is no number");
    }

    /// <summary>A word as a number that may be below 0.</summary>
    public float SignedValue(int index) =>
        float.TryParse(Words[index], NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : throw Fault($"\"{Words[index]}\" is no number");

    /// <summary>The words from one on, which all read NAME=VALUE.</summary>
    public List<(string Name, string Value)> Settings(int from) =>
    [
        .. Words[from..].Select(word => word.Split('=', 2) is [var name, var value] ? (name, value) : throw Fault($"\"{word}\" is not NAME=VALUE")),
    ];

    public PlayException Fault(string why) => new($"{File}:{Number}: {Command} {Text}: {why}");
}
