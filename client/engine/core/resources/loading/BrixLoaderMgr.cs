namespace BrixEngine.Implement;

/// <summary>Runs the loads of all groups: the most urgent first, and only a few at the same time.</summary>
public sealed class BrixLoaderMgr : ResComponent
{
    private readonly List<ResourceLoader> waiting = [];
    private readonly List<ResourceLoader> running = [];

    /// <summary>How many files may be read or fetched at the same time.</summary>
    public int MaxLoader { get; set; } = 2;

    /// <summary>Whether nothing loads and nothing waits.</summary>
    public bool IsFree => waiting.Count == 0 && running.Count == 0;

    public int GetDownloadLoaderCount() => running.Count;

    public int GetWaitForLoaderCount() => waiting.Count;

    public ResourceLoader? GetDownloadLoaderByIndex(int index) => running.ElementAtOrDefault(index);

    public ResourceLoader? GetWaitForLoaderByIndex(int index) => waiting.ElementAtOrDefault(index);

    /// <summary>The lowest priority among the running loads; the default where none is below it.</summary>
    public LoadPriority GetDownloadLoaderLowestPrioriy() => running.Select(static loader => loader.Priority).Append(LoadPriority.Default).Min();

    public void AddLoader(ResourceLoader loader) => waiting.Add(loader);

    public override void Update()
    {
        for (var i = 0; i < running.Count;)
        {
            var loader = running[i];
            loader.Update(mayLoad: CountLoading() < MaxLoader);
            if (loader.State != LoaderState.Over)
            {
                i++;
                continue;
            }

            // Before the answer: it may ask for more.
            running.RemoveAt(i);
            loader.TellFinished();
        }

        for (var free = MaxLoader - CountLoading(); free > 0 && !ResourceLoader.StopLoad && TakeMostUrgent() is { } next; free--)
        {
            running.Add(next);
            next.Update(mayLoad: false);
        }
    }

    private int CountLoading()
    {
        var count = 0;
        foreach (var loader in running)
        {
            if (loader.State == LoaderState.Loading)
                count++;
        }

        return count;
    }

    /// <summary>The waiting load of the highest priority, the oldest of several.</summary>
    private ResourceLoader? TakeMostUrgent()
    {
        ResourceLoader? next = null;
        foreach (var loader in waiting)
        {
            if (next is null || loader.Priority > next.Priority)
                next = loader;
        }

        if (next is not null)
            waiting.Remove(next);

        return next;
    }
}
