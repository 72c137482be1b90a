using System.Globalization;
using System.Text.RegularExpressions;

namespace Tests.Playing;

/// <summary>One line of a recorded session: a command and its words.</summary>
/// <param name="Text">All that stands behind the command, as it stands there.</param>
internal sealed record PlayLine(string File, int Number, string Command, string[] Words, string Text)
{
    /// <summary>What each command takes: the least and the greatest number of words.</summary>
    private static readonly Dictionary<string, (int Least, int Most)> commands = new()
    {
        ["wait"] = (1, 1),
        ["until"] = (1, 2),
        ["gone"] = (1, 2),
        ["reads"] = (2, int.MaxValue),
        ["rises"] = (2, 2),
        ["speed"] = (1, 1),
        ["steps"] = (1, int.MaxValue),
        ["forge"] = (0, 0),
        ["servers"] = (1, 1),
        ["fault"] = (2, 3),
        ["village"] = (1, 2),
        ["host"] = (1, 2),
        ["give"] = (2, 2),
        ["tap"] = (1, 1),
        ["hold"] = (2, 2),
        ["drag"] = (3, int.MaxValue),
        ["carry"] = (3, int.MaxValue),
        ["pinch"] = (4, 4),
        ["key"] = (1, 1),
        ["type"] = (1, int.MaxValue),
        ["shot"] = (1, 1),
        ["tree"] = (1, 1),
        ["stats"] = (1, 1),
        ["open"] = (1, 1),
        ["restart"] = (0, 0),
        ["crash"] = (0, 0),
        ["quit"] = (0, 0),
    };

    public static List<PlayLine> ReadAll(string file)
    {
        if (!System.IO.File.Exists(file))
            throw new PlayException($"{file}: there is no such file");
        var lines = new List<PlayLine>();
        var number = 0;
        foreach (var text in System.IO.File.ReadLines(file))
        {
            number++;
            var trimmed = text.Trim();
            if (trimmed.Length == 0 || trimmed[0] == '#')
                continue;
            // Names with blanks stand in quotes.
            string[] words = [.. Regex.Matches(trimmed, """
                "([^"]*)"|[^ ]+
                """).Select(word => word.Groups[1].Success ? word.Groups[1].Value : word.Value)];
            var line = new PlayLine(file, number, words[0], words[1..], trimmed[words[0].Length..].TrimStart());
            if (!commands.TryGetValue(line.Command, out var takes))
                throw line.Fault("there is no such command");
            if (line.Words.Length < takes.Least || line.Words.Length > takes.Most)
                throw line.Fault("too few or too many words");
            lines.Add(line);
        }
        return lines;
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

    public PlayException Fault(string why) => new($"{File}:{Number}: {Command} {Text}: {why}");
}
