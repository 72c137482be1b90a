/*
 * Fronts the whole of packaged content with one ResourceMgr, so callers need not know which group,
 * cache or loader does the work. Start comes first: it finds out which bundles exist, and IsReady
 * tells when that is done. Requests then go by name to the groups for assets, scenes or loose
 * files, which answer through callbacks. Settings and releases mostly reach the bundle cache
 * behind the asset group. The class itself holds no state but the manager and one replaceable
 * action, so whatever a caller changes here lives on in those parts.
 */
using BrixEngine.Implement;
using Stage;

namespace BrixEngine;

/// <summary>Passes every request on to the part of the resource manager that serves it.</summary>
public sealed class ProjectResource : IProjectResource
{
    private readonly ResourceMgr resourceMgr = new();

    /// <summary>What <see cref="PreLoadActAsset"/> does; set by the engine root.</summary>
    public Action<string, Action<string>?>? DoPreLoadActAsset { get; set; }

    /// <summary>Whether it is known what assets there are, with all updates there.</summary>
    public bool IsReady => resourceMgr.HasInitialized;

    public int MaxLoaderCount
    {
        set => resourceMgr.BrixLoaderMgr.MaxLoader = value;
    }

    public int LoadMaxTime
    {
        // The limit is static on the loader class, so it holds for the loaders as a whole and not
        // for this manager alone.
        set => ResourceLoader.MaxLoadTime = value;
    }

    public int ScenePoolCount
    {
        set => resourceMgr.SceneBundleGroup.PoolCount = value;
    }

    public bool UseAssetBundleLoadFromFile
    {
        get => resourceMgr.UseAssetBundleLoadFromFile;
        set => resourceMgr.UseAssetBundleLoadFromFile = value;
    }

    public int MaximalInstantiationPerFrame
    {
        get => CacheManager.MaximalInstantiationPerFrame;
        set => CacheManager.MaximalInstantiationPerFrame = value;
    }

    public float RegularGCFactor
    {
        get => Cache.RegularGCFactor;
        set => Cache.RegularGCFactor = value;
    }

    public float SceneGCFactor
    {
        get => Cache.SceneGCFactor;
        set => Cache.SceneGCFactor = value;
    }

    internal ResourceMgr Manager => resourceMgr;

    private BrixAssetBundleCacheManager CacheManager => resourceMgr.AssetBundleGroup.CacheManager;

    internal BrixAssetBundleCache Cache => CacheManager.Cache;

    /// <summary>
    /// In the editor this makes IsReady true at once. Elsewhere it begins the update or the reading
    /// of the packaged map, and IsReady may follow only in a later frame.
    /// </summary>
    public void Start() => resourceMgr.Start();

    public void Update() => resourceMgr.Update();

    public void OnLeaveScene() => resourceMgr.OnLeaveScene();

    public void EnsureDependencies(string name) => resourceMgr.AssetBundleGroup.EnsureDependencies(name);

    public void GetAsset(string name, Action<string, StageObject?>? callback, LoadPriority priority = LoadPriority.Default) =>
        resourceMgr.AssetBundleGroup.GetAsset(name, callback, priority);

    public bool HasAsset(string name) => resourceMgr.AssetBundleGroup.HasAsset(name);

    /// <summary>
    /// While DoPreLoadActAsset is null nothing happens, and the callback is not called either.
    /// </summary>
    public void PreLoadActAsset(string name, Action<string>? callback) => DoPreLoadActAsset?.Invoke(name, callback);

    public string GetBundleName(string asset) => resourceMgr.GetBundleName(asset);

    public void GetScene(string name, Action? action = null, LoadPriority priority = LoadPriority.MostPrior) =>
        resourceMgr.SceneBundleGroup.GetScene(name, action, isAdditive: false);

    public void GetAdditiveScene(string name, Action? action = null, LoadPriority priority = LoadPriority.MostPrior) =>
        resourceMgr.SceneBundleGroup.GetScene(name, action, isAdditive: true);

    public void UnLoadAdditiveScene(string name) => SceneLoader.Unload(name);

    public string GetCurLevelName() => Scenes.Active.Name;

    public void OnAdditiveLevelLoaded() => resourceMgr.SceneBundleGroup.OnAdditiveLevelLoaded();

    /// <inheritdoc cref="WWWFileGroup.getWWWFileFromServer"/>
    public void getWWWFromServer(string name, Action<string, WebRequest> callback) => resourceMgr.WWWFileGroup.getWWWFileFromServer(name, callback);

    /// <summary>
    /// The text asset is given back as soon as its text is copied out. A second request in the same
    /// scene is answered from the kept text, within the call.
    /// </summary>
    public void GetString(string name, Action<string, string?>? callback) => resourceMgr.BrixStringDelegate.GetString(name, callback);

    public void GetText(string name, Action<string, string?> callback, bool fromStream = false) =>
        resourceMgr.WWWFileGroup.GetTextFile(name, callback, fromStream);

