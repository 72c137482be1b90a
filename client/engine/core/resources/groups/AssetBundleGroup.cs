using Stage;

namespace BrixEngine.Implement;

/// <summary>Serves assets out of bundles: from the cache, or after loading their bundle with all that it needs.</summary>
public sealed class AssetBundleGroup(ResourceMgr manager) : ResTypeGroup(manager)
{
    public BrixAssetBundleCacheManager CacheManager { get; } = new(manager);

    private BrixAssetBundleCache Cache => CacheManager.Cache;

    public override void Update()
    {
        // The work of loading a scene has the frames to itself.
        if (!ResourceMgr.IsLoadingScene)
            CacheManager.Update();
    }

    /// <summary>Calls back with the asset, at once or in a later frame; with none when it cannot be loaded.</summary>
    public void GetAsset(string name, Action<string, StageObject?>? callback, LoadPriority priority)
    {
        if (string.IsNullOrEmpty(name))
            return;

        if (Cache.HasLoadedAsset(name))
        {
            CacheManager.GetAssetInCache(name, callback, priority);
            return;
        }

        var bundleName = ResourceMgr.GetBundleName(name);
        if (bundleName.Length == 0)
        {
            Log.Error("can not find asset: " + name);
            return;
        }

        CacheManager.AddCallbackToDic(name, callback);
        if (!CacheManager.CheckAssetLoading(bundleName, name))
            LoadBundle(bundleName, priority, isDependency: false);
    }

    public bool HasAsset(string name) => Cache.HasLoadedAsset(name) || ResourceMgr.GetBundleName(name).Length > 0;

    /// <summary>Calls back with the bundle once it is loaded with its assets. The name may also be that of an asset in it.</summary>
    /// <param name="dependencyResource">Whether another bundle or a scene needs it: then none of its assets are loaded yet.</param>
    public ResourceState PreloadBundle(string name, Action<string, Bundle?>? callback, LoadPriority priority, bool dependencyResource)
    {
        var bundleName = ResourceMgr.GetBundle(name) is null ? ResourceMgr.GetBundleName(name) : name;
        if (bundleName.Length == 0)
        {
            Log.Error("Cannot find asset:" + name);
            return ResourceState.Failed;
        }

        if (Cache[bundleName] is { } cached)
        {
            callback?.Invoke(bundleName, cached.AssetBundle);
            return ResourceState.OK;
        }

        CacheManager.AddCallbackToDic(bundleName, callback);
        if (!CacheManager.HasLoadingInfo(bundleName))
            LoadBundle(bundleName, priority, dependencyResource);

        return ResourceState.Wait;
    }

    /// <summary>Loads the bundles that the asset's bundle needs.</summary>
    public void EnsureDependencies(string assetName)
    {
        foreach (var name in ResourceMgr.GetBundle(ResourceMgr.GetBundleName(assetName))?.DependsOn ?? [])
            PreloadBundle(name, null, LoadPriority.Default, dependencyResource: false);
    }

    public bool IsBundleCached(string bundleName) => Cache[bundleName] is not null;

    public bool IsResCached(string name) => Cache.HasLoadedAsset(name);

    /// <summary>Serves the object under the name from now on, as if it had been loaded.</summary>
    public void SetAsset(string name, StageObject thing) => Cache.AddAsset(name, new BrixAsset(thing, name, ""));

    /// <summary>Takes back what was handed out; answers false when the asset is not from a bundle.</summary>
    public bool ReleaseAssetReference(string name, StageObject? thing) => Cache.ReleaseAssetReference(name, thing);

    /// <summary>Releases an asset that nobody uses, or by force.</summary>
    public bool RemoveAsset(string name, bool force) => Cache[ResourceMgr.GetBundleName(name)]?.RemoveAsset(name, force) ?? false;

    private void LoadBundle(string bundleName, LoadPriority priority, bool isDependency)
    {
        if (GetDownloadResource(bundleName) is { } running)
        {
            running.RaisePriority(priority);
            return;
        }

        CreateResource(bundleName, LoaderKind.Bundle, priority).Finished += loader =>
            CacheManager.OnLoadAssetBundle(bundleName, loader.Bundle, isDependency, loader.Priority);
    }
}
