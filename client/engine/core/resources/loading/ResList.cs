using Stage;

namespace BrixEngine.Implement;

/// <summary>A list of bundles that somebody waits for, each of them once: to be loaded, or to be downloaded.</summary>
public abstract class ResList : ResComponent
{
    private const string NoName = " ResList:AddBundle name can't empty";

    /// <summary>The names, each with whether it is its download that counts.</summary>
    protected readonly OrderedDictionary<string, bool> mListRes = [];

    /// <summary>Adds a bundle with all that it depends on.</summary>
    public void AddBundle(string name)
    {
        if (name.Length == 0)
        {
            Log.Error(NoName);
        }
        else if (ResourceMgr.GetBundle(name) is not { } bundle)
        {
            Log.Error("Cannot find bundle " + name);
        }
        else if (mListRes.TryAdd(name, false))
        {
            foreach (var dependency in bundle.DependsOn)
                AddBundle(dependency);
        }
    }

    /// <summary>Adds the asset's bundle, if it has one.</summary>
    public void AddAsset(string asset)
    {
        if (ResourceMgr.GetBundleName(asset) is { Length: > 0 } bundle)
            AddBundle(bundle);
    }

    /// <summary>Adds the download of a bundle's file.</summary>
    public void AddWWW(string name)
    {
        if (name.Length == 0)
            Logger.GetFile(LogFile.Res).LogError(NoName);
        else
            mListRes.TryAdd(name, true);
    }
}
