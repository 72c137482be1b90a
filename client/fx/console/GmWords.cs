using msg;

namespace BrixGame;

/// <summary>The words of the console that the client obeys itself. Who adds one gives its help, and so it stands in the console's list.</summary>
[ForScripts]
public static class GmWords
{
    private static readonly Dictionary<string, Action<string>> words = [];

    /// <param name="template">The word, and the names of its arguments: "level NAME".</param>
    /// <param name="help">One line without '#' or "//"; a backslash and an n break it.</param>
    /// <param name="run">Gets the rest of the line.</param>
    /// <param name="isRare">Whether it stands under "More".</param>
    public static void Add(string template, string help, Action<string> run, GmCategory category, bool isRare = false)
    {
        var (word, arguments) = Split(template);
        // The console carries out only rows with an input: a word that takes nothing gets a nameless one, which is not shown.
        if (!words.ContainsKey(word))
            GMUILogic.ADDGmOrder($"{word} {arguments}#{template}#{help}##{(int)category}##{(isRare ? 0 : 1)}", '=');
        words[word] = run;
    }

    /// <summary>Obeys a line, or sends it to the server if it begins with none of the client's words.</summary>
    public static void Run(string line)
    {
        var (word, rest) = Split(line);
        if (words.TryGetValue(word, out var run))
            run(rest);
        else
            Functions.Net.Send.SafeInvoke(new CSGmCmd { Command = line });
    }

    private static (string Word, string Arguments) Split(string line) =>
        line.Trim().Split(' ', 2, StringSplitOptions.TrimEntries) is [var word, var rest] ? (word, rest) : (line.Trim(), "");
}
