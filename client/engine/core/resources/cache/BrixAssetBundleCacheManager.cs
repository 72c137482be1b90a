using Stage;
using Utils;

namespace BrixEngine.Implement;

/// <summary>
/// Takes the wanted assets out of loaded bundles and hands them to who waits for them: one bundle at a time, and only a
/// few new instances a frame, so that a burst of requests holds up no frame.
/// </summary>
public sealed class BrixAssetBundleCacheManager(ResourceMgr manager)
{
    private readonly LinkedList<AssetBundleAssetLoadingInfo> pendingBundle = [];
    private readonly List<BrixAsset> instantiationQueue = [];
    private readonly Dictionary<string, List<Action<string, StageObject?>>> assetLoadedCallbacks = [];
    private readonly Dictionary<string, SafeAction<string, Bundle?>> bundleLoadedCallbacks = [];
    private AssetBundleAssetLoadingInfo? assetLoading;

    public BrixAssetBundleCache Cache { get; } = new(manager);

    /// <summary>How many instances of templates may be made in a frame.</summary>
    public int MaximalInstantiationPerFrame { get; set; } = 1;

    public int PendingBundles => pendingBundle.Count;

    /// <summary>Whether the bundle is open and its assets are on their way.</summary>
    public bool HasLoadingInfo(string bundleName) => assetLoading?.BundleName == bundleName || IsPending(bundleName);

    /// <summary>Lets the callback wait for the asset. Without one the asset is loaded all the same.</summary>
    public void AddCallbackToDic(string assetName, Action<string, StageObject?>? callback)
    {
        if (!assetLoadedCallbacks.TryGetValue(assetName, out var waiting))
            assetLoadedCallbacks[assetName] = waiting = [];

        if (callback is not null)
            waiting.Add(callback);
    }

    /// <summary>Lets the callback wait for the bundle.</summary>
    public void AddCallbackToDic(string bundleName, Action<string, Bundle?>? callback)
    {
        if (callback is not null)
            bundleLoadedCallbacks[bundleName] = bundleLoadedCallbacks.GetValueOrDefault(bundleName) + callback;
    }

    public void RemoveAssetLoadCallback(string assetName, Action<string, StageObject?> callback) =>
        assetLoadedCallbacks.GetValueOrDefault(assetName)?.Remove(callback);

    /// <summary>Serves an asset whose bundle is loaded: at once, when a new instance may be made, or after loading it from the open file.</summary>
    public void GetAssetInCache(string assetName, Action<string, StageObject?>? callback, LoadPriority priority)
    {
        var asset = Cache.GetAssetInCache(assetName);
        if (asset is not { AssetValid: true })
        {
            AddCallbackToDic(assetName, callback);
            var bundleName = manager.GetBundleName(assetName);
            if (!CheckAssetLoading(bundleName, assetName) && Cache[bundleName]?.AssetBundle is { } bundle)
                DoEnqueuePending(bundleName, priority, bundle);
        }
        else if (callback is not null && asset.IsAtHand)
        {
            Answer(callback, assetName, asset.GetAsset(out _));
        }
        else if (callback is not null)
        {
            AddCallbackToDic(assetName, callback);
            EnqueueInstantiateAsset(asset);
        }
    }

    /// <summary>Adds the asset to what is being taken out of its bundle; answers false when the bundle has not had its turn.</summary>
    public bool CheckAssetLoading(string bundleName, string assetName)
    {
        if (assetLoading?.BundleName != bundleName)
            return IsPending(bundleName);

        assetLoading.Load(assetName);
        return true;
    }

    /// <summary>Takes over a bundle whose file was opened. None stands for one that could not be.</summary>
    /// <param name="dependencyResource">Whether only other bundles or a scene need it: then no asset is taken out yet.</param>
    public void OnLoadAssetBundle(string bundleName, Bundle? bundle, bool dependencyResource, LoadPriority priority)
    {
        if (bundle is null)
            AnswerNone(bundleName);
        else if (dependencyResource && !IsWanted(bundleName))
            InvokeBundleLoaded(bundleName, Store(bundleName, bundle).AssetBundle);
        else
            DoEnqueuePending(bundleName, priority, bundle);
    }

    /// <summary>One frame's work.</summary>
    public void Update()
    {
        if (assetLoading is null && pendingBundle.First is { } next)
        {
            pendingBundle.RemoveFirst();
            StartLoadAssets(assetLoading = next.Value);
        }

        if (assetLoading is { AllDone: true } done)
        {
            assetLoading = null;
            FinishAssets(done);
        }

        // Whoever gets the asset may leave the scene, which empties the queue.
        if (instantiationQueue is [var first, ..] && !InvokeAssetLoaded(first))
            instantiationQueue.Remove(first);

        if (assetLoading is null && pendingBundle.Count == 0 && instantiationQueue.Count == 0)
            Cache.DoGC(suppress: false, force: false);
    }

    /// <summary>Releases what goes with the scene, and forgets who was waiting in it.</summary>
    public void ReleaseAssetbundleOnLevelLoad()
    {
        Cache.DoGCOnLoadLevel();

        if (assetLoading is not null)
            pendingBundle.AddFirst(assetLoading);

        foreach (var entry in pendingBundle)
        {
            if (Cache[entry.BundleName]?.AssetBundle != entry.AssetBundle)
                entry.AssetBundle.Unload(withAssets: true);
        }

        assetLoading = null;
        pendingBundle.Clear();
        assetLoadedCallbacks.Clear();
        bundleLoadedCallbacks.Clear();
        instantiationQueue.Clear();
    }

