using System.Globalization;

namespace BrixEngine.Implement;

/// <summary>How one bundle is stored: a line of the bundle map.</summary>
public sealed class BrixBundleMapItem
{
    private const char splitchar = ':';

    /// <summary>The name by which the game asks for the bundle.</summary>
    public string Name { get; set; } = "";

    /// <summary>The name of its file, on the content server and on this device.</summary>
    public string FinalName { get; set; } = "";

    /// <summary>The file's length in bytes.</summary>
    public int Size { get; set; }

    /// <summary>The file's checksum as 32 hex digits; other texts mean that there is none.</summary>
    public string MD5 { get; set; } = "";

    /// <summary>Fills the item from its line. Further fields are ignored.</summary>
    /// <exception cref="FormatException">A field is missing, or the size is no number.</exception>
    public void FromString(string line)
    {
        var fields = line.Split(splitchar);
        if (fields.Length < 4 || !int.TryParse(fields[2], NumberStyles.Integer, CultureInfo.InvariantCulture, out var size))
            throw new FormatException($"no entry of a bundle map: \"{line}\"");

        if (!IsBundleFile(fields[1]))
            throw new FormatException($"a bundle cannot be stored as \"{fields[1]}\"");

        Name = fields[0];
        FinalName = fields[1];
        Size = size;
        MD5 = fields[3];
    }

    public override string ToString() =>
        string.Create(CultureInfo.InvariantCulture, $"{Name}{splitchar}{FinalName}{splitchar}{Size}{splitchar}{MD5}");

    // The map is downloaded, and so are the files: they lie beside the player's own, and must not take their place.
    private static bool IsBundleFile(string file) =>
        file.EndsWith(EngineFileUtil.m_bundleExt, StringComparison.Ordinal) && file.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;
}
