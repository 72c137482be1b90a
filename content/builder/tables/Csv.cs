using System.Text;

namespace Builder.Tables;

/// <summary>Reads CSV files as spreadsheets write them. Lines that begin with # are remarks.</summary>
public static class Csv
{
    public static List<CsvRecord> Read(string text)
    {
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
            }
            else if (letter == '"')
            {
                quoted = true;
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
