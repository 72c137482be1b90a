using System.Xml;
using System.Xml.Linq;
using Plotmere;

namespace Builder.Bundles;

/// <summary>Reads the farm's ground plan as the game will, and names the line on which a row of cells has too few or too many.</summary>
internal static class MapCheck
{
    public static void Run(SourceFile file, Problems problems)
    {
        var document = XDocument.Load(new MemoryStream(file.Bytes), LoadOptions.SetLineInfo);
        var isWhole = true;
        foreach (var layer in document.Descendants("layer"))
        {
            var (width, height) = ((int?)layer.Attribute("width") ?? 0, (int?)layer.Attribute("height") ?? 0);
            foreach (var data in layer.Elements("data").Where(static data => data.Attribute("encoding")?.Value == "csv"))
                isWhole &= CheckRows(file, data, width, height, problems);
        }

        if (isWhole)
            _ = new TmxMap(new MemoryStream(file.Bytes));
    }

    private static bool CheckRows(SourceFile file, XElement data, int width, int height, Problems problems)
    {
        var first = data.FirstNode is IXmlLineInfo text ? text.LineNumber : 1;
        var rows = data.Value.TrimEnd().Split('\n').Index().Where(static row => row.Item.Trim() != "").ToList();
        var isWhole = true;
        foreach (var (line, row) in rows)
        {
            // All rows but the last end with the comma before the next one.
            var (cells, end) = (row.Trim(), line == rows[^1].Index ? "" : ",");
            if (cells.EndsWith(end, StringComparison.Ordinal) && cells[..^end.Length].Split(',') is var numbers
                && numbers.Length == width && numbers.All(static number => uint.TryParse(number, out _)))
                continue;
            problems.Add($"{file.Place}:{first + line}: this row should have {width} numbers, with a comma after each but the map's last");
            isWhole = false;
        }

        if (rows.Count == height)
            return isWhole;
        problems.Add($"{file.Place}:{first}: there are {rows.Count} rows of cells, not {height}");
        return false;
    }
}
