namespace BrixEngine.Implement;

/// <summary>What is known of a bundle, loaded or not: one record for each name, for the whole run.</summary>
public sealed class BrixBundle(string name, int size)
{
    public string Name => name;

    /// <summary>The length of its file in bytes.</summary>
    public int Size => size;

    /// <summary>The names of its assets.</summary>
    public HashSet<string> Files { get; } = [];

    /// <summary>The bundles that must be loaded before it.</summary>
    public HashSet<string> DependsOn { get; } = [];

    /// <summary>Never released, nor is its file closed.</summary>
    public bool BundlePersistent { get; set; }

    /// <summary>Never released; its file may be closed.</summary>
    public bool AssetPersistent { get; set; }

    /// <summary>Another bundle or a scene has needed it: its file stays open.</summary>
    public bool IsDependency { get; set; }

    /// <summary>Its file may be closed while its assets are in use.</summary>
    public bool CanForceRelease { get; set; }
}
