using System.Text;

namespace BrixEngine.Implement;

/// <summary>
/// The catalogue of all bundles. Its text has a line for each bundle's file, and one with a Base64 block that tells
/// what the bundles hold.
/// </summary>
public sealed class BrixBundleMap
{
    private const string BUNDLE_INFO_PREFIX = "&BundleInfo%";
    private const char BlockSeparator = ':';

    public OrderedDictionary<string, BrixBundleMapItem> BundleMap { get; } = [];

    /// <summary>Replaces the table by that of the text. What was registered earlier stays registered.</summary>
    /// <exception cref="FormatException">The text is no bundle map. The table is then empty, and nothing is registered.</exception>
    public void Read(string text, Action<BrixBundleInfo>? register = null)
    {
        BundleMap.Clear();
        AppendRead(text, register);
    }

    /// <summary>Adds the entries whose names are not known yet, and passes on what each bundle of the text holds.</summary>
    /// <exception cref="FormatException">The text is no bundle map. Then nothing of it is used.</exception>
    public void AppendRead(string text, Action<BrixBundleInfo>? register = null)
    {
        var items = new List<BrixBundleMapItem>();
        var infos = new List<BrixBundleInfo>();
        using var lines = new StringReader(text);
        while (lines.ReadLine() is { } line)
        {
            if (line.StartsWith(BUNDLE_INFO_PREFIX, StringComparison.Ordinal))
                ReadBlock(line, infos);
            else if (!string.IsNullOrWhiteSpace(line))
                items.Add(ReadItem(line));
        }

        foreach (var item in items)
            BundleMap.TryAdd(item.Name, item);

        if (register is not null)
            infos.ForEach(register);
    }

    /// <summary>The lines of all entries.</summary>
    public override string ToString() => Entries().ToString();

    /// <summary>The whole map: the lines of all entries, then the block with what the bundles hold.</summary>
    public string ToString(IReadOnlyList<BrixBundleInfo> infoList) =>
        Entries().Append(BUNDLE_INFO_PREFIX).Append(BlockSeparator).AppendLine(Convert.ToBase64String(WriteBlock(infoList))).ToString();

    private StringBuilder Entries()
    {
        var text = new StringBuilder();
        foreach (var item in BundleMap.Values)
            text.AppendLine(item.ToString());

        return text;
    }

    private static BrixBundleMapItem ReadItem(string line)
    {
        var item = new BrixBundleMapItem();
        item.FromString(line);
        return item;
    }

    private static void ReadBlock(string line, List<BrixBundleInfo> infos)
    {
        var start = Math.Min(BUNDLE_INFO_PREFIX.Length + 1, line.Length);
        using var reader = new BinaryReader(new MemoryStream(Convert.FromBase64String(line[start..])), Encoding.UTF8);
        try
        {
            for (var count = ReadCount(reader); count > 0; count--)
            {
                var name = reader.ReadString();
                var size = reader.ReadInt32();
                var canForceRelease = reader.ReadByte() != 0;
                infos.Add(new BrixBundleInfo(name, size, ReadNames(reader), canForceRelease, ReadNames(reader)));
            }
        }
        catch (IOException e)
        {
            throw new FormatException("the bundle map's block ends too early", e);
        }
    }

    private static HashSet<string> ReadNames(BinaryReader reader)
    {
        var names = new HashSet<string>();
        for (var count = ReadCount(reader); count > 0; count--)
            names.Add(reader.ReadString());

        return names;
    }

    // Whatever is counted takes at least a byte each.
    private static int ReadCount(BinaryReader reader)
    {
        var count = reader.ReadInt32();
        var left = reader.BaseStream.Length - reader.BaseStream.Position;
        return count >= 0 && count <= left ? count : throw new FormatException($"the bundle map's block counts {count} in {left} bytes");
    }

    private static byte[] WriteBlock(IReadOnlyList<BrixBundleInfo> infoList)
    {
        var block = new MemoryStream();
        using var writer = new BinaryWriter(block, Encoding.UTF8);
        writer.Write(infoList.Count);
        foreach (var info in infoList)
        {
            writer.Write(info.Name);
            writer.Write(info.Size);
            writer.Write(info.CanForceRelease);
            WriteNames(writer, info.Assets);
            WriteNames(writer, info.Dependencies);
        }

        writer.Flush();
        return block.ToArray();
    }

    private static void WriteNames(BinaryWriter writer, HashSet<string> names)
    {
        writer.Write(names.Count);
        foreach (var name in names)
            writer.Write(name);
    }
}
