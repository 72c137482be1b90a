using Stage;

namespace BrixEngine.Implement;

/// <summary>Brings one file: a bundle after those that it depends on, a loose file, or one from the content server.</summary>
public sealed class ResourceLoader(ResourceMgr manager, string name, LoaderKind kind, LoadPriority priority)
{
    private readonly HashSet<string> pendingDependencies = [];
    private Request<Bundle>? opening;

    /// <summary>Called once, when the file is there or cannot be had; never after <see cref="Destroy"/>.</summary>
    public event Action<ResourceLoader>? Finished;

    /// <summary>Seconds without a single byte after which a fetch fails.</summary>
    public static int MaxLoadTime { get; set; } = 30;

    /// <summary>While it is set, no waiting load begins.</summary>
    public static bool StopLoad { get; set; }

    public string Name => name;

    public LoaderKind Kind => kind;

    public LoadPriority Priority { get; private set; } = priority;

    public LoaderState State { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float Progress => opening?.Progress ?? Web?.Progress ?? 0;

    /// <summary>The open bundle; none when it is damaged or missing.</summary>
    public Bundle? Bundle => opening?.Result;

    /// <summary>The request of a file that is no bundle.</summary>
    public WebRequest? Web { get; private set; }

    /// <summary>Makes the load, and what it waits for, at least that urgent.</summary>
    public void RaisePriority(LoadPriority priority)
    {
        if (priority <= Priority)
            return;

        Priority = priority;
        foreach (var dependency in pendingDependencies)
            manager.GetDownloadResource(dependency)?.RaisePriority(priority);
    }

    /// <summary>One frame's step.</summary>
    /// <param name="mayLoad">Whether there is room for one more file.</param>
    public void Update(bool mayLoad)
    {
        switch (State)
        {
            case LoaderState.Wait:
                State = LoaderState.Preload;
                PreloadDependencies();
                break;
            case LoaderState.Preload when mayLoad && pendingDependencies.Count == 0:
                State = LoaderState.Loading;
                Begin();
                break;
            case LoaderState.Loading when opening?.IsDone ?? Web!.IsDone:
                State = LoaderState.Over;
                break;
        }
    }

    /// <summary>Answers everybody who waits for the file, also after one of them has failed.</summary>
    public void TellFinished()
    {
        foreach (var answer in Delegate.EnumerateInvocationList(Finished))
        {
            try
            {
                answer(this);
            }
            catch (Exception e)
            {
                Log.Error($"Who asked for {name} failed on getting it: {e}");
            }
        }
    }

    /// <summary>Gives the load up. A bundle that is just being opened is closed again.</summary>
    public void Destroy()
    {
        State = LoaderState.Over;
        Finished = null;
        Web?.Dispose();
        opening?.Then(static request => request.Result?.Unload(withAssets: true));
    }

    private void Begin()
    {
        if (kind == LoaderKind.Bundle)
            opening = Bundle.Open(WWWUtil.GetPath(manager.BundleRename.GetBundleNameFromOriginalName(name)), name);
        else
            Web = WWWUtil.CreateWWW(name, fromWeb: kind == LoaderKind.Web);
    }

    private void PreloadDependencies()
    {
        if (kind != LoaderKind.Bundle)
            return;

        foreach (var dependency in manager.GetBundle(name)?.DependsOn ?? [])
        {
            if (dependency == name || manager.GetDownloadResource(dependency)?.IsWaitingFor(name) == true)
            {
                Log.Error($"The bundles {name} and {dependency} need each other");
                continue;
            }

            pendingDependencies.Add(dependency);
            if (manager.AssetBundleGroup.PreloadBundle(dependency, OnPreloadBundle, Priority, dependencyResource: true) == ResourceState.Failed)
                pendingDependencies.Remove(dependency);
        }
    }

    // Also a bundle that could not be loaded lets this one go on.
    private void OnPreloadBundle(string dependency, Bundle? bundle) => pendingDependencies.Remove(dependency);

    private bool IsWaitingFor(string bundle)
    {
        foreach (var dependency in pendingDependencies)
        {
            if (dependency == bundle || manager.GetDownloadResource(dependency)?.IsWaitingFor(bundle) == true)
                return true;
        }

        return false;
    }
}
