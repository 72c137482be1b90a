using Stage;

namespace BrixEngine.Implement;

/// <summary>Knows every bundle and asset, and has the parts that load, keep and release them.</summary>
public sealed class ResourceMgr : ComponentObject
{
    private const string BundleFiles = "*.bundle";

    private readonly ResourceUpdate update;
    private readonly ResTypeGroup[] groups;
    private Action? onBundleMapEnd;

    public ResourceMgr()
    {
        LoadingProgress = AddComponent<LoadingProgress>();
        AssetBundleGroup = AddComponent<AssetBundleGroup>();
        SceneBundleGroup = AddComponent<SceneBundleGroup>();
        WWWFileGroup = AddComponent<WWWFileGroup>();
        WWWAudioGroup = AddComponent<WWWAudioGroup>();
        BrixStringDelegate = AddComponent<BrixStringDelegate>();
        BrixLoaderMgr = AddComponent<BrixLoaderMgr>();
        ResBundleList = AddComponent<ResBundleList>();
        ResIdxMap = AddComponent<ResIdxMap>();
        BundleRename = AddComponent<BundleRename>();
        LocaleResource = AddComponent<LocaleResource>();
        update = AddComponent<ResourceUpdate>();
        groups = GetComponents<ResTypeGroup>();
    }

    public LoadingProgress LoadingProgress { get; }

    public AssetBundleGroup AssetBundleGroup { get; }

    public SceneBundleGroup SceneBundleGroup { get; }

    public WWWFileGroup WWWFileGroup { get; }

    public WWWAudioGroup WWWAudioGroup { get; }

    public BrixStringDelegate BrixStringDelegate { get; }

    public BrixLoaderMgr BrixLoaderMgr { get; }

    public ResBundleList ResBundleList { get; }

    public ResIdxMap ResIdxMap { get; }

    public BundleRename BundleRename { get; }

    public LocaleResource LocaleResource { get; }

    /// <summary>Whether it is known what there is, with all updates there.</summary>
    public bool HasInitialized { get; internal set; }

    /// <summary>Whether loading shall give way to the game. Files are read on threads that know no such rank.</summary>
    public bool LowAsyncLoadPriority { get; set; }

    /// <inheritdoc cref="IProjectResource.UseAssetBundleLoadFromFile"/>
    public bool UseAssetBundleLoadFromFile { get; set; }

    public bool IsLoadingScene => SceneBundleGroup.IsLoading;

    /// <summary>Finds out what bundles there are: from the content server if it has a version for this client, else from what came with the game.</summary>
    public override void Start()
    {
        HasInitialized = BrixRootCore.IsEditor;
        if (HasInitialized)
            return;

        if (EngineDelegateCore.DynamicResource)
        {
            update.synchronizeRes();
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
    public void LoadBundleMap(Action? onLoad = null)
    {
        onBundleMapEnd += onLoad;
        WWWFileGroup.GetTextFile(SysConf.BUNDLEMAP_FILE, OnLoadBundleMap);
    }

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
        foreach (var component in GetComponents<ResComponent>())
        {
            component.OnLeaveScene();
            if (component is not ResTypeGroup group)
                continue;

            group.RemoveAllResource();
            group.RemoveAssetOnLevel();
            group.ReleaseAssetbundle();
        }
    }

    /// <summary>Takes back what was handed out. What no group knows is destroyed.</summary>
    public void ReleaseAsset(string name, StageObject? thing)
    {
        foreach (var group in groups)
        {
            if (group.ReleaseAssetReference(name, thing))
                return;
        }

        Assets.Unload(thing);
    }

    /// <summary>Takes an asset out of memory if nobody uses it, or by force.</summary>
    public void RemoveAsset(string name, bool force)
    {
        foreach (var group in groups)
        {
            if (group.RemoveAsset(name, force))
                return;
        }
    }

    /// <summary>Takes back what was handed out, and the asset out of memory.</summary>
    public void ReleaseAndRemoveAsset(string name, StageObject? thing)
    {
        ReleaseAsset(name, thing);
        RemoveAsset(name, force: true);
    }

    /// <summary>Releases what the groups keep by themselves; bundles are the cache's business.</summary>
    public void RemoveAllAsset() => Array.ForEach(groups, static group => group.RemoveAllAsset(onlevel: false));

    public bool IsResCached(string name) => Array.Exists(groups, group => group.HasLoaded(name));

    public bool IsBundleCached(string bundleName) => AssetBundleGroup.IsBundleCached(bundleName);

    /// <inheritdoc cref="ResourceUpdate.GetFileNameByBundleName"/>
    public string? GetFileNameByBundleName(string bundleName) => update.GetFileNameByBundleName(bundleName);

    /// <summary>The running load of an asset's bundle.</summary>
    public Resource? GetDownloadResourceByAssetName(string asset) => AssetBundleGroup.GetDownloadResource(GetBundleName(asset));

    /// <summary>The bundle that holds the asset; the empty text when there is none.</summary>
    public string GetBundleName(string asset) => ResIdxMap.GetBundleName(asset);

    public BrixBundle? GetBundle(string name) => ResBundleList.GetBundle(name);

    /// <summary>The running load of a bundle, or else the running download of its file.</summary>
    public Resource? GetDownloadResource(string bundleName) =>
        AssetBundleGroup.GetDownloadResource(bundleName) ?? WWWFileGroup.GetDownloadResource(GetFileNameByBundleName(bundleName) ?? "");

    /// <summary>Watches the loading of these bundles, of those of the assets, and of all that they depend on.</summary>
    public void SetProgress(string[]? bundleNames, string[]? assetNames, Action<float>? handler, Action? onEnd)
    {
        LoadingProgress.Clear();
        Array.ForEach(bundleNames ?? [], LoadingProgress.AddBundle);
        Array.ForEach(assetNames ?? [], LoadingProgress.AddAsset);
        StartProgress(handler, onEnd);
    }

    /// <summary>Watches the download of these bundles.</summary>
    public void SetProgress(string[]? names, Action<float>? handler, Action? onEnd)
    {
        LoadingProgress.Clear();
        Array.ForEach(names ?? [], LoadingProgress.AddWWW);
        StartProgress(handler, onEnd);
    }

    /// <summary>Makes a bundle of the maps known, with its assets.</summary>
    public void RegisterBundleIdx(BrixBundleInfo info)
    {
        var bundle = ResBundleList.RegisterBundleIdx(info.Name, info.Size);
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

    /// <inheritdoc cref="ResourceUpdate.GetDownloaded"/>
    internal float GetDownloaded(string bundleName) => update.GetDownloaded(bundleName);

    private void OnLoadBundleMap(string name, string? text)
    {
        try
        {
            BundleRename.Read(text ?? throw new FormatException("the file cannot be read"), RegisterBundleIdx);
        }
        catch (FormatException e)
        {
            Logger.GetFile(LogFile.Res).LogError($"load bundlemap failed: {e.Message}");
            EngineDelegateCore.NetWorkError?.Invoke(true);
            return;
        }

        HasInitialized = true;
        var ended = onBundleMapEnd;
        onBundleMapEnd = null;
        ended?.Invoke();
    }

    private void StartProgress(Action<float>? handler, Action? onEnd)
    {
        LoadingProgress.Start();
        (LoadingProgress.ProgressHandler, LoadingProgress.OnEnd) = (handler, onEnd);
    }
}