    /// <summary>A callback that fails stops nobody else.</summary>
    internal static void Answer<T>(Action<string, T> callback, string name, T thing)
    {
        try
        {
            callback(name, thing);
        }
        catch (Exception e)
        {
            Log.Error($"Who asked for {name} failed on getting it: {e}");
        }
    }

    private bool IsPending(string bundleName)
    {
        foreach (var entry in pendingBundle)
        {
            if (entry.BundleName == bundleName)
                return true;
        }

        return false;
    }

    /// <summary>Whether somebody waits for an asset of the bundle.</summary>
    private bool IsWanted(string bundleName) => WantedAssets(bundleName).Any();

    private IEnumerable<string> WantedAssets(string bundleName) =>
        (manager.GetBundle(bundleName)?.Files ?? []).Where(assetLoadedCallbacks.ContainsKey);

    private void DoEnqueuePending(string bundleName, LoadPriority priority, Bundle bundle) =>
        EnqueuePendingAssetBunlde(new AssetBundleAssetLoadingInfo(bundleName, bundle, priority));

    private void EnqueuePendingAssetBunlde(AssetBundleAssetLoadingInfo entry)
    {
        if (!IsPending(entry.BundleName))
            pendingBundle.AddLast(entry);
    }

    /// <summary>Loads the assets that somebody waits for; all of them, if somebody waits for the bundle or it was read whole.</summary>
    private void StartLoadAssets(AssetBundleAssetLoadingInfo entry)
    {
        var all = bundleLoadedCallbacks.ContainsKey(entry.BundleName) || !manager.UseAssetBundleLoadFromFile;
        foreach (var assetName in all ? manager.GetBundle(entry.BundleName)!.Files : WantedAssets(entry.BundleName))
        {
            if (Cache[entry.BundleName]?[assetName] is not { AssetValid: true })
                entry.Load(assetName);
        }
    }

    private void FinishAssets(AssetBundleAssetLoadingInfo entry)
    {
        var bundle = Store(entry.BundleName, entry.AssetBundle);
        foreach (var (assetName, request) in entry.Requests)
        {
            if (bundle[assetName] is not { } asset)
                bundle.AddAsset(asset = new BrixAsset(null, assetName, entry.BundleName));

            asset.Asset = request.Result;
            asset.Priority = entry.Priority;
            if (assetLoadedCallbacks.ContainsKey(assetName) && (!asset.IsAtHand || InvokeAssetLoaded(asset)))
                EnqueueInstantiateAsset(asset);
        }

        InvokeBundleLoaded(entry.BundleName, bundle.AssetBundle);
    }

    /// <summary>Puts the bundle into the cache. Of two open files of one bundle, the first stays.</summary>
    private BrixBundleResource Store(string bundleName, Bundle bundle)
    {
        if (Cache[bundleName] is not { } cached)
        {
            cached = new BrixBundleResource(manager.GetBundle(bundleName)!, bundle);
            Cache.CacheAssetBundle(cached);
            MarkBundleDependency(cached);
        }

        cached.AssetBundle ??= bundle;
        if (cached.AssetBundle != bundle)
            bundle.Unload(withAssets: false);

        return cached;
    }

    private void MarkBundleDependency(BrixBundleResource bundle)
    {
        foreach (var name in bundle.BundleInfo.DependsOn)
        {
            if (Cache[name] is { } dependency)
                bundle.AddDependency(dependency);
            else
                Log.Error($"Cannot find dependency bundle {name} for bundle {bundle.Name}.");
        }
    }

    private void InvokeBundleLoaded(string bundleName, Bundle? bundle)
    {
        if (!bundleLoadedCallbacks.Remove(bundleName, out var waiting))
            return;

        Action<string, Bundle?>? callbacks = waiting;
        foreach (var callback in Delegate.EnumerateInvocationList(callbacks))
            Answer(callback, bundleName, bundle);
    }

    /// <summary>Tells everybody who waits for the bundle or an asset in it that there is none.</summary>
    private void AnswerNone(string bundleName)
    {
        InvokeBundleLoaded(bundleName, null);
        foreach (var assetName in WantedAssets(bundleName).ToList())
        {
            assetLoadedCallbacks.Remove(assetName, out var waiting);
            foreach (var callback in waiting!)
                Answer(callback, assetName, null);
        }
    }

    /// <summary>More urgent assets come before less urgent ones, but never before the one whose turn it is.</summary>
    private void EnqueueInstantiateAsset(BrixAsset asset)
    {
        if (instantiationQueue.Contains(asset))
            return;

        var lower = instantiationQueue.FindIndex(queued => queued.Priority < asset.Priority);
        instantiationQueue.Insert(lower < 0 ? instantiationQueue.Count : lower + 1, asset);
    }

    /// <summary>Hands the asset to who waits for it, until as many instances were made as a frame allows. Answers whether anybody still waits.</summary>
    private bool InvokeAssetLoaded(BrixAsset asset)
    {
        if (!assetLoadedCallbacks.TryGetValue(asset.Name, out var waiting))
            return false;

        for (var made = 0; waiting.Count > 0 && made < MaximalInstantiationPerFrame;)
        {
            var callback = waiting[0];
            waiting.RemoveAt(0);
            var thing = asset.GetAsset(out var isNew);
            if (isNew)
                made++;

            Answer(callback, asset.Name, thing);
            // The scene was left: the others are forgotten, and who waits now has asked since.
            if (assetLoadedCallbacks.GetValueOrDefault(asset.Name) != waiting)
                return assetLoadedCallbacks.ContainsKey(asset.Name) && asset.AssetValid;
        }

        if (waiting.Count > 0)
            return true;

        assetLoadedCallbacks.Remove(asset.Name);
        return false;
    }
}
