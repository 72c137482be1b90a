namespace BrixEngine.Implement;

/// <summary>All bundles that the bundle maps have named.</summary>
public sealed class ResBundleList : ResComponent
{
    private readonly OrderedDictionary<string, BrixBundle> mDicBundle = [];

    public int GetCount() => mDicBundle.Count;

    public BrixBundle? GetBundle(string name) => mDicBundle.GetValueOrDefault(name);

    public BrixBundle? GetBundleByIndex(int index) => index >= 0 && index < mDicBundle.Count ? mDicBundle.GetAt(index).Value : null;

    public List<BrixBundle> GetBundleByBeginName(string prefix) =>
        [.. mDicBundle.Values.Where(bundle => bundle.Name.StartsWith(prefix, StringComparison.Ordinal))];

    /// <summary>The bundle of that name, made when it is new. A known one keeps its size.</summary>
    public BrixBundle RegisterBundleIdx(string name, int size)
    {
        if (!mDicBundle.TryGetValue(name, out var bundle))
            mDicBundle[name] = bundle = new BrixBundle(name, size);

        return bundle;
    }

    public void UnRegisterByBundleName(string name) => mDicBundle.Remove(name);
}
