namespace BrixEngine.Implement;

/// <summary>All bundles that the bundle maps have named.</summary>
public sealed class ResBundleList : ResComponent
{
    private readonly OrderedDictionary<string, BrixBundle> bundles = [];

    public int GetCount() => bundles.Count;

    public BrixBundle? GetBundle(string name) => bundles.GetValueOrDefault(name);

    public BrixBundle? GetBundleByIndex(int index) => index >= 0 && index < bundles.Count ? bundles.GetAt(index).Value : null;

    public List<BrixBundle> GetBundleByBeginName(string prefix) =>
        [.. bundles.Values.Where(bundle => bundle.Name.StartsWith(prefix, StringComparison.Ordinal))];

    /// <summary>The bundle of that name, made when it is new. A known one keeps its size.</summary>
    public BrixBundle Register(string name, int size)
    {
        if (!bundles.TryGetValue(name, out var bundle))
            bundles[name] = bundle = new BrixBundle(name, size);

        return bundle;
    }

    public void UnRegisterByBundleName(string name) => bundles.Remove(name);
}
