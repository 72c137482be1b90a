namespace BrixGame;

/// <summary>An entry of a manifest with what stands below it.</summary>
public sealed class ManifestNode
{
    public string? Name { get; internal set; }

    public string? InnerText { get; internal set; }

    public List<ManifestNode> Children { get; } = [];

    /// <summary>The entry's list: its lines with a dash.</summary>
    public List<ManifestNode> Values { get; } = [];

    /// <summary>The pairs in braces.</summary>
    public Dictionary<string, string> Properties { get; } = [];

    /// <summary>The first child of that name.</summary>
    public ManifestNode? this[string name] => Children.Find(child => child.Name == name);

    public override string ToString() => Name ?? "(Node)";
}
