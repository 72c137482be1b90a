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

    public BrixBundleMapItem? GetBundleItemFromOriginalName(string name) => bundlemap.BundleMap.GetValueOrDefault(name);

    /// <summary>The name of the bundle's file; the bundle's own when the map does not have it.</summary>
    public string GetBundleNameFromOriginalName(string name)
    {
        if (GetBundleItemFromOriginalName(name) is { } item)
            return item.FinalName;

        Logger.GetFile(LogFile.Res).LogError(name + " not found in BundleMap");
        return name;
    }
}
