namespace BrixEngine.Implement;

/// <summary>Runs the loads of all groups: the most urgent first, and only a few at the same time.</summary>
public sealed class BrixLoaderMgr : ResComponent
{
    // Those that wait, and those that run.
    private readonly List<ResourceLoader> mListLoader = [];
    private readonly List<ResourceLoader> mDownLoader = [];

    /// <summary>How many files may be read or fetched at the same time.</summary>
    public int MaxLoader { get; set; } = 2;

    /// <summary>Whether nothing loads and nothing waits.</summary>
    public bool IsFree => mListLoader.Count == 0 && mDownLoader.Count == 0;

    public int GetDownloadLoaderCount() => mDownLoader.Count;

    public int GetWaitForLoaderCount() => mListLoader.Count;

    public ResourceLoader? GetDownloadLoaderByIndex(int index) => mDownLoader.ElementAtOrDefault(index);

    public ResourceLoader? GetWaitForLoaderByIndex(int index) => mListLoader.ElementAtOrDefault(index);

    /// <summary>The lowest priority among the running loads; the default where none is below it.</summary>
    public LoadPriority GetDownloadLoaderLowestPrioriy() => mDownLoader.Select(static loader => loader.Priority).Append(LoadPriority.Default).Min();

    public void AddLoader(ResourceLoader loader)
    {
        loader.State = LoaderState.Wait;
        mListLoader.Add(loader);
    }

    /// <summary>Sets how urgent a load is. What it waits for becomes at least as urgent.</summary>
    public void SetLoaderPriority(ResourceLoader loader, LoadPriority priority)
    {
        loader.Priority = priority;
        foreach (var awaited in loader.AwaitedLoaders)
        {
            if (awaited.Priority < priority)
                SetLoaderPriority(awaited, priority);
        }
    }

    public override void Update()
    {
        mListLoader.RemoveAll(static loader => loader.IsDestroyed);
        StepRunningLoads();
        StartWaitingLoads();
    }

    private void StepRunningLoads()
    {
        for (var i = 0; i < mDownLoader.Count;)
        {
            var loader = mDownLoader[i];
            if (loader.IsDestroyed)
            {
                mDownLoader.RemoveAt(i);
                continue;
            }

            loader.Update(mayLoad: CountLoading() < MaxLoader);
            if (!loader.IsDone)
            {
                i++;
                continue;
            }

            mDownLoader.RemoveAt(i);
            loader.State = LoaderState.Over;
            loader.Resource.OnLoadRes();
        }
    }

    private void StartWaitingLoads()
    {
        for (var free = MaxLoader - CountLoading(); free > 0 && !Resource.StopLoad && TakeMostUrgent() is { } next; free--)
        {
            mDownLoader.Add(next);
            next.State = LoaderState.Loading;
            next.Update(mayLoad: false);
        }
    }

    private int CountLoading()
    {
        var count = 0;
        foreach (var loader in mDownLoader)
        {
            if (loader.IsLoading)
                count++;
        }

        return count;
    }

    /// <summary>The waiting load of the highest priority, the oldest of several.</summary>
    private ResourceLoader? TakeMostUrgent()
    {
        ResourceLoader? next = null;
        foreach (var loader in mListLoader)
        {
            if (!loader.IsDestroyed && (next is null || loader.Priority > next.Priority))
                next = loader;
        }

        if (next is not null)
            mListLoader.Remove(next);
        return next;
    }
}
