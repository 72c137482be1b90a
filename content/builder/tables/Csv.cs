using System.Text;

namespace Builder.Tables;

/// <summary>Reads CSV files as spreadsheets write them. Lines that begin with # are remarks.</summary>
public static class Csv
{
    /// <summary>Reads a file whose first record names the columns. A later one must have as many: what it has beyond them was cut off by a bare comma.</summary>
    public static List<CsvRecord> Read(string folder, string file, List<TableFault> faults)
    {
        var records = Read(File.ReadAllText(Path.Combine(folder, file)), out var stray);
        if (stray is var (line, column))
        {
            records.RemoveAll(record => record.Line >= line);
            faults.Add(new TableFault(file, line, records.FirstOrDefault()?.Cells.ElementAtOrDefault(column) ?? "header", "a quotation mark is missing or too many; within a text it is written twice"));
        }

        foreach (var record in records)
        {
            if (record.Cells.Count < records[0].Cells.Count)
                faults.Add(new TableFault(file, record.Line, records[0].Cells[record.Cells.Count], "the row ends before this column: an empty cell needs its comma too"));

            var beyond = record.Cells.FindIndex(Math.Min(records[0].Cells.Count, record.Cells.Count), cell => cell != "");
            if (beyond >= 0)
                faults.Add(new TableFault(file, record.Line, records[0].Cells[^1], $"'{record.Cells[beyond]}' stands behind the last column: a text with a comma needs quotation marks"));
        }

        return records;
    }

    /// <param name="stray">The first cell with a quotation mark within, or without its second one: from its record on, all may be read wrongly.</param>
    private static List<CsvRecord> Read(string text, out (int Line, int Column)? stray)
    {
        stray = null;
        var records = new List<CsvRecord>();
        var cells = new List<string>();
        var cell = new StringBuilder();
        var line = 1;
        var start = 1;
        var quoted = false;

        for (var i = 0; i < text.Length; i++)
        {
            var letter = text[i];
            if (letter == '\n')
                line++;

            if (quoted)
            {
                if (letter != '"')
                    cell.Append(letter);
                else if (i + 1 < text.Length && text[i + 1] == '"')
                    cell.Append(text[++i]);
                else
                    quoted = false;
                if (!quoted && i + 1 < text.Length && text[i + 1] is not (',' or '\r' or '\n'))
                    stray ??= (start, cells.Count);
            }
            else if (letter == '"')
            {
                quoted = true;
                if (cell.Length > 0)
                    stray ??= (start, cells.Count);
            }
            else if (letter == ',')
            {
                EndCell();
            }
            else if (letter == '\n')
            {
                EndRecord();
            }
            else if (letter != '\r')
            {
                cell.Append(letter);
            }
        }

        if (quoted)
            stray ??= (start, cells.Count);
        EndRecord();
        return records;

        void EndCell()
        {
            cells.Add(cell.ToString());
            cell.Clear();
        }

        void EndRecord()
        {
            EndCell();
            if (cells.Exists(c => c != "") && !cells[0].StartsWith('#'))
                records.Add(new CsvRecord(start, cells));
            cells = [];
            start = line;
        }
    }
}
