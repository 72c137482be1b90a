namespace Builder;

/// <summary>A file of the game's content.</summary>
/// <param name="Bundle">The folder directly below "content", which is the bundle that the file goes into.</param>
/// <param name="Place">Its path below "content", for messages.</param>
/// <param name="Path">Its path on this machine.</param>
public sealed record SourceFile(string Bundle, string Place, string Path)
{
    public string Name { get; } = System.IO.Path.GetFileName(Place);

    /// <summary>With its dot, in small letters.</summary>
    public string Extension { get; } = System.IO.Path.GetExtension(Place).ToLowerInvariant();

    /// <summary>The path below the bundle's folder.</summary>
    public string Inside => Place[(Bundle.Length + 1)..];

    public byte[] Bytes => field ??= File.ReadAllBytes(Path);

    /// <summary>Changes with the content.</summary>
    public string Hash => field ??= Hashing.Of(Bytes);
}
