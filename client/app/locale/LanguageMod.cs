using System.Globalization;
using Stage;

namespace BrixGame;

/// <summary>The texts of the configuration tables, which hold only their numbers.</summary>
public class LanguageMod : BrixModule
{
    private const int NoText = -1;

    private readonly Dictionary<int, string> lang = [];

    public override void Start()
    {
        base.Start();
        Events.Language.Parse += Parse;
        Events.Language.Get += Get;
    }

    /// <summary>
    /// Replaces the table. A line is a number, a tab and its text; a line without a tab goes on with the text before it.
    /// Lines that are neither are left out.
    /// </summary>
    public void Parse(string name, string? content)
    {
        lang.Clear();
        var current = 0;
        foreach (var line in (content ?? "").Split(['\r', '\n'], StringSplitOptions.RemoveEmptyEntries))
        {
            var fields = line.Split('\t');
            if (fields.Length == 1)
            {
                if (current != 0)
                    lang[current] += "\r\n" + line;
            }
            else if (fields.Length == 2 && int.TryParse(fields[0], CultureInfo.InvariantCulture, out var id) && lang.TryAdd(id, fields[1]))
            {
                current = id;
            }
            else
            {
                Log.Warn($"语言表 {name} 有错误: {line}");
                // Its further lines belong to no text.
                current = 0;
            }
        }
    }

    /// <summary>The text of a number; the number itself when there is none, so that a missing translation can be seen.</summary>
    public string Get(int id) =>
        id == NoText ? "" : lang.TryGetValue(id, out var text) ? text : id.ToString(CultureInfo.InvariantCulture);
}
