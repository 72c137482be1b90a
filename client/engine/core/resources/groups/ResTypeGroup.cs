namespace BrixEngine.Implement;

/// <summary>A part of the resource manager that loads one kind of files, each only once at a time.</summary>
public abstract class ResTypeGroup(ResourceMgr manager) : ResComponent
{
    private readonly List<ResourceLoader> mDownResource = [];

    protected ResourceMgr ResourceMgr => manager;

    /// <summary>The running load of that name.</summary>
    public ResourceLoader? GetDownloadResource(string name)
    {
        foreach (var loader in mDownResource)
        {
            if (loader.Name == name)
                return loader;
        }

        return null;
    }

    /// <summary>Ends all loads; nobody is called any more.</summary>
    public void RemoveAllResource()
    {
        mDownResource.ForEach(static loader => loader.Destroy());
        mDownResource.Clear();
    }

    /// <summary>Makes a load and puts it into the queue.</summary>
    protected ResourceLoader CreateResource(string name, LoaderKind kind, LoadPriority priority)
    {
        var loader = new ResourceLoader(manager, name, kind, priority);
        loader.Finished += finished => mDownResource.Remove(finished);
        mDownResource.Add(loader);
        manager.BrixLoaderMgr.AddLoader(loader);
        return loader;
    }
}
