using Stage;

namespace BrixEngine.Implement;

/// <summary>Knows every bundle and asset, and has the parts that load, keep and release them.</summary>
public sealed class ResourceMgr : ComponentObject
{
    private const string BundleFiles = "*.bundle";

    private readonly ResourceUpdate update;

    public ResourceMgr()
    {
        update = new ResourceUpdate(this);
        AssetBundleGroup = new AssetBundleGroup(this);
        SceneBundleGroup = new SceneBundleGroup(this);
        WWWFileGroup = new WWWFileGroup(this);
        WWWAudioGroup = new WWWAudioGroup(this);
        BrixStringDelegate = new BrixStringDelegate(this);

        AddComponent(LoadingProgress);
        AddComponent(AssetBundleGroup);
        AddComponent(SceneBundleGroup);
        AddComponent(WWWFileGroup);
        AddComponent(WWWAudioGroup);
        AddComponent(BrixStringDelegate);
        AddComponent(BrixLoaderMgr);
        AddComponent(update);
    }

    public LoadingProgress LoadingProgress { get; } = new();

    public AssetBundleGroup AssetBundleGroup { get; }

    public SceneBundleGroup SceneBundleGroup { get; }

    public WWWFileGroup WWWFileGroup { get; }

    public WWWAudioGroup WWWAudioGroup { get; }

    public BrixStringDelegate BrixStringDelegate { get; }

    public BrixLoaderMgr BrixLoaderMgr { get; } = new();

    public ResBundleList ResBundleList { get; } = new();

    public ResIdxMap ResIdxMap { get; } = new();

    public BundleRename BundleRename { get; } = new();

    public LocaleResource LocaleResource { get; } = new();

    /// <summary>Whether it is known what there is, with all updates there.</summary>
    public bool HasInitialized { get; internal set; }

    /// <summary>Whether loading shall give way to the game. Files are read on threads that know no such rank.</summary>
    public bool LowAsyncLoadPriority { get; set; }

    public bool IsLoadingScene => SceneBundleGroup.IsLoading;

    /// <summary>Finds out what bundles there are: from the content server if it has a version for this client, else from what came with the game.</summary>
    public override void Start()
    {
        HasInitialized = BrixRootCore.IsEditor;
        if (HasInitialized)
            return;

        if (EngineDelegateCore.DynamicResource)
        {
            update.Begin();
            return;
        }

        // Earlier downloads are of no use only if the server has said so; it may just have been out of reach.
        if (EngineDelegateCore.DropDownloads)
        {
            foreach (var file in Directory.GetFiles(Folders.Data, BundleFiles))
                File.Delete(file);
        }

        LoadBundleMap();
    }

    /// <summary>Reads the map of the bundles that came with the game.</summary>
    public void LoadBundleMap(Action? onLoad = null) => WWWFileGroup.GetTextFile(SysConf.BUNDLEMAP_FILE, (name, text) =>
    {
        try
        {
            BundleRename.Read(text ?? throw new FormatException("the file cannot be read"), RegisterBundle);
            HasInitialized = true;
            onLoad?.Invoke();
        }
        catch (FormatException e)
        {
            Logger.GetFile(LogFile.Res).LogError($"load bundlemap failed: {e.Message}");
            EngineDelegateCore.NetWorkError?.Invoke(true);
        }
    });

    /// <summary>Fetches the files of the update, now that the player has agreed.</summary>
    public void GogetWWWFromServer() => update.Download();

    /// <summary>Tries again what the update could not do.</summary>
    public void RetryUpdate()
    {
        if (HasInitialized)
            return;

        if (EngineDelegateCore.DynamicResource)
            update.Retry();
        else
            LoadBundleMap();
    }

    /// <summary>Releases what belongs to the scene that is left.</summary>
    public void OnLeaveScene()
    {
        BrixStringDelegate.OnLeaveScene();
        WWWFileGroup.RemoveAllResource();
        WWWAudioGroup.RemoveAllAsset();
        AssetBundleGroup.RemoveAllResource();
        AssetBundleGroup.CacheManager.ReleaseAssetbundleOnLevelLoad();
    }

