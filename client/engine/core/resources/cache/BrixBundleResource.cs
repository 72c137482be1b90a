using Stage;

namespace BrixEngine.Implement;

/// <summary>A loaded bundle: its open file, the assets taken from it, and the loaded bundles that it needs.</summary>
public sealed class BrixBundleResource(BrixBundle bundleInfo, Bundle? assetBundle)
{
    /// <summary>Seconds after its last use in which a bundle is never released.</summary>
    private const double MinimalSurvivalTime = 15;

    private readonly HashSet<BrixBundleResource> referencedBy = [];
    private readonly List<BrixBundleResource> dependsOn = [];
    private readonly OrderedDictionary<string, BrixAsset> loadedAssets = [];

    public BrixBundle BundleInfo => bundleInfo;

    public string Name => bundleInfo.Name;

    public int Size => bundleInfo.Size;

    /// <summary>The open file; none once it was closed.</summary>
    public Bundle? AssetBundle { get; set; } = assetBundle;

    /// <summary>When the bundle was last used, in real seconds since the start.</summary>
    public double HitTime { get; private set; } = Time.RealNow;

    /// <summary>Whether it carries a scene: then only a change of scenes releases it.</summary>
    public bool IsSceneBundle { get; set; }

    public ReleasePriority ReleasePriority { get; set; }

    public bool Released { get; private set; }

    public IReadOnlyCollection<BrixBundleResource> ReferencedBy => referencedBy;

    public bool HasReference => referencedBy.Count > 0;

    public bool SurvivalTimeExpired => Time.RealNow - HitTime > MinimalSurvivalTime;

    public int AssetCount => loadedAssets.Count;

    private bool IsPersistent => bundleInfo.BundlePersistent || bundleInfo.AssetPersistent;

    public IEnumerable<BrixAsset> LoadedAssets => loadedAssets.Values;

    public BrixAsset? this[string assetName] => loadedAssets.GetValueOrDefault(assetName);

    public void Touch() => HitTime = Time.RealNow;

    public void AddAsset(BrixAsset asset) => loadedAssets.TryAdd(asset.Name, asset);

    /// <summary>Keeps the other bundle as long as this one is loaded.</summary>
    public void AddDependency(BrixBundleResource other)
    {
        dependsOn.Add(other);
        other.referencedBy.Add(this);
        other.BundleInfo.IsDependency = true;
    }

    /// <summary>Whether nothing needs the bundle now.</summary>
    public bool CanRelease() => !IsSceneBundle && !IsPersistent && !HasReference && SurvivalTimeExpired && AllAssetsCanGo(onLevel: false);

    /// <summary>Whether the bundle may go with the scene.</summary>
    public bool CanReleaseOnLevel() => !IsPersistent && AllAssetsCanGo(onLevel: true);

    /// <summary>Closes the file early. The assets taken from it stay.</summary>
    public void ReleaseAssetBundle(bool force)
    {
        if (AssetBundle is null || bundleInfo.BundlePersistent || bundleInfo.IsDependency)
            return;

        if (force || (!HasReference && SurvivalTimeExpired))
            CloseFile(withAssets: false);
    }

    /// <summary>Releases the bundle with its assets, if it may go; on a change of scenes that is easier.</summary>
    public bool Release(bool onLevel)
    {
        if (Released || !(onLevel ? CanReleaseOnLevel() : CanRelease()))
            return false;

        foreach (var asset in loadedAssets.Values)
            asset.ReleaseAsset(withAsset: AssetBundle is null || asset.IsShared);

        loadedAssets.Clear();
        foreach (var other in dependsOn)
            other.referencedBy.Remove(this);

        dependsOn.Clear();
        if (HasReference)
            Log.Warn($"Releasing bundle {Name} while still referenced by {referencedBy.Count} other bundles");

        referencedBy.Clear();
        CloseFile(withAssets: true);
        Released = true;
        return true;
    }

    /// <summary>Destroys spare instances of the assets: all, or those beyond a handful.</summary>
    public void ReleaseRedudantInstance(bool releaseAll)
    {
        foreach (var asset in loadedAssets.Values)
            asset.ReleaseRedudantAsset(releaseAll);
    }

    /// <summary>Releases one asset if nobody uses it, or by force. Answers whether it is here.</summary>
    public bool RemoveAsset(string assetName, bool force)
    {
        if (!loadedAssets.TryGetValue(assetName, out var asset))
            return false;

        var withAsset = asset.CanRelease(onLevel: false);
        if (withAsset || force)
            asset.ReleaseAsset(withAsset);

        return true;
    }

    private bool AllAssetsCanGo(bool onLevel)
    {
        foreach (var asset in loadedAssets.Values)
        {
            if (!asset.CanRelease(onLevel))
                return false;
        }

        return true;
    }

    private void CloseFile(bool withAssets)
    {
        AssetBundle?.Unload(withAssets);
        AssetBundle = null;
    }
}
