using System.Globalization;

namespace BrixGame;

/// <content>The table of words. A row is "word ARGUMENT…#name#help##category##kind".</content>
public sealed partial class GMUILogic
{
    private const int TemplateField = 0, KeyField = 1, HelpField = 2, CategoryField = 4, KindField = 6;
    private const int LeastFields = 4;

    /// <summary>The whole lines by their names, in the order in which they came.</summary>
    internal static readonly OrderedDictionary<string, string> localeValues = [];

    /// <summary>Adds the rows of a table to those that the console has. Lines with "//" are remarks.</summary>
    public static void ADDGmOrder(string? text, char split)
    {
        foreach (var line in (text ?? "").Replace("\r", "").Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            if (line.Contains("//") || !line.Contains('#'))
                continue;

            var fields = line.Split('#');
            if (fields.Length < LeastFields)
            {
                Stage.Log.Warn("Error GM Order Parse:" + line);
                continue;
            }

            var key = WithBreaks(fields[KeyField]);
            while (!localeValues.TryAdd(key, line))
                key += "1";
        }
    }

    private static string WithBreaks(string text) => text.Replace("\\n", "\n");

    /// <summary>None where the line is too short to have it.</summary>
    private static string? FieldOf(string line, int index) => line.Split('#').ElementAtOrDefault(index);

    /// <summary>A row's name, and its rank in the list.</summary>
    private readonly record struct SortItem(string key, int pro)
    {
        /// <summary>Tab by tab, and the main rows of each before its others.</summary>
        public static SortItem Of(string key, string line)
        {
            if (!int.TryParse(FieldOf(line, CategoryField), CultureInfo.InvariantCulture, out var category))
                return new(key, int.MaxValue);
            return new(key, category * 2 + (FieldOf(line, KindField) == "1" ? 0 : 1));
        }
    }
}
