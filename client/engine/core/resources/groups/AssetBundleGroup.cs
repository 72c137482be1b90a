using Stage;

namespace BrixEngine.Implement;

/// <summary>Serves assets out of bundles: from the cache, or after loading their bundle with all that it needs.</summary>
public sealed class AssetBundleGroup : ResTypeGroup
{
    public BrixAssetBundleCacheManager CacheManager => field ??= new BrixAssetBundleCacheManager(ResourceMgr);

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

        if (HasLoaded(name))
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

    public bool HasAsset(string name) => HasLoaded(name) || ResourceMgr.GetBundleName(name).Length > 0;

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

        // Other bundles find what they need only in an open file.
        if (Cache[bundleName] is { } cached && (cached.AssetBundle is not null || !dependencyResource))
        {
            // Whoever needs it is still loading, and holds it only then.
            cached.Touch();
            callback?.Invoke(bundleName, cached.AssetBundle);
            return ResourceState.OK;
        }

        CacheManager.AddCallbackToDic(bundleName, callback);
        if (!CacheManager.HasLoadingInfo(bundleName))
            LoadBundle(bundleName, priority, dependencyResource);

        return ResourceState.Wait;
    }

    /// <summary>Loads the bundles that the asset's bundle needs, as far as they are registered.</summary>
    public void EnsureDependencies(string assetName)
    {
        foreach (var name in ResourceMgr.GetBundle(ResourceMgr.GetBundleName(assetName))?.DependsOn ?? [])
        {
            if (ResourceMgr.GetBundle(name) is not null)
                PreloadBundle(name, null, LoadPriority.Default, dependencyResource: false);
        }
    }

    public bool IsBundleCached(string bundleName) => Cache[bundleName] is not null;

    public override bool HasLoaded(string name) => Cache.HasLoadedAsset(name);

    public override void SetAsset(string name, StageObject thing) => Cache.AddAsset(name, new BrixAsset(thing, name, ""));

    public override bool ReleaseAssetReference(string name, StageObject? thing) => Cache.ReleaseAssetReference(name, thing);

    public override bool RemoveAsset(string name, bool force) => Cache[ResourceMgr.GetBundleName(name)]?.RemoveAsset(name, force) ?? false;

    public override void ReleaseAssetbundle() => CacheManager.ReleaseAssetbundleOnLevelLoad();

    protected override Resource CreateResource(string name, LoadPriority priority)
    {
        var resource = base.CreateResource(name, priority);
        resource.AddGotBundleCallback(CacheManager.OnLoadAssetBundle);
        return resource;
    }

    private void LoadBundle(string bundleName, LoadPriority priority, bool isDependency)
    {
        if (Join(bundleName, priority) is not null)
            return;

        var resource = CreateResource(bundleName, priority);
        resource.DependencyResource = isDependency;
        resource.LoadRes();
    }
}
