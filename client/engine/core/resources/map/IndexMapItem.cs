using System.Globalization;

namespace BrixEngine.Implement;

/// <summary>One line of an asset index that is kept as a text of its own: an asset, its bundle and how long that is.</summary>
public sealed class IndexMapItem
{
    private const string INDEX_MAP_SPLITER = ":";

    public string name { get; set; } = "";

    public string bundlename { get; set; } = "";

    /// <summary>In bytes.</summary>
    public long bundlelength { get; set; }

    /// <summary>What may stand between the fields; the longer one counts first.</summary>
    public static string[] GetSpliterList() => [$" {INDEX_MAP_SPLITER} ", INDEX_MAP_SPLITER];

    /// <summary>An item for each line that is not empty.</summary>
    /// <exception cref="FormatException">A line is none of such an index.</exception>
    public static List<IndexMapItem> Read(string text) =>
        [.. text.Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(static line =>
        {
            var item = new IndexMapItem();
            item.FromString(line);
            return item;
        })];

    /// <exception cref="FormatException">A field is missing, or the length is no number.</exception>
    public void FromString(string line)
    {
        if (line.Split(GetSpliterList(), StringSplitOptions.None) is not [var asset, var bundle, var length, ..])
            throw new FormatException($"no entry of an asset index: \"{line}\"");

        bundlelength = long.Parse(length, CultureInfo.InvariantCulture);
        (name, bundlename) = (asset, bundle);
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{name}{INDEX_MAP_SPLITER}{bundlename}{INDEX_MAP_SPLITER}{bundlelength}");
}
