using System.Text;
using System.Text.RegularExpressions;

namespace Builder.Tables;

/// <summary>The texts that belong to no table: those that the program asks for by key, and those that are written on the screens.</summary>
public sealed partial class LooseTexts
{
    private readonly List<CsvRecord> keyed;
    private readonly List<CsvRecord> templates;

    /// <summary>Where the game puts in a name or a number.</summary>
    [GeneratedRegex(@"\{\d+\}")]
    private static partial Regex Blank { get; }

    public LooseTexts(string folder, IReadOnlyList<string> languages, List<TableFault> faults)
    {
        keyed = Read("texts/language.csv");
        templates = Read("texts/templates.csv");

        List<CsvRecord> Read(string file)
        {
            var records = File.Exists(Path.Combine(folder, file)) ? Csv.Read(folder, file, faults) : [];
            if (records.Count == 0)
            {
                faults.Add(new TableFault(file, 1, "key", "the file is missing or empty"));
                return records;
            }

            var keys = new HashSet<string>();
            foreach (var record in records.Skip(1))
            {
                if (!keys.Add(record.Cells[0]))
                    faults.Add(new TableFault(file, record.Line, "key", $"'{record.Cells[0]}' stands here twice"));

                foreach (var language in languages)
                {
                    var text = Cell(records, record, language);
                    if (text == "")
                        faults.Add(new TableFault(file, record.Line, language, "the text is missing in this language"));
                    else if (Blanks(text).Except(Blanks(Cell(records, record, languages[0]))).FirstOrDefault() is { } blank)
                        faults.Add(new TableFault(file, record.Line, language, $"there is no {blank} in the column {languages[0]}"));
                }

                // The files have no way to write these: // begins a remark, and a key ends at its separator.
                if (record.Cells.Exists(cell => cell.Contains("//")) || record.Cells[0].AsSpan().ContainsAny("=\t\n"))
                    faults.Add(new TableFault(file, record.Line, "key", "neither // nor a key with = or a tab can be written"));
            }

            return records;
        }
    }

    private static IEnumerable<string> Blanks(string text) => Blank.Matches(text).Select(static blank => blank.Value);

    /// <summary>The texts by key: key, =, text.</summary>
    public string WriteKeyed(string language) => Write(keyed, language, '=');

    /// <summary>The translations of what stands on the screens: text, tab, translation.</summary>
    public string WriteTemplates(string language) => Write(templates, language, '\t');

    private static string Write(List<CsvRecord> records, string language, char separator)
    {
        var file = new StringBuilder();
        foreach (var record in records.Skip(1))
            file.Append(record.Cells[0]).Append(separator).Append(Cell(records, record, language).ReplaceLineEndings("\\n")).Append('\n');
        return file.ToString();
    }

    private static string Cell(List<CsvRecord> records, CsvRecord record, string language)
    {
        var index = records[0].Cells.IndexOf(language);
        return index >= 0 && index < record.Cells.Count ? record.Cells[index] : "";
    }
}
