using System.Text;

namespace VelmoraBuild;

/// <summary>A mod file: for each source file a line with its name between two separators, and below it places with their lines up to "#endregion".</summary>
public sealed class XCSourceMod
{
    public const string SEPARATOR = "++++++++++++++++++++++++++++++++++++++++";

    private const string ContentBegin = "#region AddContent", ContentEnd = "#endregion";

    public readonly List<SourceModDef> listMod = [];

    /// <summary>The project's root, with a separator at its end.</summary>
    public readonly string xcodePath;

    private readonly string modFile;
    private readonly StringBuilder content = new();
    private eReadStatus status;
    private string place = "";

    public XCSourceMod(string xcodePath, string modFile)
    {
        (this.xcodePath, this.modFile) = (xcodePath, modFile);
        foreach (var line in File.ReadLines(modFile).Where(static line => line.Length > 0))
            Read(line);
        DropUnfinished();
    }

    /// <summary>What was wrong in the mod file, and what could not be applied.</summary>
    public List<string> Problems { get; } = [];

    /// <summary>Puts each content below the first line in which its place occurs.</summary>
    public void ApplySourceMod()
    {
        foreach (var mod in listMod)
        {
            var file = xcodePath + mod.fileName;
            if (!File.Exists(file))
            {
                Problems.Add($"{file} does not exist");
                continue;
            }

            // Byte for byte: whatever the file's encoding, what is not patched stays as it is.
            var source = File.ReadAllBytes(file);
            foreach (var (wanted, lines) in mod.insertCode)
            {
                if (InsertBelow(source, wanted, lines) is { } patched)
                    File.WriteAllBytes(file, source = patched);
                else
                    Problems.Add($"{file} has no \"{wanted}\"");
            }
        }
    }

    private static byte[]? InsertBelow(ReadOnlySpan<byte> source, string wanted, string lines)
    {
        var found = source.IndexOf(Encoding.UTF8.GetBytes(wanted));
        if (found < 0)
            return null;

        var lineEnd = source[found..].IndexOf((byte)'\n');
        var below = lineEnd < 0 ? source.Length : found + lineEnd + 1;
        return [.. source[..below], .. Encoding.UTF8.GetBytes(lineEnd < 0 ? "\n" + lines : lines), .. source[below..]];
    }

    private void Read(string line)
    {
        if (line.StartsWith(SEPARATOR, StringComparison.Ordinal) && line.EndsWith(SEPARATOR, StringComparison.Ordinal))
        {
            DropUnfinished();
            listMod.Add(new SourceModDef(line.Replace(SEPARATOR, "")));
            status = eReadStatus.ReadInsertPlace;
        }
        else if (status == eReadStatus.ReadInsertPlace)
        {
            place = line;
            content.Clear();
            status = eReadStatus.ReadInsertContent;
        }
        else if (status == eReadStatus.ReadInsertContent)
        {
            ReadContent(line);
        }
    }

    private void ReadContent(string line)
    {
        if (line.StartsWith(ContentEnd, StringComparison.Ordinal))
            FinishEdit();
        else if (!line.StartsWith(ContentBegin, StringComparison.Ordinal))
            content.Append(line).Append('\n');
    }

    private void FinishEdit()
    {
        var mod = listMod[^1];
        if (mod.insertCode.ContainsKey(place))
            Problems.Add($"{modFile}: \"{place}\" stands twice for {mod.fileName}");
        else
            mod.AddEditCode(place, content.ToString());
        status = eReadStatus.ReadInsertPlace;
    }

    private void DropUnfinished()
    {
        if (status == eReadStatus.ReadInsertContent)
            Problems.Add($"{modFile}: the block below \"{place}\" for {listMod[^1].fileName} is broken, it has no {ContentEnd}");
    }
}
