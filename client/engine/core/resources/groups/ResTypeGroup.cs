using Stage;

namespace BrixEngine.Implement;

/// <summary>A part of the resource manager that loads one kind of files, each only once at a time, and may keep what came of them.</summary>
public abstract class ResTypeGroup : ResComponent
{
    private readonly Dictionary<string, BrixAsset> mDicAsset = [];
    private readonly List<Resource> mDownResource = [];

    /// <summary>Serves the object under the name from now on. One that had the name before is released.</summary>
    public virtual void SetAsset(string name, StageObject thing)
    {
        mDicAsset.GetValueOrDefault(name)?.ReleaseAsset(withAsset: true);
        mDicAsset[name] = new BrixAsset(thing, name, "");
    }

    /// <summary>Hands out what the group keeps under the name.</summary>
    public StageObject? GetAsset(string name) => mDicAsset.GetValueOrDefault(name)?.GetAsset(out _);

    /// <summary>Whether the asset can be had without loading a file.</summary>
    public virtual bool HasLoaded(string name) => mDicAsset.ContainsKey(name);

    /// <summary>Takes back what was handed out; answers false when the asset is not of this group.</summary>
    public virtual bool ReleaseAssetReference(string name, StageObject? thing)
    {
        if (!mDicAsset.TryGetValue(name, out var asset))
            return false;

        asset.ReleaseAssetReference(thing);
        return true;
    }

    /// <summary>Releases an asset that nobody uses, or forgets it by force. Answers whether it is of this group.</summary>
    public virtual bool RemoveAsset(string name, bool force)
    {
        if (!mDicAsset.TryGetValue(name, out var asset))
            return false;

        var withAsset = asset.CanRelease(onLevel: false);
        if (withAsset || force)
        {
            asset.ReleaseAsset(withAsset);
            mDicAsset.Remove(name);
        }

        return true;
    }

    /// <summary>Releases what the group keeps and nobody uses; or, when a scene is left, what goes with it.</summary>
    public void RemoveAllAsset(bool onlevel)
    {
        foreach (var (name, asset) in mDicAsset)
        {
            var withAsset = asset.CanRelease(onlevel);
            asset.ReleaseAsset(withAsset);
            if (withAsset)
                mDicAsset.Remove(name);
        }
    }

    public void RemoveAssetOnLevel() => RemoveAllAsset(onlevel: true);

    /// <summary>Releases the bundles that go with the scene, in a group that has any.</summary>
    public virtual void ReleaseAssetbundle()
    {
    }

    /// <summary>The pending load of that name.</summary>
    public Resource? GetDownloadResource(string name)
    {
        foreach (var resource in mDownResource)
        {
            if (resource.Name == name)
                return resource;
        }

        return null;
    }

    /// <summary>Ends all loads; nobody is called any more.</summary>
    public void RemoveAllResource()
    {
        mDownResource.ForEach(static resource => resource.Destroy());
        mDownResource.Clear();
    }

    /// <summary>Forgets a load without ending it.</summary>
    public void OnlyRemoveDownResource(Resource resource) => mDownResource.Remove(resource);

    /// <summary>Makes a pending load, which the caller starts.</summary>
    protected virtual Resource CreateResource(string name, LoadPriority priority)
    {
        var resource = new Resource(this, name);
        resource.Loader.Priority = priority;
        mDownResource.Add(resource);
        return resource;
    }

    /// <summary>The pending load of that name, made at least that urgent.</summary>
    protected Resource? Join(string name, LoadPriority priority)
    {
        var resource = GetDownloadResource(name);
        if (resource?.Loader.Priority < priority)
            ResourceMgr.BrixLoaderMgr.SetLoaderPriority(resource.Loader, priority);
        return resource;
    }
}
