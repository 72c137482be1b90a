namespace BrixEngine.Implement;

/// <summary>Under which file names the bundles are stored now.</summary>
public sealed class BundleRename : ResComponent
{
    private readonly BrixBundleMap bundlemap = new();

    public IEnumerable<BrixBundleMapItem> Items => bundlemap.BundleMap.Values;

    /// <summary>Replaces the names by those of the text.</summary>
    public void Read(string text, Action<BrixBundleInfo>? register = null) => bundlemap.Read(text, register);

    /// <summary>Adds the bundles that are not known yet.</summary>
    public void AppendRead(string text, Action<BrixBundleInfo>? register = null) => bundlemap.AppendRead(text, register);

    public BrixBundleMapItem? GetBundleItemFromOriginalName(string name)
    {
        if (bundlemap.BundleMap.TryGetValue(name, out var item))
            return item;

        Logger.GetFile(LogFile.Res).LogError(name + " not found in BundleMap");
        return null;
    }

    /// <summary>The name of the bundle's file.</summary>
    public string? GetBundleNameFromOriginalName(string name) => GetBundleItemFromOriginalName(name)?.FinalName;
}
