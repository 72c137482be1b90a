namespace Builder.Bundles;

/// <summary>What goes into a bundle.</summary>
internal sealed class BundlePlan(string name)
{
    /// <summary>The name of its folder.</summary>
    public string Name { get; } = name;

    public List<BundlePart> Parts { get; } = [];

    /// <summary>The folders of the bundles that have to be there first.</summary>
    public SortedSet<string> Dependencies { get; } = new(StringComparer.Ordinal);

    public string Key => Hashing.Of([typeof(BundlePlan).Module.ModuleVersionId.ToString(), .. Parts.Select(static p => p.Key).Order(StringComparer.Ordinal)]);
}
