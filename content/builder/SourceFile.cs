namespace Builder;

/// <summary>A file of the game's content.</summary>
/// <param name="Bundle">The folder directly below "content", which is the bundle that the file goes into.</param>
/// <param name="Place">Its path below "content", for messages.</param>
/// <param name="Path">Its path on this machine.</param>
public sealed record SourceFile(string Bundle, string Place, string Path)
{
    public string Name { get; init; } = System.IO.Path.GetFileName(Place);

    /// <summary>With its dot, in small letters.</summary>
    public string Extension { get; init; } = System.IO.Path.GetExtension(Place).ToLowerInvariant();

    /// <summary>The path below the bundle's folder.</summary>
    public string Inside => Place[(Bundle.Length + 1)..];

    /// <summary>Read when first asked for, unless the file is made from another.</summary>
    public byte[] Bytes { get => field ??= File.ReadAllBytes(Path); init; }

    /// <summary>Changes with the content.</summary>
    public string Hash => field ??= Hashing.Of(Bytes);

    /// <summary>All files below the content folder but those of this program, in order.</summary>
    public static List<SourceFile> FindAll(string content)
    {
        var files = new List<SourceFile>();
        foreach (var folder in Directory.EnumerateDirectories(content).Where(static f => System.IO.Path.GetFileName(f) is not "builder"))
            foreach (var path in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
                if (!System.IO.Path.GetFileName(path).StartsWith('.'))
                    files.Add(new SourceFile(System.IO.Path.GetFileName(folder), System.IO.Path.GetRelativePath(content, path).Replace('\\', '/'), path));
        files.Sort(static (a, b) => string.CompareOrdinal(a.Place, b.Place));
        return files;
    }
}
