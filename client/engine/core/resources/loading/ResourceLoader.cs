using Stage;

namespace BrixEngine.Implement;

/// <summary>Brings one file: a bundle after those that it depends on, a loose file, or one from the content server.</summary>
public sealed class ResourceLoader(ResourceMgr manager, Resource resource) : WWWLoader(resource)
{
    private readonly HashSet<string> pendingDependencies = [];
    private MultiLoaderState mState;
    private Request<Bundle>? abRequest;

    /// <summary>Seconds without a single byte after which a fetch fails.</summary>
    public static int MaxLoadTime { get; set; } = 30;

    /// <summary>Whether the file comes from the content server.</summary>
    public bool IsFromWeb { get; set; }

    /// <summary>The length beyond which a file from the content server is given up.</summary>
    public int MostBytes { get; set; } = int.MaxValue;

    /// <summary>Whether the file is one of the package, also where a developer's folder stands in for that.</summary>
    public bool IsFromStream { get; set; }

    public bool IsLoading => mState == MultiLoaderState.Load;

    public bool IsDone => mState == MultiLoaderState.Done;

    public bool IsDestroyed { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress => WWW?.Progress ?? abRequest?.Progress ?? 0;

    /// <summary>The request for the file; none for a bundle that is opened straight from its file.</summary>
    public WebRequest? WWW { get; private set; }

    /// <summary>The open bundle; none when it is damaged or missing.</summary>
    public Bundle? AssetBundle => abRequest?.Result;

    /// <summary>None when the file cannot be read.</summary>
    public string? Text => WWW is { Error: null } ? WWW.Text : null;

    /// <summary>None when the file cannot be read.</summary>
    public byte[]? Bytes => WWW is { Error: null } ? WWW.Bytes : null;

    /// <summary>None when the file cannot be read or is no sound.</summary>
    public SoundClip? AudioClip { get; private set; }

    /// <summary>The loads of the bundles that this one still waits for.</summary>
    internal IEnumerable<ResourceLoader> AwaitedLoaders =>
        pendingDependencies.Select(name => manager.AssetBundleGroup.GetDownloadResource(name)?.Loader).OfType<ResourceLoader>();

    private bool IsAllDone => abRequest?.IsDone ?? WWW!.IsDone;

    /// <summary>One frame's step.</summary>
    /// <param name="mayLoad">Whether there is room for one more file.</param>
    public void Update(bool mayLoad)
    {
        switch (mState)
        {
            case MultiLoaderState.None:
                mState = MultiLoaderState.Preload;
                BeginPreload();
                break;
            case MultiLoaderState.Preload when mayLoad && pendingDependencies.Count == 0:
                mState = MultiLoaderState.Load;
                BeginLoad();
                break;
            case MultiLoaderState.Load when IsAllDone:
                TakeResult();
                break;
        }
    }

    /// <summary>Gives the load up. A bundle that is just being opened is closed again.</summary>
    public void Destroy()
    {
        (mState, IsDestroyed) = (MultiLoaderState.None, true);
        WWW?.Dispose();
        abRequest?.Then(static request => request.Result?.Unload(withAssets: true));
    }

    private void BeginPreload()
    {
        if (WWWType != WWWType.AssetBundle)
            return;

        foreach (var dependency in manager.GetBundle(Name)?.DependsOn ?? [])
        {
            if (dependency == Name || manager.AssetBundleGroup.GetDownloadResource(dependency)?.Loader.IsWaitingFor(Name) == true)
            {
                Log.Error($"The bundles {Name} and {dependency} need each other");
                continue;
            }

            pendingDependencies.Add(dependency);
            if (manager.AssetBundleGroup.PreloadBundle(dependency, OnPreloadBundle, Priority, dependencyResource: true) == ResourceState.Failed)
                pendingDependencies.Remove(dependency);
        }
    }

    // Also a bundle that could not be loaded lets this one go on.
    private void OnPreloadBundle(string dependency, Bundle? bundle) => pendingDependencies.Remove(dependency);

    private bool IsWaitingFor(string bundle) => pendingDependencies.Contains(bundle) || AwaitedLoaders.Any(loader => loader.IsWaitingFor(bundle));

    private void BeginLoad()
    {
        if (WWWType == WWWType.AssetBundle && manager.UseAssetBundleLoadFromFile)
            abRequest = WWWUtil.CreateAssetbundleAsync(GetFinalBundle(), IsFromStream, Name);
        else if (IsFromWeb)
            WWW = WWWUtil.CreateWWWForDynamic(Name, MostBytes);
        else
            WWW = WWWUtil.CreateWWW(GetFinalBundle(), IsFromStream);
    }

    /// <summary>The name of the file on this device.</summary>
    private string GetFinalBundle() =>
        WWWType == WWWType.AssetBundle && !WWWUtil.RES_BUNDLE_ORIGINAL_NAME ? manager.BundleRename.GetBundleNameFromOriginalName(Name) : Name;

    private void TakeResult()
    {
        if (WWWType == WWWType.AssetBundle && abRequest is null && Bytes is { } packed)
        {
            // It has been read whole; the load goes on until it is open.
            abRequest = Bundle.Open(packed, Name);
            return;
        }

        mState = MultiLoaderState.Done;
        if (WWW is { HasTimedOut: true })
            Logger.GetFile(LogFile.Res).LogWarning("dead link: " + Name);
        else if (WWWType == WWWType.AssetBundle && WWW?.Error is { } error)
            Logger.GetFile(LogFile.Res).LogError($"{Name}: {error}");
        else if (WWWType == WWWType.Audio && Bytes is { } sound)
            AudioClip = Decode(sound);
    }

    private SoundClip? Decode(byte[] file)
    {
        try
        {
            return SoundClip.Decode(file, Name);
        }
        catch (InvalidDataException e)
        {
            Logger.GetFile(LogFile.Res).LogError($"{Name} is no sound: {e.Message}");
            return null;
        }
    }
}
