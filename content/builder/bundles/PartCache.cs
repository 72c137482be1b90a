namespace Builder.Bundles;

/// <summary>Keeps what takes long to make, so that a change elsewhere in a bundle does not make it again.</summary>
internal sealed class PartCache(string folder)
{
    /// <summary>The files of a part, from the last build if nothing in it has changed.</summary>
    public IEnumerable<(string Name, byte[] Bytes)> Get(BundlePart part)
    {
        if (!part.IsSlow)
            return part.Make();
        var place = PlaceOf(part);
        if (Directory.Exists(place))
            return Directory.GetFiles(place).Select(static file => (Uri.UnescapeDataString(Path.GetFileName(file)), File.ReadAllBytes(file)));

        var files = part.Make().ToList();
        // Nothing is kept of a part that could not be made.
        if (files.TrueForAll(static f => f.Bytes.Length > 0))
            Keep(place, files);
        return files;
    }

    /// <summary>Forgets all but the given parts.</summary>
    public void Tidy(IEnumerable<BundlePart> parts)
    {
        if (!Directory.Exists(folder))
            return;
        foreach (var place in Directory.GetDirectories(folder).Except(parts.Select(PlaceOf)))
            Directory.Delete(place, recursive: true);
    }

    private string PlaceOf(BundlePart part) => Path.Combine(folder, Hashing.Of([typeof(PartCache).Module.ModuleVersionId.ToString(), part.Key]));

    private static void Keep(string place, List<(string Name, byte[] Bytes)> files)
    {
        Directory.CreateDirectory(place + ".new");
        foreach (var (name, bytes) in files)
            File.WriteAllBytes(Path.Combine(place + ".new", Uri.EscapeDataString(name)), bytes);
        Directory.Move(place + ".new", place);
    }
}
