namespace Stage;

/// <summary>A file of a bundle on its way to become an asset.</summary>
public sealed class AssetFile(string name, string source, byte[] bytes)
{
    /// <summary>The name under which the asset is asked for.</summary>
    public string Name { get; } = name;

    /// <summary>Bundle and file, for messages.</summary>
    public string Source { get; } = source;

    public byte[] Bytes { get; } = bytes;

    /// <summary>The assets that this one needs; they are there when it is made.</summary>
    public List<AssetReference> Needs { get; } = [];

    /// <summary>What had to be left out, each with file and line.</summary>
    public List<string> Problems { get; } = [];

    public AssetReference Need(string asset, Type type)
    {
        var reference = new AssetReference(asset, type, Source);
        Needs.Add(reference);
        return reference;
    }

    public AssetException Refuse(string reason, Exception? inner = null) => new(Source, reason, inner);
}