    public void GetBytes(string name, Action<string, byte[]?> callback, bool fromStream = false) =>
        resourceMgr.WWWFileGroup.GetByteFile(name, callback, fromStream);

    /// <summary>
    /// True for a bundle that is merely known from a map, even if nothing of it is in memory;
    /// IsBundleCached asks about the loaded ones.
    /// </summary>
    public bool HasBundle(string name) => resourceMgr.GetBundle(name) is not null;

    public bool IsBundleCached(string name) => resourceMgr.IsBundleCached(name);

    public void PreloadBundle(string name, Action<string, Bundle?>? callback, LoadPriority priority = LoadPriority.Default, bool dependencyResource = false) =>
        resourceMgr.AssetBundleGroup.PreloadBundle(name, callback, priority, dependencyResource);

    /// <summary>
    /// The groups are asked in turn until one recognises the thing. What none of them recognises is
    /// unloaded, so pass only what may be destroyed.
    /// </summary>
    public void ReleaseAsset(string name, StageObject? thing) => resourceMgr.ReleaseAsset(name, thing);

    /// <summary>
    /// Actions add up until a map is read successfully, then run once and are dropped. If the first
    /// read fails, its action stays and runs along with that of the next successful one.
    /// </summary>
    public void LoadBundleMap(Action? onLoad = null) => resourceMgr.LoadBundleMap(onLoad);

    public void RemoveAsset(string name, bool force = false, bool removeInBundleAsset = false) => resourceMgr.RemoveAsset(name, force);

    public void RemoveAllAsset() => resourceMgr.RemoveAllAsset();

    public void SetAssetReleasePriority(string name, int priority, StageObject? thing) =>
        Cache.SetAssetReleasePriority(name, (ReleasePriority)priority, thing);

    public void ReleaseAssetCallback(string name, Action<string, StageObject?> callback)
    {
        // An empty or null name can have no open request, so it is skipped. ObjectRes makes a new
        // delegate for the withdrawal, which is equal to the one it asked with but not the same
        // object.
        if (!string.IsNullOrEmpty(name))
            CacheManager.RemoveAssetLoadCallback(name, callback);
    }

    /// <summary>
    /// Both overloads share one LoadingProgress and clear it first, so a new watch replaces the
    /// earlier one. A null array counts as an empty one.
    /// </summary>
    public void SetProgress(string[]? bundleNames, string[]? assetNames, Action<float>? handler, Action? onEnd) =>
        resourceMgr.SetProgress(bundleNames, assetNames, handler, onEnd);

    public void SetProgress(string[]? names, Action<float>? handler, Action? onEnd) => resourceMgr.SetProgress(names, handler, onEnd);

    public void RegisterAsset(string name, StageObject thing) => resourceMgr.AssetBundleGroup.SetAsset(name, thing);

    public void AddLanguageResource(string text) => resourceMgr.LocaleResource.AddLanguageResource(text, '=');

    public string GetStringByKey(string key) => resourceMgr.LocaleResource.GetStringByKey(key);

    public int GetCurrentCacheSize() => Cache.CachedSize;

    public int GetCacheCount() => Cache.CachedBundleCount;

    public int GetPreferedCacheSize() => Cache.PreferedCacheSize;

    /// <summary>
    /// An int of bytes ends at 2,147,483,647, so the cache can be set to just under 2 GB at most.
    /// </summary>
    public void SetPreferedCacheSize(int bytes) => Cache.PreferedCacheSize = bytes;

    public List<string> DumpAssetBundleCacheInfo() => Cache.DumpCacheInfo();

    /// <summary>
    /// The flag sits on the bundle's own record, so the bundle must be known already; otherwise
    /// Registered throws.
    /// </summary>
    public void SetAssetBundlePersistent(string bundleName) => Registered(bundleName).BundlePersistent = true;

    public void SetAssetPersistent(string bundleName) => Registered(bundleName).AssetPersistent = true;

    public void ForceGCCache() => Cache.ForceGC();

    public void TryGCCache() => Cache.TryGC();

    public int GetPendingBundleCount() => CacheManager.PendingBundles;

    public void SetLowAsyncLoadPriority(bool low) => resourceMgr.LowAsyncLoadPriority = low;

    public void ResetCacheProfiler()
    {
    }

    public string DumpCacheProfilerInfo() => "Profiler Off";

    public int GetLoadingBundleIn10Seconds() => 0;

    public void GoGetWWWFromServer() => resourceMgr.GogetWWWFromServer();

    /// <summary>
    /// Does nothing once IsReady is true. Before that it repeats the update if content comes from
    /// the server, else it reads the packaged map again.
    /// </summary>
    public void RetryUpdate() => resourceMgr.RetryUpdate();

    /// <summary>
    /// Turns an unknown name into an exception that names the bundle, instead of a null reference
    /// in the callers.
    /// </summary>
    private BrixBundle Registered(string bundleName) =>
        resourceMgr.GetBundle(bundleName) ?? throw new ArgumentException($"There is no bundle {bundleName}");
}