    /// <summary>Takes back what was handed out. What did not come from a bundle is destroyed.</summary>
    public void ReleaseAsset(string name, StageObject? thing)
    {
        if (!AssetBundleGroup.ReleaseAssetReference(name, thing))
            Assets.Unload(thing);
    }

    /// <summary>Takes back what was handed out, and the asset out of memory.</summary>
    public void ReleaseAndRemoveAsset(string name, StageObject? thing)
    {
        ReleaseAsset(name, thing);
        AssetBundleGroup.RemoveAsset(name, force: true);
    }

    /// <summary>Releases what the groups keep by themselves; bundles are the cache's business.</summary>
    public void RemoveAllAsset() => WWWAudioGroup.RemoveAllAsset();

    public bool IsResCached(string name) => AssetBundleGroup.IsResCached(name) || WWWAudioGroup.GetAudio(name) is not null;

    /// <inheritdoc cref="ResourceUpdate.GetFileNameByBundleName"/>
    public string? GetFileNameByBundleName(string bundleName) => update.GetFileNameByBundleName(bundleName);

    /// <summary>The running load of an asset's bundle.</summary>
    public ResourceLoader? GetDownloadResourceByAssetName(string asset) => GetDownloadResource(GetBundleName(asset));

    /// <summary>The bundle that holds the asset; the empty text when there is none.</summary>
    public string GetBundleName(string asset) => ResIdxMap.GetBundleName(asset);

    public BrixBundle? GetBundle(string name) => ResBundleList.GetBundle(name);

    /// <summary>The running load of a bundle.</summary>
    public ResourceLoader? GetDownloadResource(string bundleName) => AssetBundleGroup.GetDownloadResource(bundleName);

    /// <summary>Watches the loading of these bundles, of those of the assets, and of all that they depend on.</summary>
    public void SetProgress(string[]? bundleNames, string[]? assetNames, Action<float>? handler, Action? onEnd)
    {
        var bundles = new HashSet<BrixBundle>();
        foreach (var name in (bundleNames ?? []).Concat((assetNames ?? []).Select(GetBundleName)))
            AddWithDependencies(name, bundles);

        LoadingProgress.SetProgress(bundles, GetLoaded, handler, onEnd);
    }

    /// <summary>Watches the download of these bundles.</summary>
    public void SetProgress(string[]? names, Action<float>? handler, Action? onEnd) =>
        LoadingProgress.SetProgress((names ?? []).Select(GetBundle).OfType<BrixBundle>(), update.GetDownloaded, handler, onEnd);

    /// <summary>Makes a bundle of the maps known, with its assets.</summary>
    public void RegisterBundle(BrixBundleInfo info)
    {
        var bundle = ResBundleList.Register(info.Name, info.Size);
        bundle.CanForceRelease = info.CanForceRelease;
        bundle.Files.UnionWith(info.Assets);
        bundle.DependsOn.UnionWith(info.Dependencies);
        foreach (var asset in info.Assets)
            ResIdxMap.RegResIdx(asset, info.Name);
    }

    /// <summary>Forgets a bundle and its assets.</summary>
    public void UnRegisterIdxByBundleName(string bundleName)
    {
        foreach (var asset in GetBundle(bundleName)?.Files ?? [])
            ResIdxMap.UnRegisterByAssetName(asset);

        ResBundleList.UnRegisterByBundleName(bundleName);
    }

    /// <summary>Forgets what an earlier map has said: the first bundle that names an asset keeps it.</summary>
    internal void ForgetBundles()
    {
        while (ResBundleList.GetBundleByIndex(0) is { } bundle)
            UnRegisterIdxByBundleName(bundle.Name);
    }

    private float GetLoaded(string bundleName) =>
        AssetBundleGroup.IsBundleCached(bundleName) ? 1 : GetDownloadResource(bundleName)?.Progress ?? 0;

    private void AddWithDependencies(string name, HashSet<BrixBundle> bundles)
    {
        if (GetBundle(name) is not { } bundle)
        {
            Log.Warn($"There is no bundle {name} to wait for");
            return;
        }

        if (!bundles.Add(bundle))
            return;

        foreach (var dependency in bundle.DependsOn)
            AddWithDependencies(dependency, bundles);
    }
}
